/*
 * Handles the menu entries for a reset of the app, an upgrade to another product and a reset of
 * the password. Each acts only after the user has agreed in a dialog, and a success ends at the
 * sign-in. The upgrade asks the portal before it asks the user, so its request must leave the
 * stored products as they are.
 */
import { alert, confirm } from "../core/dialogs";
import { whenOnline } from "../core/online";
import { withProgress } from "../core/progress";
import type { ProductRecord } from "../core/records";
import { afterHandingOver, emptyDevice, onAccessDenied, openSignin, resetDevice } from "../core/session";
import { state } from "../core/state";
import { ERROR_MESSAGE } from "../edition/messages";
import { forgotPassword } from "../services/user/account";
import { downloadUserProducts, getUserProducts } from "../services/user/products";

const RESET_QUESTION = `Before you reset the app, please be online and sync/refresh
  the app. You may lose all the scores if the app on your device
  is offline.`;

/** "Reset App": asks, then signs out and empties the phone's database. */
export const resetApp = whenOnline(() => confirm(RESET_QUESTION, onResetApp));

/**
 * Checks the network a second time, since it may have gone while the question stood.
 */
const onResetApp = whenOnline(resetDevice);

const UPGRADE_FAILURE = "Something went wrong while checking for upgrade. Please try again later.";
const CARD_QUESTION = `You are upgrading to an offline product.
  It is necessary that you should have the required SD card with you
  before upgrading. Are you sure you want to upgrade?`;

/** Looks for a product that the user has bought meanwhile. Its content comes with the next sign-in. */
export const onUserUpgradeClick = whenOnline(() => {
  withProgress("Loading", () => {
    const [current] = getUserProducts(state.OBJECT_USER_ID) || [];
    const products = productsOnTrial();
    if (products === "access forbidden") {
      onAccessDenied();
      return;
    }
    // Only the first product on either side is compared. An empty list ends like a failed request;
    // with nothing stored, any offered product is new.
    const offered = Array.isArray(products) ? products[0] : undefined;
    if (!offered) alert(UPGRADE_FAILURE);
    else if (current?.nid === offered.nid && current?.title === offered.title) alert("No new upgrades");
    else
      confirm(
        needsCard(offered) ? CARD_QUESTION : "New upgrade available. Are you sure you want to upgrade?",
        upgradeUser,
      );
  });
});

/** The user's products as the portal has them now; what is stored stays, since the upgrade may be declined. */
function productsOnTrial(): ReturnType<typeof downloadUserProducts> {
  const before = state.DATABASE_DOWNLOADED;
  // The flag is off just for this request, and finally puts it back even if the request throws.
  state.DATABASE_DOWNLOADED = false;
  try {
    return downloadUserProducts();
  } finally {
    state.DATABASE_DOWNLOADED = before;
  }
}

/**
 * The type decides before the model, and "online" before "memcard": a learning course needs a card
 * whatever its model, while "Online" needs none. A model that names neither falls back on the
 * email.
 */
function needsCard({ type, model = "" }: ProductRecord): boolean {
  if (type === "internal" || type === "learning-course") return type === "learning-course";
  if (/online/i.test(model)) return false;
  return /memcard/i.test(model) || Boolean(state.OBJECT_USER_DATA?.email.includes("qesk"));
}

function upgradeUser(): void {
  afterHandingOver("Upgrading user", () => {
    emptyDevice();
    openSignin();
  });
}

/** "Reset Password" */
export function onResetPasswordClick(): void {
  confirm("Are you sure, you want to reset your password?", () =>
    withProgress("Loading", () => {
      const { email = "", username = "" } = state.OBJECT_USER_DATA ?? {};
      const result = forgotPassword(JSON.stringify({ email, username }));
      if (result === 200) {
        Platform.showMessage("Your password has been reset.");
        openSignin();
      } else {
        // An object carries its message in data; an empty or missing one gives way to
        // ERROR_MESSAGE.
        alert((typeof result === "object" ? result.data : result) || ERROR_MESSAGE);
      }
    }),
  );
}

import type { ProductRecord, UserRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecords } from "../../core/store";
import { edition } from "../../edition/edition";
import { INSTALLATION_ERROR, NO_USER_PRODUCTS } from "../../edition/messages";
import { OBJECT_BOOK, OBJECT_QUIZ } from "../../edition/words";
import { downloadUserProducts, getUserProducts } from "../../services/user/products";
import {
  bootstrapUser,
  initializeUser,
  type Outcome,
  openBootstrap,
  prepareNetworkBootstrap,
  removeUserData,
  saveUserData,
  showWaitDialog,
} from "./arrival";

/** The arrival of the platform's sign-in: what the user has bought decides about his groups. */
export async function arriveWithProducts(user: UserRecord, groups: string[]): Promise<Outcome> {
  const products = downloadUserProducts();
  if (products === undefined || products === "access forbidden") return onUserProductsError(user, products);
  showWaitDialog();
  if (state.NETWORK_BOOTSTRAP) {
    prepareNetworkBootstrap();
    return keptProducts() === undefined ? onUserProductsError(user) : openBootstrap(user, groups);
  }

  // Also on a phone that has content: it may be another student's.
  let chosen = groupsOfMainProduct(products) ?? groups;
  const failure = await bootstrapUser({ ...user, groups: chosen.length > 1 ? chosen[0] : chosen });
  if (failure) return failure;

  state.DATABASE_DOWNLOADED = true;
  const kept = keptProducts() || [];
  if (kept[0]?.type?.includes("course")) chosen = groupsOfMainProduct(kept) ?? chosen;
  if (chosen.length === 0) {
    Client.removeDialog();
    return INSTALLATION_ERROR;
  }
  saveUserData(user, chosen);
  return initializeUser(user);
}

/** Once the phone has its database, the products that are downloaded are stored too. */
function keptProducts(): ReturnType<typeof getUserProducts> {
  downloadUserProducts();
  return getUserProducts(state.OBJECT_USER_ID);
}

/** Of several products the first one counts, as far as it covers the edition's own groups. */
function groupsOfMainProduct(products: ProductRecord[] | string): string[] | undefined {
  const own = edition.APP_USER_GROUPS;
  if (!Array.isArray(products) || products.length < 2 || own.length === 0) return undefined;
  const [{ groups = [] }] = products;
  return groups.filter((id) => own.some(({ nid }) => nid === id));
}

/** Takes the user off the device, and gives what to tell him. */
export function onUserProductsError(user: UserRecord, products?: string): string {
  Client.removeDialog();
  removeUserData(user);
  return products === "" ? NO_USER_PRODUCTS : INSTALLATION_ERROR;
}

/** A "Classic" product comes without activities and books. */
export function filterGroupsData([main]: ProductRecord[]): void {
  if (!main?.title.includes("Classic")) return;
  for (const { nid } of storedRecords(OBJECT_QUIZ)?.activity ?? []) Platform.removeObject(OBJECT_QUIZ, nid);
  for (const { nid } of storedRecords(OBJECT_BOOK)?.book ?? []) Platform.removeObject(OBJECT_BOOK, nid);
}

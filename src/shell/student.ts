import "./student.css";
import { CONTROLLER } from "../core/controller";
import { alert } from "../core/dialogs";
import { all, whenTapped } from "../core/dom";
import { whenOnline } from "../core/online";
import { withProgress } from "../core/progress";
import type { ProfileRecord } from "../core/records";
import { signInIfOver } from "../core/session";
import { state } from "../core/state";
import { BADGES, PROFILE, REDEEM } from "../edition/home";
import { ERROR_MESSAGE } from "../edition/messages";
import { picture } from "../edition/pictures";
import { getOwnUserInfo, getUserInfo, storedProfile } from "../services/user/profile";
import { getUserBadge } from "../services/user/rewards";

/** The student as headers show him. */
interface StudentContext {
  profile_image: string;
  /** No photo of his own, or none that can be fetched now. */
  isDrawn: boolean;
  first_name: string;
  points: number | string;
  /** What his programme does without. */
  isHidden: { profile: boolean; points: boolean; badges: boolean };
}

export function studentContext(profile: ProfileRecord | undefined): StudentContext {
  const photo = Platform.getNetworkState() ? (profile?.profile_image ?? "") : "";
  const isDrawn = !photo || photo.includes("user_default");
  const hidden = state.HOMEPAGETABSTOHIDE;
  return {
    profile_image: isDrawn ? picture("../images/profile-image.png") : photo,
    isDrawn,
    first_name: profile?.first_name || state.OBJECT_USER_NAME,
    points: profile?.points ?? 0,
    isHidden: {
      profile: hidden.includes(PROFILE),
      points: hidden.includes(REDEEM),
      badges: hidden.includes(BADGES),
    },
  };
}

/** Gives the student's picture, points and badges their taps. */
export function bindStudent(): void {
  for (const photo of all<HTMLImageElement>(".titlelogo_image img")) {
    // A photo that the portal doesn't give now.
    photo.addEventListener("error", () => showDrawing(photo), { once: true });
  }
  whenTapped(".open_profile", whenOnline(renderMyprofileView));
  whenTapped(
    ".titlelogo_points, .open_redeem",
    whenOnline(() => CONTROLLER.loadView("Redeem")),
  );
  whenTapped(".titlelogo_badges", whenOnline(renderMyBadges));
}

/** Shows the points that the portal has by now: the profile on the phone may be older than the last quiz. */
export function refreshPoints(): void {
  getUserInfo(state.OBJECT_USER_NAME, undefined, () => {
    const profile = storedProfile();
    for (const points of all(".points_font")) points.textContent = String(profile?.points ?? 0);
  });
}

function showDrawing(photo: HTMLImageElement): void {
  photo.src = picture("../images/profile-image.png");
  photo.parentElement?.classList.add("drawn");
}

export function renderMyprofileView(): void {
  openWithProfile("MyProfile");
}

export function renderScoreCard(): void {
  openWithProfile("ScoreCard");
}

function openWithProfile(view: "MyProfile" | "ScoreCard"): void {
  withProgress("Loading", () => {
    const profile = getOwnUserInfo();
    const isTold = Array.isArray(profile);
    if (isTold && profile[0]?.uid === state.OBJECT_USER_ID) {
      CONTROLLER.loadView(view, profile);
    } else {
      alert(ERROR_MESSAGE);
      // Without a session the portal tells only what it tells everybody.
      if (isTold) signInIfOver();
    }
  });
}

export function renderMyBadges(): void {
  withProgress("Loading", () => {
    const badges = getUserBadge();
    if (typeof badges === "string") alert(ERROR_MESSAGE);
    else CONTROLLER.loadView("MyBadges", badges);
  });
}

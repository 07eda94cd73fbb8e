/*
 * Shows the student's profile for editing, checks the entries and sends them to the portal. Typing
 * and picking a photo both set `isChanged`, which decides whether a submit sends anything and
 * whether Back asks first. A submit passes from the network check through `faultOf` to `save`, and
 * the screen closes if nothing was changed or the portal has accepted.
 */
import "./templates/myprofile.hbs";
import "./account-forms.css";
import { getDateFormated } from "../../core/dates";
import { confirm } from "../../core/dialogs";
import { byId, whenSubmitted, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import type { ProfileRecord } from "../../core/records";
import { state } from "../../core/state";
import {
  CHANGES_MAY_NOT_BE_SAVED,
  CHANGES_SAVED,
  EDIT_USER_FAILURE,
  INTERNET_ERROR,
  MY_PROFILE_TITLE,
  VALID_EMAIL,
} from "../../edition/messages";
import { setUserInfo } from "../../services/user/edits";
import { changeProfile } from "../../services/user/profile";
import { openPreviousView, PlainView } from "../../shell/plain-view";
import { studentContext } from "../../shell/student";
import { display_register_error, field } from "../../widgets/credentials";
import { changePhoto, uploadedPhoto } from "./profile-photo";
import { type Entries, FIELDS, faultOf } from "./profile-rules";

/** The student's profile as a form. It is opened with what the portal has just told. */
export class MyProfileView extends PlainView<ProfileRecord[]> {
  /** Something was typed or picked, and isn't saved. */
  private isChanged = false;

  override getTitle(): string {
    return MY_PROFILE_TITLE;
  }

  /**
   * The list must hold at least one profile; the first is shown and stays the basis for what
   * `save` sends.
   */
  override renderContent([profile]: ProfileRecord[]): void {
    const born = birthDate(profile);
    // The profile is spread first, so that the formatted birthday replaces the raw seconds.
    const context = {
      ...profile,
      photo: studentContext(profile).profile_image,
      birthday: born && getDateFormated(born.getTime()),
      isBoy: profile.gender === "male",
      isGirl: profile.gender === "female",
    };
    this.renderTemplate("myprofile", context, "#content_wrapper", true);
    // Shared by the form's "input" event, which bubbles up from its fields, and by the photo,
    // whose change fires no such event on the form.
    const noteChange = () => {
      this.isChanged = true;
    };
    const photo = byId<HTMLImageElement>("profile_display_image");
    byId("profile_form")?.addEventListener("input", noteChange);
    whenTapped("#change_image_btn", () => photo && changePhoto(photo, noteChange));
    whenSubmitted("profile_form", () => withProgress("Loading", () => this.validateInputData(profile)));
  }

  private validateInputData(profile: ProfileRecord): void {
    if (!Platform.getNetworkState()) {
      display_register_error(INTERNET_ERROR);
      return;
    }
    // `FIELDS` maps the name of an entry to the id of its field; the result has the same names
    // with the trimmed values.
    const entries = Object.fromEntries(
      Object.entries(FIELDS).map(([name, id]) => [name, field(id).value.trim()]),
    ) as Entries;
    const fault = faultOf(entries);
    // An unchanged form closes without a request, since `save` isn't reached. When saving fails,
    // `isChanged` stays true, so Back still warns.
    if (fault) showFault(fault);
    else if (!this.isChanged || save(profile, entries)) openPreviousView();
    else display_register_error(EDIT_USER_FAILURE);
  }

  override onBack(): void {
    if (this.isChanged) confirm(CHANGES_MAY_NOT_BE_SAVED, openPreviousView);
    else openPreviousView();
  }
}

function birthDate({ birthday }: ProfileRecord): Date | undefined {
  // The portal's value counts seconds, as a number or as text, and Date wants milliseconds. "0" is
  // a valid date, 1 January 1970; an empty or absent value gives NaN and so no date.
  const seconds = Number.parseInt(String(birthday), 10);
  return Number.isNaN(seconds) ? undefined : new Date(seconds * 1000);
}

function showFault({ id, text }: { id: string; text: string }): void {
  display_register_error(text);
  byId(`${id}_label`)?.classList.add("marked");
  // A malformed e-mail address is emptied, while other faulty entries stay to be corrected.
  if (text === VALID_EMAIL) field(id).value = "";
  field(id).focus();
}

/** True when the portal has taken the changes. */
function save(profile: ProfileRecord, entries: Entries): boolean {
  const photo = uploadedPhoto();
  // Birthday, mobile number and grade are taken from the profile as it was opened, not from the
  // form. Without a new photo its file id is undefined.
  const status = setUserInfo({
    uid: state.OBJECT_USER_ID,
    name: profile.name,
    ...entries,
    birthday: birthDate(profile) ?? "",
    parentnumber: profile.mobile,
    grade: profile.grade,
    profile_image_fid: photo?.fid,
  });
  // Returns before the local copy is touched, so the headers don't show what the portal has
  // refused.
  if (status !== 200) return false;
  // What the headers show; the rest comes with the next opening.
  changeProfile({ first_name: entries.first_name, profile_image: photo?.filepath ?? profile.profile_image });
  Platform.showMessage(CHANGES_SAVED);
  return true;
}

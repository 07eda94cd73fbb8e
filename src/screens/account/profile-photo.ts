import { state } from "../../core/state";
import { type Picture, renderAttachFile, type UploadedFile, uploadFileifImagePath } from "../../widgets/picture";

const SHEET = {
  id: "attach_content_wrapper",
  title: "Attach",
  sources: [{ id: "attach_image_wrapper", text: "Attach images from gallery", source: "gallery" as const }],
};

/** Offers the gallery for another photo. */
export function changePhoto(photo: HTMLImageElement, onPicked: () => void): void {
  renderAttachFile(SHEET, photo, (picture) => {
    onPicked();
    attachImage(picture, photo);
  });
}

/** Shows the picture at once and uploads it. After a failure the former one is back. */
function attachImage(picture: Picture, photo: HTMLImageElement): void {
  const uid = state.OBJECT_USER_ID;
  const former = photo.src;
  photo.src = picture.address;
  uploadFileifImagePath(picture, "userprofile", photo, (file) => {
    if (file) addAttachedFile(file, uid);
    else photo.src = former;
  });
}

/** The photo waits for the next save, also beyond this screen and this run. */
function addAttachedFile({ fid, filepath }: UploadedFile, uid: string): void {
  Platform.setPreference("image_filepath_fid", fid ?? "");
  Platform.setPreference("image_filepath_filepath", filepath);
  Platform.setPreference("image_filepath_uid", uid);
}

/** The photo that this student has uploaded last; another's on the same phone doesn't count. */
export function uploadedPhoto(): UploadedFile | undefined {
  const fid = Platform.getPreference("image_filepath_fid");
  if (!fid || Platform.getPreference("image_filepath_uid") !== state.OBJECT_USER_ID) return undefined;
  return { fid, filepath: Platform.getPreference("image_filepath_filepath") };
}

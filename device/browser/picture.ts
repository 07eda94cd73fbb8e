/** What the portal takes as it is: these types, up to so many bytes. */
const TYPES = /^image\/(png|jpeg|gif|webp)$/;
const LARGEST = 1_000_000;
/** Pixels of the longer side of any other. */
const LONGEST_SIDE = 1600;

/** The picture in a form that the portal takes. Nothing for a file that can't be shown as a picture. */
export async function readyPicture(file: File): Promise<File | undefined> {
  const image = await createImageBitmap(file).catch(() => undefined);
  if (!image || (file.size <= LARGEST && TYPES.test(file.type))) return image && file;
  const scale = Math.min(1, LONGEST_SIDE / Math.max(image.width, image.height));
  const canvas = new OffscreenCanvas(Math.ceil(image.width * scale), Math.ceil(image.height * scale));
  const context = canvas.getContext("2d");
  if (!context) return undefined;
  // A photo has no transparent parts; those of a drawing would become black.
  context.fillStyle = "white";
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  const photo = await canvas.convertToBlob({ type: "image/jpeg", quality: 0.85 });
  return new File([photo], file.name.replace(/(\.\w+)?$/, ".jpg"), { type: photo.type });
}

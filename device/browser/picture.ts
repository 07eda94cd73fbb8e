/** What is sent as it is: types that the portal takes, up to so many bytes. */
const TYPES = /^image\/(png|jpeg|gif|webp)$/;
/** It travels as text, a third longer, in 8 seconds at most: a slow line of 256 kbit/s takes 5.5 for so much. */
const LARGEST = 120_000;
/** Pixels of any other: a page of homework stays readable. */
const MOST_PIXELS = 2_000_000;

/** The picture in a form that the portal takes. Nothing for a file that can't be shown as a picture. */
export async function readyPicture(file: File): Promise<File | undefined> {
  const image = await createImageBitmap(file).catch(() => undefined);
  if (!image || (file.size <= LARGEST && TYPES.test(file.type))) return image && file;
  let scale = Math.min(1, Math.sqrt(MOST_PIXELS / (image.width * image.height)));
  for (;;) {
    const canvas = new OffscreenCanvas(Math.ceil(image.width * scale), Math.ceil(image.height * scale));
    const context = canvas.getContext("2d");
    if (!context) return undefined;
    context.imageSmoothingQuality = "high";
    // A photo has no transparent parts; those of a drawing would become black.
    context.fillStyle = "white";
    context.fillRect(0, 0, canvas.width, canvas.height);
    context.drawImage(image, 0, 0, canvas.width, canvas.height);
    const photo = await canvas.convertToBlob({ type: "image/jpeg", quality: 0.5 });
    if (photo.size <= LARGEST) return new File([photo], file.name.replace(/(\.\w+)?$/, ".jpg"), { type: photo.type });
    // Bytes shrink a little slower than the area: a smaller picture shows more in each pixel.
    scale *= 0.95 * Math.sqrt(LARGEST / photo.size);
  }
}

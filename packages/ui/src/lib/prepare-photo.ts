import { IMAGE_CONTENT_TYPES, type ImageContentType } from "#shared/commerce/item-images.ts";

export interface PreparedPhoto {
  blob: Blob;
  contentType: ImageContentType;
}

/** The longest side of an uploaded photo, in pixels. */
const MAX_SIDE = 1024;
const WEBP_QUALITY = 0.8;
/** A photo of this size and no larger side goes as it is. */
const SMALL_ENOUGH_BYTES = 200 * 1024;

/** By the name's ending: an archive's entries have no other sign of what they are. */
export function photoContentType(fileName: string): ImageContentType {
  const [, ending = ""] = /\.([^.]*)$/.exec(fileName.toLowerCase()) ?? [];
  return ending === "png" ? "image/png" : ending === "webp" ? "image/webp" : "image/jpeg";
}

/** Makes a photo small enough to travel. One that cannot be read or gets no smaller stays as it was chosen. */
export async function prepareItemPhoto(file: File): Promise<PreparedPhoto> {
  const contentType = IMAGE_CONTENT_TYPES.find((type) => type === file.type) ?? photoContentType(file.name);
  const asChosen = { blob: file, contentType };
  try {
    const webp = await shrunk(file);
    return webp && webp.size < file.size ? { blob: webp, contentType: "image/webp" } : asChosen;
  } catch {
    // The server decides about a picture that this page cannot decode.
    return asChosen;
  }
}

async function shrunk(file: File): Promise<Blob | null> {
  const image = await createImageBitmap(file);
  try {
    const scale = Math.min(1, MAX_SIDE / Math.max(image.width, image.height));
    if (scale === 1 && file.size <= SMALL_ENOUGH_BYTES) return null;
    const side = (length: number) => Math.max(1, Math.round(length * scale));
    const canvas = new OffscreenCanvas(side(image.width), side(image.height));
    const context = canvas.getContext("2d");
    if (!context) return null;
    context.drawImage(image, 0, 0, canvas.width, canvas.height);
    return await canvas.convertToBlob({ type: "image/webp", quality: WEBP_QUALITY });
  } finally {
    image.close();
  }
}

/*
 * Runs photos through the browser's own canvas and decoder and looks at the type and pixel size
 * that come out.
 */
import { expect, test } from "vitest";
import { prepareItemPhoto } from "./prepare-photo.ts";

/** Noise, so that the file has the size of a photo. */
async function photo(width: number, height: number, type: string): Promise<File> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d");
  const pixels = new ImageData(width, height);
  // Every fourth byte is alpha and is kept opaque; the other three are random, which compresses
  // badly.
  for (let index = 0; index < pixels.data.length; index++)
    pixels.data[index] = index % 4 === 3 ? 255 : Math.random() * 255;
  context?.putImageData(pixels, 0, 0);
  return new File([await canvas.convertToBlob({ type })], "photo", { type });
}

async function prepared(file: File) {
  const { blob, contentType } = await prepareItemPhoto(file);
  // An untouched photo comes back as the same object, so identity is enough to tell.
  if (blob === file) return "as chosen";
  const { width, height } = await createImageBitmap(blob);
  return `${contentType} ${width} × ${height}`;
}

test("large photos are scaled down, small ones and other files travel as they are", async () => {
  // The scale is 1024 / 1500, and 1000 × 0.6827 rounds to 683.
  expect(await prepared(await photo(1500, 1000, "image/jpeg"))).toBe("image/webp 1024 × 683");
  expect(await prepared(await photo(400, 300, "image/png"))).toBe("image/webp 400 × 300");
  expect(await prepared(await photo(100, 80, "image/png"))).toBe("as chosen");
  // With no type on the file, the ending decides, in either case of letters; the failed decoding
  // is swallowed.
  expect(await prepareItemPhoto(new File(["no picture"], "shelf.PNG"))).toMatchObject({
    contentType: "image/png",
  });
});

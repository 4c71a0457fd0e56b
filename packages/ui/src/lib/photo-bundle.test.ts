/*
 * Builds bundles from in-memory files and real zip archives, then looks photos up the way an
 * import sheet names them. The archive cases also cover the limit on unpacked bytes, both when the
 * stated sizes are true and when they are not.
 */
import { strToU8, zipSync } from "fflate";
import { expect, test } from "vitest";
import { buildPhotoBundle, classifyPhoto, findBundlePhoto, matchPhotosToRows } from "./photo-bundle.ts";

const file = (name: string, content: string | Uint8Array<ArrayBuffer> = "x") => new File([content], name);

test("photos come from files and archives, the first of a name stays, and hidden files don't count", async () => {
  // Both JPG entries come down to "item1.jpg" once folders and case are dropped, so the contents
  // tell which one was kept.
  const archive = zipSync({
    "Photos/": new Uint8Array(),
    "Photos/ITEM1.JPG": strToU8("first"),
    "photos2/item1.jpg": strToU8("second"),
    "Photos/._ITEM1.JPG": strToU8("hidden"),
    "Photos/item2.heic": strToU8("x"),
  });
  const bundle = await buildPhotoBundle([
    file("photos.ZIP", new Uint8Array(archive)),
    file("List.pdf"),
    file("rice.png"),
  ]);
  expect([...bundle.byName.keys()]).toEqual(["item1.jpg", "rice.png"]);
  expect(await bundle.byName.get("item1.jpg")?.text()).toBe("first");

  // "Item1.png" is not in the bundle and matches "item1.jpg" by its stem; "salt" is reported once
  // though two rows name it, and the empty cell is not counted.
  const rows = ["C:\\shop\\Item1.png", "rice.png", "salt", "salt", ""].map((photo) => ({ photo }));
  expect(matchPhotosToRows(rows, "photo", bundle)).toEqual({
    matched: 2,
    missing: ["salt"],
    unclaimed: [],
    skipped: [
      { name: "item2.heic", reason: "heic" },
      { name: "list.pdf", reason: "not-an-image" },
    ],
  });
});

test("an archive of pictures that are none is refused, whatever it says of their size", async () => {
  // Each picture passes the 40 MB limit for one photo, but two take 60 of the 64 MB of room, so
  // the third is refused by its stated size.
  const zeros = new Uint8Array(30 * 1024 * 1024);
  const archive = zipSync({ "a.png": zeros, "b.png": zeros, "c.png": zeros });
  await expect(buildPhotoBundle([file("photos.zip", new Uint8Array(archive))])).rejects.toThrow("more than");

  // The stated size in the archive's directory is overwritten with 1000, which gets past the size
  // checks; only the count kept while unpacking stops it. With its true 80 MB the entry would
  // merely be skipped as too large.
  const lying = new Uint8Array(zipSync({ "a.png": new Uint8Array(80 * 1024 * 1024) }));
  const end = new DataView(lying.buffer);
  end.setUint32(end.getUint32(lying.length - 6, true) + 24, 1000, true);
  await expect(buildPhotoBundle([file("photos.zip", lying)])).rejects.toThrow("more than");
});

test("a cell that names a photo without its extension may have a point in it", async () => {
  const bundle = await buildPhotoBundle(["rice 1.jpg", "rice 1.5kg.jpg"].map((name) => file(name)));
  // "5kg" holds a digit and so is no extension; were it cut off, "Rice 1.2kg" would wrongly find
  // "rice 1.jpg".
  expect(["Rice 1.5kg", "Rice 1.2kg"].map((cell) => findBundlePhoto(bundle, cell)?.name)).toEqual([
    "rice 1.5kg.jpg",
    undefined,
  ]);
});

test("a photo over 40 MB is too large", () => {
  expect([40, 41].map((size) => classifyPhoto("a.jpg", size * 1024 * 1024))).toEqual([null, "too-large"]);
});

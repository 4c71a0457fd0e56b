import { IMAGE_PICK_MAX_BYTES } from "#shared/commerce/item-images.ts";
import { photoContentType } from "./prepare-photo.ts";

const PHOTO_EXTENSIONS = ["jpg", "jpeg", "png", "webp"];
/** What phones take and neither the page nor the server reads. */
const HEIC_EXTENSIONS = ["heic", "heif"];

type PhotoRefusal = "heic" | "too-large" | "not-an-image";

/** Photos that an import finds by the file names in its sheet. */
export interface PhotoBundle {
  /** By file name in lower case; the first photo of a name stays. */
  byName: Map<string, File>;
  skipped: { name: string; reason: PhotoRefusal }[];
}

export const emptyPhotoBundle = (): PhotoBundle => ({ byName: new Map(), skipped: [] });

/** Without the folders: sheets and archives name them or leave them out. */
export const photoFileName = (path: string) => (path.split(/[/\\]/).at(-1) ?? "").trim().toLowerCase();

/** "Rice 1.5kg" has none: a sheet may name its photos without. */
function splitExtension(name: string): [stem: string, extension: string] {
  const [, stem = name, extension = ""] = /^(.+)\.([a-z]{3,4})$/i.exec(name) ?? [];
  return [stem, extension.toLowerCase()];
}

export function classifyPhoto(name: string, size: number): PhotoRefusal | null {
  const [, extension] = splitExtension(name);
  if (HEIC_EXTENSIONS.includes(extension)) return "heic";
  if (!PHOTO_EXTENSIONS.includes(extension)) return "not-an-image";
  return size > IMAGE_PICK_MAX_BYTES ? "too-large" : null;
}

/** Makes the file only when it is kept. */
export function addToPhotoBundle(
  { byName, skipped }: PhotoBundle,
  path: string,
  size: number,
  makeFile: (name: string) => File,
): void {
  const name = photoFileName(path);
  // Archives made on some systems hold a hidden twin of each file.
  if (name === "" || name.startsWith(".")) return;
  const reason = classifyPhoto(name, size);
  if (reason) skipped.push({ name, reason });
  else if (!byName.has(name)) byName.set(name, makeFile(name));
}

/** Photos are packed already: an archive of them unpacks to little more than it has. */
const MOST_GAIN = 4;
const LEAST_ROOM = 64 * 1024 * 1024;

export async function addZipToPhotoBundle(archive: File, bundle: PhotoBundle): Promise<void> {
  const { zipEntries } = await import("./unzip.ts");
  const entries = zipEntries(new Uint8Array(await archive.arrayBuffer()));
  let room = Math.max(LEAST_ROOM, archive.size * MOST_GAIN);
  for (const { name: path, size, unpack } of entries) {
    if (path.endsWith("/")) continue;
    addToPhotoBundle(bundle, path, size, (name) => {
      const bytes = size > room ? null : unpack(room);
      if (!bytes) throw new Error(`${archive.name} unpacks to more than photos do`);
      room -= bytes.length;
      return new File([bytes], name, { type: photoContentType(name) });
    });
  }
}

/** From loose photos and zip archives of them. */
export async function buildPhotoBundle(files: readonly File[]): Promise<PhotoBundle> {
  const bundle = emptyPhotoBundle();
  for (const file of files) {
    if (/\.zip$/i.test(file.name)) await addZipToPhotoBundle(file, bundle);
    else addToPhotoBundle(bundle, file.name, file.size, () => file);
  }
  return bundle;
}

/** The photo of that name, or else one that differs in its extension alone. */
export function findBundlePhoto({ byName }: PhotoBundle, cell: string): File | undefined {
  const name = photoFileName(cell);
  if (!name) return undefined;
  const [stem] = splitExtension(name);
  return byName.get(name) ?? [...byName].find(([key]) => splitExtension(key)[0] === stem)?.[1];
}

/** What became of the photos that the rows of a sheet name under this column. */
export function matchPhotosToRows(
  rows: readonly Readonly<Record<string, string>>[],
  column: string,
  bundle: PhotoBundle,
) {
  const cells = rows.map((row) => row[column]?.trim() ?? "").filter((cell) => cell !== "");
  const found = cells.map((cell) => findBundlePhoto(bundle, cell));
  const claimed = new Set(found);
  return {
    matched: found.filter((photo) => photo !== undefined).length,
    missing: [...new Set(cells.filter((_, index) => found[index] === undefined))],
    unclaimed: [...bundle.byName].filter(([, photo]) => !claimed.has(photo)).map(([name]) => name),
    skipped: bundle.skipped,
  };
}

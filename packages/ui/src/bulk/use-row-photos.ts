/*
 * Holds the photos for rows that are not records yet, and uploads a row's photo once its record
 * has an id. Picked files are kept by row id, imported ones in a bundle that is searched by the
 * name in the image cell. Call attach only after the record was created, as it reports the row as
 * created whether or not the upload works.
 */
import { useCallback, useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { emptyPhotoBundle, findBundlePhoto, type PhotoBundle } from "#ui/lib/photo-bundle.ts";
import type { BulkGridRow, RowResult } from "./rows.ts";

/** The photos of new records: picked in a row, or named there and found in an import. */
export function useRowPhotos(
  imageColumnKey: string | undefined,
  attachImage: ((id: string, photo: File) => Promise<unknown>) | undefined,
) {
  const [picked, setPicked] = useState<ReadonlyMap<string, File>>(new Map());
  const [imported, setImported] = useState<PhotoBundle>(emptyPhotoBundle);

  const pick = useCallback((rowId: string, photo: File | null) => {
    setPicked((files) => {
      const next = new Map(files);
      if (photo) next.set(rowId, photo);
      else next.delete(rowId);
      return next;
    });
  }, []);

  const photoOf = ({ id, values }: BulkGridRow) =>
    picked.get(id) ?? (imageColumnKey ? findBundlePhoto(imported, values[imageColumnKey] ?? "") : undefined);

  /** The record is there, whatever becomes of its photo. */
  async function attach(row: BulkGridRow, recordId: string, warning?: string): Promise<RowResult> {
    const photo = photoOf(row);
    const created = { kind: "created", warning } as const;
    if (!photo || !attachImage) return created;
    // The second handler turns a rejected upload into a result, so callers need no catch for it.
    return attachImage(recordId, photo).then(
      () => created,
      (error: unknown) => {
        const failure = `${translate("inventory.form.photoFailed.title")}. ${errorText(error)}`;
        // The photo's failure is told only where there is no earlier warning, but photoless is set
        // either way.
        return { ...created, warning: warning ?? failure, photoless: recordId };
      },
    );
  }

  return { picked, pick, imported, setImported, attach };
}

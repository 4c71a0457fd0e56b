/*
 * Keeps the rows of an add grid with their photos, and sorts them by how far each has come. Edits
 * go through changeRows, which has changed rows judged and updates both the state and the latest
 * ref. The lists given back are worked out from the rows at each render; useSaveNewRows sends the
 * ready ones and then calls attach with the id of the new record. Row ids tie a row to its picked
 * photo and to its request.
 */
import { useCallback, useMemo, useRef, useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { emptyPhotoBundle, findBundlePhoto, type PhotoBundle } from "#ui/lib/photo-bundle.ts";
import type { BulkGridDescriptor } from "./columns.ts";
import {
  type BulkGridRow,
  bulkRowState,
  fillColumn,
  type GridFill,
  isBlankRow,
  isOpenRow,
  isSavedRow,
  newBulkRow,
  photolessOf,
  type RowResult,
  rowNeedsAttention,
  withCell,
} from "./rows.ts";
import { useRows } from "./use-rows.ts";

/** The photos of new records: picked in a row, or named there and found in an import. */
function useRowPhotos(
  imageColumnKey: string | undefined,
  attachImage: ((id: string, photo: File) => Promise<unknown>) | undefined,
) {
  const [picked, setPicked] = useState<ReadonlyMap<string, File>>(new Map());
  const [imported, setImported] = useState<PhotoBundle>(emptyPhotoBundle);

  const pick = useCallback((rowId: string, photo: File | null) => {
    // React compares state by identity, so the change goes into a copy of the map.
    setPicked((files) => {
      const next = new Map(files);
      if (photo) next.set(rowId, photo);
      else next.delete(rowId);
      return next;
    });
  }, []);

  // A photo picked in the row comes before an imported one that its cell names.
  const photoOf = ({ id, values }: BulkGridRow) =>
    picked.get(id) ?? (imageColumnKey ? findBundlePhoto(imported, values[imageColumnKey] ?? "") : undefined);

  /** The record is there, whatever becomes of its photo. */
  async function attach(row: BulkGridRow, recordId: string, warning?: string): Promise<RowResult> {
    const photo = photoOf(row);
    const created = { kind: "created", warning } as const;
    if (!photo || !attachImage) return created;
    // A failed upload becomes a warning, not a rejection: the saver would mark the row as failed
    // although its record exists.
    return attachImage(recordId, photo).then(
      () => created,
      (error: unknown) => {
        const failure = `${translate("inventory.form.photoFailed.title")}. ${errorText(error)}`;
        // An earlier warning, such as that the record was there already, is kept over the photo's.
        // The record id in photoless lets sendPhotos try the upload again without creating
        // anything.
        return { ...created, warning: warning ?? failure, photoless: recordId };
      },
    );
  }

  return { picked, pick, imported, setImported, attach };
}

interface NewRowsOptions {
  descriptor: BulkGridDescriptor;
  requiredKeys: readonly string[];
  judge: (row: BulkGridRow) => BulkGridRow;
  attachImage?: ((id: string, photo: File) => Promise<unknown>) | undefined;
}

const isEditable = (row: BulkGridRow) => isOpenRow(row) && !isBlankRow(row);
const isUnsaved = (row: BulkGridRow) => !isSavedRow(row) && !isBlankRow(row);

/** New records as they are typed, one a row, and how far each of them is. */
export function useNewRows({ descriptor, requiredKeys, judge, attachImage }: NewRowsOptions) {
  const { identityKey, imageColumnKey } = descriptor;
  // Starts at 1 as the first row is r0. Numbers are not given out again after a row is removed:
  // useCreateRows remembers requests by row id, and a new row would take over an old one's.
  const nextNumber = useRef(1);
  const nextId = () => `r${nextNumber.current++}`;
  const { rows, changeRows, latest } = useRows(() => [newBulkRow("r0")], judge);
  const photos = useRowPhotos(imageColumnKey, attachImage);
  const { pick: pickPhoto } = photos;
  const actions = useMemo(() => {
    // Other rows stay the same objects, by which useRows knows that it need not judge them again.
    const onEdit = (id: string, key: string, value: string) =>
      changeRows((all) => all.map((row) => (row.id === id ? withCell(row, key, value) : row)));
    return {
      onEdit,
      // The last row cannot be removed, so the grid keeps at least one.
      onRemove: (id: string) =>
        changeRows((all) => (all.length > 1 ? all.filter((row) => row.id !== id) : all)),
      onPickPhoto: (id: string, key: string, photo: File | null) => {
        pickPhoto(id, photo);
        // The file's name goes into the cell too; taking the photo away empties it.
        onEdit(id, key, photo?.name ?? "");
      },
    };
  }, [changeRows, pickPhoto]);

  const isProblem = (row: BulkGridRow) => rowNeedsAttention(row, identityKey, requiredKeys);
  const having = (state: ReturnType<typeof bulkRowState>) => (row: BulkGridRow) =>
    bulkRowState(row, identityKey, requiredKeys) === state;
  // A save takes longer than one render, so its outcome is read from latest and not from these
  // lists. A saved row is kept out of ready, or the next save would send it again.
  return {
    rows,
    changeRows,
    latest,
    photos,
    actions,
    nextId,
    isProblem,
    isUnsaved,
    problems: rows.filter(isProblem),
    partial: rows.filter(having("partial")),
    /** What is saved next. */
    ready: rows.filter((row) => !isSavedRow(row) && having("valid")(row)),
    editable: rows.filter(isEditable),
    photoless: rows.filter(photolessOf),
    hasUnsaved: rows.some(isUnsaved),
    fill: (fill: GridFill) => changeRows((all) => fillColumn(all, fill)),
    /** Answers the first of them. */
    addBlank(count: number): BulkGridRow {
      const first = newBulkRow(nextId());
      // For a count of 3, two rows follow the first. A count of 0 still adds one.
      const others = Array.from({ length: count - 1 }, () => newBulkRow(nextId()));
      changeRows((all) => [...all, first, ...others]);
      return first;
    },
  };
}

export type NewRows = ReturnType<typeof useNewRows>;

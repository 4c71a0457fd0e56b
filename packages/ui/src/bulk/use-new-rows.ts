import { useMemo, useRef } from "react";
import type { BulkGridDescriptor } from "./columns.ts";
import {
  type BulkGridRow,
  bulkRowState,
  fillColumn,
  isBlankRow,
  isOpenRow,
  isSavedRow,
  newBulkRow,
  photolessOf,
  rowNeedsAttention,
  withCell,
} from "./rows.ts";
import { useRowPhotos } from "./use-row-photos.ts";
import { useRows } from "./use-rows.ts";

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
  const nextNumber = useRef(1);
  const nextId = () => `r${nextNumber.current++}`;
  const { rows, changeRows, latest } = useRows(() => [newBulkRow("r0")], judge);
  const photos = useRowPhotos(imageColumnKey, attachImage);
  const { pick: pickPhoto } = photos;
  const actions = useMemo(() => {
    const onEdit = (id: string, key: string, value: string) =>
      changeRows((all) => all.map((row) => (row.id === id ? withCell(row, key, value) : row)));
    return {
      onEdit,
      onRemove: (id: string) =>
        changeRows((all) => (all.length > 1 ? all.filter((row) => row.id !== id) : all)),
      onPickPhoto: (id: string, key: string, photo: File | null) => {
        pickPhoto(id, photo);
        onEdit(id, key, photo?.name ?? "");
      },
    };
  }, [changeRows, pickPhoto]);

  const isProblem = (row: BulkGridRow) => rowNeedsAttention(row, identityKey, requiredKeys);
  const having = (state: ReturnType<typeof bulkRowState>) => (row: BulkGridRow) =>
    bulkRowState(row, identityKey, requiredKeys) === state;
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
    fill: (key: string, value: string, scope: Parameters<typeof fillColumn>[2]["scope"]) =>
      changeRows((all) => fillColumn(all, isEditable, { key, value, scope })),
    /** Answers the first of them. */
    addBlank(count: number): BulkGridRow {
      const first = newBulkRow(nextId());
      const others = Array.from({ length: count - 1 }, () => newBulkRow(nextId()));
      changeRows((all) => [...all, first, ...others]);
      return first;
    },
  };
}

export type NewRows = ReturnType<typeof useNewRows>;

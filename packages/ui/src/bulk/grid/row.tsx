/*
 * Draws one row of a grid: its number, a cell for each column, and a button to remove it or a
 * check mark once it is saved. The values stay with the caller; edits, removal and photos are
 * reported with the id of the row. The row itself keeps just whether it has the focus and whether
 * saving was asked for, which decide how strictly its problems are judged. From the problems and
 * the result of saving come the note below the fields, the colour of the edge and the marks in the
 * cells.
 */
import { memo, useMemo, useState } from "react";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { onFocusLeave } from "#ui/kit/fields/focus-leave.ts";
import { UnreadAt } from "#ui/kit/fields/unread-texts.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { matchesShortcut } from "#ui/kit/shortcuts/match.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { findBundlePhoto, type PhotoBundle } from "#ui/lib/photo-bundle.ts";
import { type BulkGridColumn, columnLabelOf } from "../columns.ts";
import { type BulkGridRow, bulkRowState, fixedState, isSavedRow, type StandardOf } from "../rows.ts";
import { BulkGridCell } from "./cell.tsx";
import type { CellChoices } from "./choices.ts";
import { NAME_CELL_CLASS, NOTED_ROW_CLASS } from "./header.tsx";
import { GridPhotoCell } from "./photo-cell.tsx";
import { type NotedRow, problemsOf, rowNote } from "./row-note.ts";

interface BulkGridRowActions {
  onEdit: (id: string, key: string, value: string) => void;
  onRemove: (id: string) => void;
  onPickPhoto?: (id: string, key: string, photo: File | null) => void;
}

/** What all rows of a grid have in common. */
export interface SharedRowProps extends BulkGridRowActions, Omit<NotedRow, "row"> {
  /**
   * By column key; a column that is neither a select nor a reference has no entry.
   */
  choices: CellChoices;
  standardOf?: StandardOf;
  namePlaceholder: string;
  /** Photos that came with an import. */
  photos?: PhotoBundle;
  removeLabel: string;
  savedLabel: string;
}

interface RowProps extends SharedRowProps {
  row: BulkGridRow;
  number: number;
  pickedPhoto?: File;
  onActive: (id: string) => void;
}

/**
 * Set the colour of the edge by state, as long as saving has not failed; a failure takes the
 * danger colour instead.
 */
const EDGES = {
  valid: "[--mark:var(--success-ink)]",
  partial: "[--mark:var(--warning-ink)]",
  empty: "",
};

/**
 * Drawn again when a prop is another object than before or its own state changes. Callers
 * therefore have to keep the shared props stable and replace a changed row instead of altering it
 * in place.
 */
export const BulkGridTableRow = memo(function BulkGridTableRow(props: RowProps) {
  const { row, number, columns, identityKey, requiredKeys, choices, onEdit, onRemove } = props;
  const [hasFocus, setFocus] = useState(false);
  const [isAsked, setAsked] = useState(false);
  const isSaved = isSavedRow(row);
  // The state cell is locked while its value equals this one. An empty or differing state stays
  // open, so that it can be put right.
  const fixed = fixedState(row.values);
  // Neither a saved row nor one that is just being saved may be edited or removed.
  const isOff = isSaved || row.saving === true;
  // Shown in a blank cell as if it were its value, but not written into the row by this. A cell
  // with a problem stays visibly empty instead, or the mark would stand beside a value that looks
  // fine.
  const standard = props.standardOf?.(row.values) ?? {};
  // While someone types in the row, missing cells and refused values are not held against it. They
  // are once the focus has gone, or at the save shortcut: a row with a price but no name is then
  // told that the name is missing.
  const problems = problemsOf(props, !hasFocus || isAsked);
  const { failure, warning, known, message } = rowNote(props, problems);
  // A saved row is judged by its result alone: partial with a warning, otherwise valid. What its
  // cells hold no longer counts here.
  const state = isSaved ? (warning ? "partial" : "valid") : bulkRowState(row, identityKey, requiredKeys);

  return (
    <TableRow
      data-row={row.id}
      className={classList(
        "[--back:var(--surface)]",
        message && NOTED_ROW_CLASS,
        failure === null ? EDGES[state] : "[--mark:var(--danger)]",
      )}
      onFocus={() => {
        // Besides its own state, the row tells the grid that it has the keys, by which the grid
        // keeps it drawn when it is scrolled out of view.
        setFocus(true);
        props.onActive(row.id);
      }}
      onBlur={onFocusLeave(() => {
        // Both are reset, so that coming back to the row starts with the lenient judgement again.
        setFocus(false);
        setAsked(false);
      })}
      // Whoever wants to save wants to know now what is in the way.
      onKeyDown={({ nativeEvent }) => matchesShortcut(nativeEvent, "save") && setAsked(true)}
      guide="inventory.bulk-add.row"
    >
      <TableCell className="sticky left-0 z-1 leading-7 text-ink-3">{number}</TableCell>
      {columns.map((column) => {
        const { key, kind } = column;
        const value = row.values[key] ?? "";
        // The name cell speaks for the whole row: it carries the note, and is marked as wrong when
        // saving failed even if its own value has no problem.
        const isName = key === identityKey;
        const problem = problems.get(key);
        return (
          <TableCell key={key} title={problem} className={isName ? NAME_CELL_CLASS : "relative"}>
            {kind === "image" ? (
              <PhotoCell {...props} column={column} value={value} isOff={isOff} />
            ) : (
              <UnreadAt place={`${row.id}.${key}`}>
                <BulkGridCell
                  column={column}
                  value={value || (problem ? "" : (standard[key] ?? ""))}
                  choices={choices[key]}
                  placeholder={isName ? props.namePlaceholder : undefined}
                  disabled={isOff || (key === "state" && value !== "" && value === fixed)}
                  invalid={problem !== undefined || (isName && failure !== null)}
                  problem={problem}
                  onChange={(next) => onEdit(row.id, key, next)}
                />
              </UnreadAt>
            )}
            {problem && (
              <Icon
                name="alertCircle"
                size={12}
                className={classList(
                  "pointer-events-none absolute top-2.75 text-danger-ink",
                  ["select", "reference", "date"].includes(kind) ? "right-8" : "right-3.5",
                )}
              />
            )}
            {isName && message && (
              // Below the other fields of the row there is room for it too.
              <span
                title={message}
                className={classList(
                  "absolute bottom-0 left-2 w-max max-w-160 truncate text-cap leading-3",
                  failure === null ? "text-warning-ink" : "text-danger-ink",
                )}
              >
                {message}
              </span>
            )}
          </TableCell>
        );
      })}
      <TableCell align="right" className="overflow-visible!">
        {isSaved ? (
          <span title={known ?? props.savedLabel}>
            <Icon name="check" className="mt-1.5 mr-1.5 text-success-ink" />
            <span className="sr-only">{known ?? props.savedLabel}</span>
          </span>
        ) : (
          <IconButton
            icon="trash"
            label={props.removeLabel}
            disabled={isOff}
            onClick={() => onRemove(row.id)}
            guide="inventory.bulk-add.remove-row-btn"
          />
        )}
      </TableCell>
    </TableRow>
  );
});

interface PhotoCellProps extends RowProps {
  column: BulkGridColumn;
  value: string;
  isOff: boolean;
}

function PhotoCell({ row, column, value, isOff, pickedPhoto, photos, onPickPhoto }: PhotoCellProps) {
  // Looked up again when the bundle or the file name changes, not each time the row is drawn. A
  // photo picked by hand goes before the one found here.
  const found = useMemo(() => photos && findBundlePhoto(photos, value), [photos, value]);
  return (
    <GridPhotoCell
      label={columnLabelOf([column], column.key)}
      guide={column.guide}
      value={value}
      photo={pickedPhoto ?? found}
      disabled={isOff}
      onPick={(photo) => onPickPhoto?.(row.id, column.key, photo)}
    />
  );
}

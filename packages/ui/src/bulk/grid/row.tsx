import { memo, useMemo, useState } from "react";
import { isAbroad, stateOf } from "#shared/documents/gst-states.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { onFocusLeave } from "#ui/kit/fields/focus-leave.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { matchesShortcut } from "#ui/kit/shortcuts/match.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { findBundlePhoto, type PhotoBundle } from "#ui/lib/photo-bundle.ts";
import { CELL_ISSUES } from "../cell-values.ts";
import { type BulkGridColumn, columnLabelOf } from "../columns.ts";
import {
  type BulkGridRow,
  bulkRowState,
  fixedState,
  isBlankRow,
  isSavedRow,
  ROW_NOTE,
  type StandardOf,
} from "../rows.ts";
import { BulkGridCell } from "./cell.tsx";
import type { CellChoices } from "./choices.ts";
import { NAME_CELL_CLASS } from "./header.tsx";
import { GridPhotoCell } from "./photo-cell.tsx";

interface BulkGridRowActions {
  onEdit: (id: string, key: string, value: string) => void;
  onRemove: (id: string) => void;
  onPickPhoto?: (id: string, key: string, photo: File | null) => void;
}

/** What all rows of a grid have in common. */
export interface SharedRowProps extends BulkGridRowActions {
  columns: readonly BulkGridColumn[];
  identityKey: string;
  requiredKeys: readonly string[];
  choices: CellChoices;
  standardOf?: StandardOf;
  namePlaceholder: string;
  /** Photos that came with an import. */
  photos?: PhotoBundle;
  removeLabel: string;
  savedLabel: string;
  /** For a row that was left out, since the shop has its record. */
  knownLabel?: string;
}

interface RowProps extends SharedRowProps {
  row: BulkGridRow;
  number: number;
  pickedPhoto?: File;
  onActive: (id: string) => void;
}

const EDGES = {
  valid: "[--mark:var(--success-ink)]",
  partial: "[--mark:var(--warning-ink)]",
  empty: "",
};

/** The problems of a row by column, in words. Required cells are asked for once the row has been left. */
function problemsOf({ row, columns, identityKey, requiredKeys }: RowProps, isLeft: boolean) {
  const problems = new Map<string, string>();
  for (const [key, issue] of Object.entries(row.issues ?? {})) {
    // It may still be being typed.
    if (issue === "refused" && !isLeft) continue;
    // A date field shows nothing but dates.
    const found = issue === "not-a-date" ? ` - ${row.values[key]}` : "";
    problems.set(key, translate(CELL_ISSUES[issue]) + found);
  }
  // As it stands in the shop already.
  const { state, country } = row.values;
  if (state && !isAbroad(country) && !stateOf({ state }))
    problems.set("state", translate(CELL_ISSUES["not-a-state"]));
  if (!isLeft || isSavedRow(row) || isBlankRow(row)) return problems;
  for (const { key } of columns) {
    const isRequired = key === identityKey || requiredKeys.includes(key);
    if (isRequired && !problems.has(key) && !row.values[key]?.trim())
      problems.set(key, translate("inventory.bulk.issue.missing"));
  }
  return problems;
}

function summaryOf(problems: ReadonlyMap<string, string>, { row, columns }: RowProps): string {
  const labels = [...problems.keys()].map((key) => {
    const isHidden = problems.size > 1 && row.issues?.[key] === "not-a-date";
    return columnLabelOf(columns, key) + (isHidden ? ` (${row.values[key]})` : "");
  });
  if (labels.length > 1) return `${labels.join(" · ")} - ${translate("inventory.bulk.issueMany")}`;
  return labels.map((label) => `${label}: ${[...problems.values()].join("")}`).join("");
}

export const BulkGridTableRow = memo(function BulkGridTableRow(props: RowProps) {
  const { row, number, columns, identityKey, requiredKeys, choices, onEdit, onRemove } = props;
  const [hasFocus, setFocus] = useState(false);
  const [isAsked, setAsked] = useState(false);
  const isSaved = isSavedRow(row);
  const fixed = fixedState(row.values);
  const isOff = isSaved || row.saving === true;
  const failure = row.result?.kind === "error" ? row.result.message : null;
  const warning = row.result?.kind === "error" ? null : row.result?.warning;
  const standard = props.standardOf?.(row.values) ?? {};
  const problems = problemsOf(props, !hasFocus || isAsked);
  const state = isSaved ? (warning ? "partial" : "valid") : bulkRowState(row, identityKey, requiredKeys);
  const known = row.result?.kind === "known" ? props.knownLabel : null;
  const message = failure ?? warning ?? known ?? (summaryOf(problems, props) || row.values[ROW_NOTE]);

  return (
    <TableRow
      data-row={row.id}
      className={classList(
        "[--back:var(--surface)]",
        failure === null ? EDGES[state] : "[--mark:var(--danger)]",
      )}
      onFocus={() => {
        setFocus(true);
        props.onActive(row.id);
      }}
      onBlur={onFocusLeave(() => {
        setFocus(false);
        setAsked(false);
      })}
      // Whoever wants to save wants to know now what is in the way.
      onKeyDown={({ nativeEvent }) => matchesShortcut(nativeEvent, "save") && setAsked(true)}
      {...guideId("inventory.bulk-add.row")}
    >
      <TableCell className="sticky left-0 z-1 leading-7 text-ink-3">{number}</TableCell>
      {columns.map((column) => {
        const { key, kind } = column;
        const value = row.values[key] ?? "";
        const isName = key === identityKey;
        const problem = problems.get(key);
        return (
          <TableCell key={key} title={problem} className={isName ? NAME_CELL_CLASS : "relative"}>
            {kind === "image" ? (
              <PhotoCell {...props} column={column} value={value} isOff={isOff} />
            ) : (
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
            )}
            {problem && (
              <Icon
                name="alertCircle"
                size={12}
                className={classList(
                  "pointer-events-none absolute top-3 text-danger-ink",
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

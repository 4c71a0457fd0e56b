import type { z } from "zod";
import { itemCodeText } from "#shared/commerce/item-codes.ts";
import { latinDigits } from "#shared/commerce/spelling.ts";
import { stateOf } from "#shared/documents/gst-states.ts";
import { isAboveMrp } from "#shared/money/paise.ts";
import { shows } from "#ui/data/once-write.ts";
import { gstinText, pincodeText, webAddress, withoutBlanks } from "#ui/kit/fields/text-readers.ts";
import { faultsOf, withSetChanges } from "#ui/kit/record/changes.ts";
import { mergeEdits } from "#ui/lib/merged-edits.ts";
import { isSameName } from "#ui/lib/names.ts";
import type { CellIssue } from "./cell-values.ts";
import type { FillScope } from "./column-fill.tsx";

export type CellValues = Readonly<Record<string, string>>;

/** Under this name the values of a row say what stands in no column of it. */
export const ROW_NOTE = "rowNote";

export type RowResult =
  | {
      kind: "created";
      warning?: string;
      /** The record that still waits for its photo. */
      photoless?: string;
    }
  /** The shop has it already, and it was left out. `typed`: what the list has otherwise, for whoever wants to change it. */
  | { kind: "known"; warning?: string; typed?: { id: string; values: CellValues } }
  | { kind: "error"; message: string };

/** One record of a grid. */
export interface BulkGridRow {
  /** The record's own id, where it has one already. */
  id: string;
  /** By column; a missing value is empty. */
  values: CellValues;
  /** What an import found wrong, by column. */
  issues?: Readonly<Record<string, CellIssue>>;
  /** What became of the last save. */
  result?: RowResult;
  saving?: boolean;
}

type RowState = "valid" | "partial" | "empty";

export const newBulkRow = (id: string): BulkGridRow => ({ id, values: {} });

const isFilled = (row: BulkGridRow, key: string) => Boolean(row.values[key]?.trim());

export const isBlankRow = ({ values }: BulkGridRow) => Object.values(values).every((value) => !value.trim());
/** Stands in the shop, so that nothing is left to do. */
export const isSavedRow = ({ result }: BulkGridRow) => result !== undefined && result.kind !== "error";
/** The record that still waits for its photo. */
export const photolessOf = ({ result }: BulkGridRow) =>
  result?.kind === "created" ? result.photoless : undefined;
/** What is typed into other rows would not be sent any more. */
export const isOpenRow = (row: BulkGridRow) => !row.saving && !isSavedRow(row);

export function bulkRowState(
  row: BulkGridRow,
  identityKey: string,
  requiredKeys: readonly string[],
): RowState {
  if (row.issues) return "partial";
  const needed = [identityKey, ...requiredKeys];
  if (needed.every((key) => isFilled(row, key))) return "valid";
  return needed.some((key) => isFilled(row, key)) ? "partial" : "empty";
}

export function rowNeedsAttention(
  row: BulkGridRow,
  identityKey: string,
  requiredKeys: readonly string[],
): boolean {
  const { result } = row;
  if (result?.kind === "error" || result?.warning || row.issues) return true;
  return !isBlankRow(row) && bulkRowState(row, identityKey, requiredKeys) !== "valid";
}

/** The state that a GSTIN in the row names: no other can be chosen then. */
export const fixedState = ({ gstin }: CellValues): string | undefined =>
  stateOf({ gstin: gstinText(gstin ?? "") })?.name;

const withIssues = (
  { issues: _before, ...row }: BulkGridRow,
  issues: NonNullable<BulkGridRow["issues"]>,
): BulkGridRow => (Object.keys(issues).length > 0 ? { ...row, issues } : row);

export function withFixedState(row: BulkGridRow): BulkGridRow {
  const state = fixedState(row.values);
  if (!state || state === row.values.state) return row;
  const { state: _settled, ...issues } = row.issues ?? {};
  return withIssues({ ...row, values: { ...row.values, state } }, issues);
}

/** A changed cell takes its issue along, and what the last save said of the row. */
export function withCell({ id, values, issues = {} }: BulkGridRow, key: string, value: string): BulkGridRow {
  const { [key]: _settled, ...left } = issues;
  return withFixedState(withIssues({ id, values: { ...values, [key]: value } }, left));
}

/** By column, what a record gets where its cells are empty. */
export type StandardOf = (values: CellValues) => CellValues;
const NO_STANDARD: StandardOf = () => ({});

function isPriceAboveMrp(values: CellValues, standardOf: StandardOf): boolean {
  const standard = standardOf(values);
  const { sellingPrice, mrp, gstRate, gstType } = values;
  return isAboveMrp(sellingPrice, mrp, gstRate || standard.gstRate, gstType || standard.gstType);
}

/** Marks an item that no bill would take. What other cells say decides it, so it is looked at with every change. */
export function withPriceJudged(row: BulkGridRow, standardOf = NO_STANDARD): BulkGridRow {
  const { sellingPrice, ...others } = row.issues ?? {};
  if (sellingPrice && sellingPrice !== "above-mrp") return row;
  const isAbove = isPriceAboveMrp(row.values, standardOf);
  return withIssues(row, isAbove ? { ...others, sellingPrice: "above-mrp" } : others);
}

/** Goods of one name that have barcodes: the shop may take them, once it is told to. */
export const withNameJudged = (row: BulkGridRow, mayShareNames: boolean): BulkGridRow => {
  const { name, ...others } = row.issues ?? {};
  return mayShareNames && name === "shared-name" ? withIssues(row, others) : row;
};

/** Marks what the server would refuse of a new record. What is still missing is asked for elsewhere. */
export const judgedBy =
  (schema: z.ZodType, toPayload: (row: BulkGridRow) => unknown) =>
  (row: BulkGridRow): BulkGridRow => {
    const others = Object.entries(row.issues ?? {}).filter(([, issue]) => issue !== "refused");
    const refused = Object.keys(faultsOf(schema, toPayload(row))).filter((key) => isFilled(row, key));
    return withIssues(row, {
      ...Object.fromEntries(refused.map((key) => [key, "refused" as const])),
      ...Object.fromEntries(others),
    });
  };

const isInScope = (row: BulkGridRow, key: string, scope: FillScope) => scope === "all" || !row.values[key];

/** One value for a column. */
export interface GridFill {
  /** Of the rows that it is meant for: those that the grid shows. */
  ids: ReadonlySet<string>;
  key: string;
  value: string;
  scope: FillScope;
}

export const fillColumn = (
  rows: readonly BulkGridRow[],
  { ids, key, value, scope }: GridFill,
): BulkGridRow[] =>
  rows.map((row) => (ids.has(row.id) && isInScope(row, key, scope) ? withCell(row, key, value) : row));

/** The columns that differ from the values the record had. */
export function changedKeys({ values }: BulkGridRow, before: CellValues): string[] {
  const keys = new Set([...Object.keys(values), ...Object.keys(before)]);
  return [...keys].filter((key) => (values[key] ?? "").trim() !== (before[key] ?? "").trim());
}

const SENT_AS: Partial<Record<string, (typed: string) => string>> = {
  accountNumber: latinDigits,
  aliasCode: latinDigits,
  barcode: itemCodeText,
  gstin: gstinText,
  hsnCode: withoutBlanks,
  ifscCode: gstinText,
  pincode: pincodeText,
  website: webAddress,
};

/** As it is sent. */
export function cellText({ values }: BulkGridRow, key: string): string {
  const typed = values[key]?.trim() ?? "";
  return SENT_AS[key]?.(typed) ?? typed;
}
export const cellOrNull = (row: BulkGridRow, key: string) => cellText(row, key) || null;

/** "VIP, Wholesale," are two tags. */
export const splitTagNames = (text: string) =>
  text
    .split(",")
    .map((name) => name.trim())
    .filter((name) => name !== "");
const tagsIn = ({ tags = "" }: CellValues) => splitTagNames(tags);

/** The columns in which a row says something else than the shop's record, which stays as it is. */
export const otherwiseListed = (row: BulkGridRow, stored: CellValues): string[] =>
  Object.keys(row.values).filter((key) => {
    const listed = cellText(row, key);
    const known = stored[key];
    if (key !== "tags" || known === undefined) return !shows(known, listed);
    return splitTagNames(listed).some((tag) => !splitTagNames(known).some((own) => isSameName(own, tag)));
  });

/** What was typed, over the record as it is by now. Of the tags in their one cell, each counts by itself. */
export function overRecord(typed: CellValues, before: CellValues, stored: CellValues): CellValues {
  const values = mergeEdits(typed, before, stored);
  if (values.tags === stored.tags) return values;
  const tags = withSetChanges(tagsIn(stored), tagsIn(before), tagsIn(typed));
  return { ...values, tags: tags.join(", ") };
}

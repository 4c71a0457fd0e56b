import { findNearName, isNearSpelling, normalizeName } from "#ui/lib/names.ts";
import { isBlankCell, isLostInFile, onOneLine } from "../cell-values.ts";
import type { BulkGridColumn, ReferenceOptions } from "../columns.ts";
import { IMPORT_UNMATCHED_SHOWN } from "../limits.ts";
import type { ImportColumnMapping } from "./mapping.ts";

/** The names that a file gives for the records of one column. */
export interface ReferenceMatchGroup {
  column: BulkGridColumn;
  matched: { value: string; id: string }[];
  /** Those that are probably known under another spelling come first: they are the ones to look at. */
  unmatched: { value: string; suggestion?: { id: string; label: string } }[];
}

export type ReferenceChoice = { kind: "existing"; id: string } | { kind: "create" } | { kind: "blank" };

/** By column, then by the name as the file has it. */
export type ReferenceResolution = Readonly<Record<string, Readonly<Record<string, ReferenceChoice>>>>;

/** By column, then by the name in lower case. Null where the record could not be created. */
export type ReferenceIdMap = ReadonlyMap<string, ReadonlyMap<string, string | null>>;

interface CreateRequest {
  columnKey: string;
  names: readonly string[];
}

/** Leaves out what could not be created. */
export type CreateReferences = (requests: readonly CreateRequest[]) => Promise<ReferenceIdMap>;

/** Each name once, as it stands in the file first. */
function namesIn(rows: readonly (readonly string[])[], index: number): string[] {
  const names = new Map<string, string>();
  for (const row of rows) {
    const name = onOneLine(row[index]);
    if (!isBlankCell(name) && !isLostInFile(name) && !names.has(name.toLowerCase()))
      names.set(name.toLowerCase(), name);
  }
  return [...names.values()];
}

/** A name that means two records means none. */
function idsByName(options: ReferenceOptions[string]): ReadonlyMap<string, string | null> {
  const ids = new Map<string, string | null>();
  for (const { id, otherNames = [] } of options) {
    for (const name of otherNames.map(normalizeName)) ids.set(name, (ids.get(name) ?? id) === id ? id : null);
  }
  for (const { id, label } of options) ids.set(normalizeName(label), id);
  return ids;
}

/** Which of the file's names are known already. Columns without any name are left out. */
export function reconcileReferences(
  rows: readonly (readonly string[])[],
  mapping: ImportColumnMapping,
  columns: readonly BulkGridColumn[],
  references: ReferenceOptions,
): ReferenceMatchGroup[] {
  return mapping.flatMap((key, index) => {
    const column = columns.find((candidate) => candidate.key === key && candidate.kind === "reference");
    const names = column ? namesIn(rows, index) : [];
    if (!column || names.length === 0) return [];
    const options = references[key] ?? [];
    const known = idsByName(options);
    const spellings = options.flatMap(({ id, label, otherNames = [] }) =>
      [label, ...otherNames].map((name) => ({ id, label: name })),
    );
    const group: ReferenceMatchGroup = { column, matched: [], unmatched: [] };
    for (const value of names) {
      const id = known.get(normalizeName(value));
      if (id) group.matched.push({ value, id });
      else {
        const suggestion = findNearName(value, spellings);
        group.unmatched.push({ value, ...(suggestion && { suggestion }) });
      }
    }
    group.unmatched.sort((one, other) => Number(!one.suggestion) - Number(!other.suggestion));
    return [group];
  });
}

/** What is proposed for the unknown names. One that nobody is shown never joins a record that is merely like it. */
export function initialResolution(
  groups: readonly ReferenceMatchGroup[],
  creatable: ReadonlySet<string>,
): ReferenceResolution {
  return Object.fromEntries(
    groups.map(({ column, unmatched }) => {
      const otherwise: ReferenceChoice = { kind: creatable.has(column.key) ? "create" : "blank" };
      const choices = unmatched.map(({ value, suggestion }, index): [string, ReferenceChoice] => {
        const isMeant =
          suggestion && index < IMPORT_UNMATCHED_SHOWN && isNearSpelling(value, suggestion.label);
        return [value, isMeant ? { kind: "existing", id: suggestion.id } : otherwise];
      });
      return [column.key, Object.fromEntries(choices)];
    }),
  );
}

export function createRequests(resolution: ReferenceResolution): CreateRequest[] {
  return Object.entries(resolution).flatMap(([columnKey, choices]) => {
    const names = Object.keys(choices).filter((value) => choices[value]?.kind === "create");
    return names.length > 0 ? [{ columnKey, names }] : [];
  });
}

/** The record that each name of the file stands for. */
export function referenceIds(
  groups: readonly ReferenceMatchGroup[],
  resolution: ReferenceResolution = {},
  created: ReferenceIdMap = new Map(),
): ReferenceIdMap {
  return new Map(
    groups.map(({ column: { key }, matched }) => {
      const ids = new Map<string, string | null>(matched.map(({ value, id }) => [value.toLowerCase(), id]));
      for (const [value, choice] of Object.entries(resolution[key] ?? {})) {
        const name = value.toLowerCase();
        if (choice.kind === "existing") ids.set(name, choice.id);
        if (choice.kind === "create") ids.set(name, created.get(key)?.get(name) ?? null);
      }
      return [key, ids];
    }),
  );
}

import { GST_STATE_NAMES, stateOf } from "#shared/documents/gst-states.ts";
import type { CustomFieldDefResponse, FieldFormConfig } from "#shared/rules/custom-fields.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";

interface ColumnOption {
  value: string;
  labelKey?: TextKey;
  /** Follows the value where there is no label: "%". */
  suffix?: string;
  /** By which it is found as well. */
  hint?: string;
  /** What files may call it besides. */
  otherNames?: readonly string[];
  /** Less used: folded behind the others. */
  more?: boolean;
}

/**
 * A field of a record as a column. Every cell is text: an amount or quantity as decimal text, the id of the
 * record that a `reference` points to, "true" for yes, "YYYY-MM-DD", a photo's file name; "" where there is none.
 */
export interface BulkGridColumn {
  key: string;
  labelKey?: TextKey;
  /** Of a field that the shop added itself. */
  label?: string;
  kind:
    | "text"
    | "phone"
    | "money"
    | "qty"
    /** Any figure, also below zero. */
    | "number"
    | "select"
    | "reference"
    | "boolean"
    | "date"
    | "image";
  /** In pixels at 100 % interface scale. */
  width: number;
  guide: string;
  maxLength?: number;
  options?: readonly ColumnOption[];
  /** Can be changed, but not emptied. */
  alwaysFilled?: boolean;
}

/** Of a party's address. */
export const STATE_COLUMN = {
  key: "state",
  kind: "select",
  width: 150,
  options: GST_STATE_NAMES.map((value) => ({ value, hint: stateOf({ state: value })?.short ?? "" })),
} as const satisfies Partial<BulkGridColumn>;

/** What one kind of record brings to its grid and its import. */
export interface BulkGridDescriptor {
  entity: "items" | "customers" | "suppliers";
  columns: readonly BulkGridColumn[];
  /** The column that names a record. */
  identityKey: string;
  /** Must be filled besides the name. */
  requiredKeys: readonly string[];
  /** The ids of the import's controls begin with it. */
  guidePrefix: string;
  /** Columns whose unknown names an import may create. */
  autoCreatableReferences: ReadonlySet<string>;
  templateFileName: string;
  importTitleKey: TextKey;
  identityPlaceholderKey: TextKey;
  /** The column that names photo files. */
  imageColumnKey?: string;
  rowNounOneKey: TextKey;
  rowNounManyKey: TextKey;
  /** The list that its grids lead back to. */
  backKey: TextKey;
  backRoute: string;
  /** Where its records are changed side by side, the name under which their ids are handed over, and what stays there. */
  bulkEdit: { route: string; handedAs: string; excluded: readonly string[] };
}

/** The records that `reference` columns may point to, by column. */
export type ReferenceOptions = Readonly<Record<string, readonly ReferenceOption[]>>;
export const NO_REFERENCES: ReferenceOptions = {};
interface ReferenceOption {
  id: string;
  label: string;
  /** What files may call it besides: a unit's code. */
  otherNames?: readonly string[];
}

/** What the grids read of a shop's own field settings. */
export type GridFieldConfig = Pick<FieldFormConfig, "requiredFields" | "hiddenFields" | "customFields">;

export const NO_FIELD_CONFIG: GridFieldConfig = { requiredFields: [], hiddenFields: [], customFields: [] };

export const columnLabel = ({ key, labelKey, label }: BulkGridColumn) =>
  labelKey ? translate(labelKey) : (label ?? key);

export function columnLabelOf(columns: readonly BulkGridColumn[], key: string): string {
  const column = columns.find((candidate) => candidate.key === key);
  return column ? columnLabel(column) : key;
}

export const optionLabel = ({ value, labelKey, suffix = "" }: ColumnOption) =>
  labelKey ? translate(labelKey) : value + suffix;

const CUSTOM_FIELD_COLUMN_PREFIX = "cf:";
const CUSTOM_FIELD_WIDTH = 140;

export const customFieldColumnKey = (fieldKey: string) => CUSTOM_FIELD_COLUMN_PREFIX + fieldKey;

const CUSTOM_FIELD_KINDS: Partial<Record<string, BulkGridColumn["kind"]>> = {
  number: "number",
  boolean: "boolean",
  date: "date",
  select: "select",
};

function customFieldColumn(field: CustomFieldDefResponse, guide: string): BulkGridColumn {
  const kind = CUSTOM_FIELD_KINDS[field.fieldType] ?? "text";
  return {
    key: customFieldColumnKey(field.key),
    label: field.label,
    kind,
    width: CUSTOM_FIELD_WIDTH,
    guide,
    ...(kind === "select" && { options: (field.options ?? []).map((value) => ({ value })) }),
  };
}

/** All columns that a grid can show beside the name, the shop's own fields last. */
export function bulkGridColumns(
  columns: readonly BulkGridColumn[],
  identityKey: string,
  { hiddenFields, customFields } = NO_FIELD_CONFIG,
  cellGuide: string,
): BulkGridColumn[] {
  const own = customFields
    .filter(({ isActive, fieldType }) => isActive && fieldType !== "formula")
    .sort((a, b) => a.sortOrder - b.sortOrder);
  return [
    ...columns.filter(({ key }) => key !== identityKey && !hiddenFields.includes(key)),
    ...own.map((field) => customFieldColumn(field, cellGuide)),
  ];
}

/** The keys named here and those that the shop requires; some of them may have no column. */
export function bulkGridRequiredKeys(
  keys: readonly string[],
  { requiredFields, customFields } = NO_FIELD_CONFIG,
): string[] {
  const own = customFields.filter(({ isActive, isRequired }) => isActive && isRequired);
  return [...keys, ...requiredFields, ...own.map(({ key }) => customFieldColumnKey(key))];
}

/** Fields that the shop requires and only the full form has. */
export const requiredElsewhereKeys = (
  columns: readonly BulkGridColumn[],
  { requiredFields } = NO_FIELD_CONFIG,
): string[] => requiredFields.filter((field) => !columns.some(({ key }) => key === field));

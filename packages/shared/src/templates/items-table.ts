/*
 * Describes the layout of a document's table of lines as Zod schemas that check a given table and
 * fill in what it leaves out. The column, header and border schemas are the parts from which
 * ItemsTableSchema is built. Two functions then work on the parsed result: visibleColumns picks
 * the columns to show, and columnShares turns relative widths into fractions of the whole.
 */
import { z } from "zod";
import { BindingKeySchema } from "./catalog.ts";
import {
  BorderSchema,
  FontWeightSchema,
  PointsSchema,
  SpacingSchema,
  TemplateColorSchema,
  TextAlignSchema,
} from "./styles.ts";

/** "serial" counts the lines; "blank" leaves an empty ruled column. */
export const TABLE_COLUMN_KINDS = ["binding", "serial", "blank"] as const;
export const TableColumnKindSchema = z.enum(TABLE_COLUMN_KINDS);

/**
 * The id is trimmed before its length is checked, so one made of blanks is refused. A column of
 * kind "binding" may come without a binding: it still parses, and visibleColumns leaves it out.
 */
export const TableColumnSchema = z.object({
  id: z.string().trim().min(1).max(40),
  kind: TableColumnKindSchema.default("binding"),
  binding: BindingKeySchema.optional(),
  label: z.string().max(60).default(""),
  /** A share of the table's width. */
  width: z.number().min(0.2).max(40).default(1),
  align: TextAlignSchema.default("left"),
  visible: z.boolean().default(true),
  fontWeight: FontWeightSchema.optional(),
  color: TemplateColorSchema.optional(),
  showCurrency: z.boolean().optional(),
  prefix: z.string().max(8).optional(),
  suffix: z.string().max(8).optional(),
  /** False keeps the row one line high. */
  wrap: z.boolean().default(true),
});
export type TableColumn = z.infer<typeof TableColumnSchema>;

export const TableHeaderStyleSchema = z.object({
  show: z.boolean().default(true),
  background: TemplateColorSchema.optional(),
  color: TemplateColorSchema.optional(),
  fontSizePt: z.number().min(4).max(40).optional(),
  fontWeight: FontWeightSchema.default(600),
  uppercase: z.boolean().default(false),
  letterSpacingPt: z.number().min(-2).max(6).default(0),
  align: TextAlignSchema.optional(),
  paddingPt: SpacingSchema.optional(),
  repeatOnEveryPage: z.boolean().default(true),
});

export const TableBordersSchema = z.object({
  outer: BorderSchema.optional(),
  /** Under the header and over the totals. */
  header: BorderSchema.optional(),
  row: BorderSchema.optional(),
  column: BorderSchema.optional(),
});

export const TABLE_TOTALS_MODES = ["none", "sum", "label"] as const;
export const TableTotalsModeSchema = z.enum(TABLE_TOTALS_MODES);

/**
 * prefault({}) sends an empty object through the inner schema, so a table without a header still
 * gets show true and weight 600. A plain default({}) would hand back the bare object without them.
 */
export const ItemsTableSchema = z.object({
  columns: z.array(TableColumnSchema).min(1).max(20),
  header: TableHeaderStyleSchema.prefault({}),
  borders: TableBordersSchema.prefault({}),
  rowPaddingPt: PointsSchema.default(4),
  cellPaddingXPt: PointsSchema.default(5),
  bodyFontSizePt: z.number().min(4).max(40).optional(),
  /** Fills every other row. */
  zebra: TemplateColorSchema.optional(),
  showLineDescription: z.boolean().default(false),
  totalsRow: TableTotalsModeSchema.default("none"),
  totalsLabel: z.string().max(40).default("Total"),
  /** Empty ruled rows fill the table up to so many. */
  minRows: z.int().min(0).max(60).default(0),
});
export type ItemsTable = z.infer<typeof ItemsTableSchema>;

const NONE: ReadonlySet<string> = new Set();

/**
 * Keeps the order of the table. "serial" and "blank" columns depend on visible alone, as they have
 * no field that could be unavailable.
 */
export function visibleColumns(table: ItemsTable, unavailable: ReadonlySet<string> = NONE): TableColumn[] {
  return table.columns.filter(
    (column) =>
      column.visible &&
      (column.kind !== "binding" || (column.binding !== undefined && !unavailable.has(column.binding))),
  );
}

/** The part of the table's width that each column takes. */
export function columnShares(columns: readonly Pick<TableColumn, "width">[]): number[] {
  // Widths are relative: 1, 1 and 2 add up to 4 and give 0.25, 0.25 and 0.5. A hidden column that
  // is passed in still takes its share, so filter first.
  const sum = columns.reduce((total, column) => total + column.width, 0);
  // The schema keeps widths at 0.2 or more, but the parameter takes plain numbers; equal shares
  // avoid dividing by a sum of zero.
  return columns.map((column) => (sum > 0 ? column.width / sum : 1 / columns.length));
}

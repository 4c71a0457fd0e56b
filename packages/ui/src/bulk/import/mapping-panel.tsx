/*
 * Shows each column of a file that has been read beside the field it will fill, and lets the user
 * change the match or set one value for all rows where the file has no column. It keeps no state:
 * the mapping and the defaults come in as props, changes go out through callbacks, and the next
 * render shows what the caller made of them. From these props each render works out which fields
 * are absent, which of them the file speaks of without a usable column, and what their inputs
 * should show. A note at the end sums up what is ignored, left out or missing.
 */
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { type BulkGridColumn, columnLabel, columnLabelOf, type ReferenceOptions } from "../columns.ts";
import { ColumnValueInput } from "../grid/cell.tsx";
import { columnChoices } from "../grid/choices.ts";
import { IMPORT_SAMPLE_ROWS } from "../limits.ts";
import type { CellValues, StandardOf } from "../rows.ts";
import type { ImportTable } from "./file.ts";
import { leftOutColumns, taxTypesIn } from "./heading-hints.ts";
import { IGNORE_COLUMN, type ImportColumnMapping, mapColumn, missingRequiredImportKeys } from "./mapping.ts";

/**
 * Fills two rows of the grid, which has three columns. A field beyond the sixth still appears if
 * it has a default.
 */
const DEFAULTS_SHOWN = 6;
/** Offered before all others: left blank, these are filled in, and they say what a price means. */
const DEFAULTS_FIRST = ["gstType", "gstRate", "uom"];

/**
 * The caller owns all that can change here, the mapping and the defaults above all, and has to
 * hand back the new values for a change to be seen.
 */
interface ColumnMappingPanelProps {
  /**
   * Prefix for the guide names of the inputs, which end in ".column-map" and ".default-value".
   */
  guide: string;
  table: ImportTable;
  columns: readonly BulkGridColumn[];
  /**
   * Has two effects: a required column gets a star among the choices, and it isn't offered a
   * default when the file lacks it, since one value for all rows wouldn't do for something like a
   * name.
   */
  isRequired: (column: BulkGridColumn) => boolean;
  references: ReferenceOptions;
  /**
   * Gives the values a row gets where nothing else is said. Without it such inputs are simply
   * blank.
   */
  standardOf?: StandardOf;
  /**
   * One entry for each heading of the table, in the same order: the key of a column, or
   * IGNORE_COLUMN.
   */
  mapping: ImportColumnMapping;
  /**
   * Gets the whole new mapping, not just the entry that changed.
   */
  onMap: (mapping: ImportColumnMapping) => void;
  /**
   * Holds what was set for all rows, by column key. An empty text counts as not set. Standard
   * values that the inputs show are not in here.
   */
  defaults: Readonly<Record<string, string>>;
  onDefault: (key: string, value: string) => void;
  onChangeFile: () => void;
}

/** Which column of the file goes where, and what the rows get that the file doesn't have. */
export function ColumnMappingPanel(props: ColumnMappingPanelProps) {
  const { guide, table, columns, isRequired, references, mapping, onMap, defaults, onDefault } = props;
  // Filtering first makes a new array, so the sort leaves the caller's columns as they are. The
  // sort moves the keys of DEFAULTS_FIRST to the front and otherwise keeps the order of the
  // columns, also among those keys. Only then are places counted: with nine absent columns the
  // first six are shown, and the eighth as well if it has a default, so that no value is applied
  // unseen.
  const absent = columns
    .filter((column) => !mapping.includes(column.key) && !isRequired(column))
    .sort((a, b) => Number(DEFAULTS_FIRST.includes(b.key)) - Number(DEFAULTS_FIRST.includes(a.key)))
    .filter(({ key }, place) => place < DEFAULTS_SHOWN || defaults[key]);
  // Fields that the file has something to say about, though no column is mapped to them. Setting a
  // default answers the question: the key drops out here, and so out of the warning below.
  const asked = [...leftOutColumns(table, mapping, columns).keys()].filter((key) => !defaults[key]);
  // Each row's category may bring a rate of its own.
  const open = mapping.includes("categoryId") ? [...asked, "gstRate"] : asked;
  // What the file tells about its prices comes first, and the user's own defaults are laid over
  // it: if the headings say exclusive and the user picks inclusive, inclusive counts.
  const given: CellValues = { ...taxTypesIn(table, mapping), ...defaults };
  // Looks for a value in three steps: one that was set or that the headings tell, then blank for
  // an open field, then the standard. The order matters: showing the standard rate in an open
  // field would promise the rows a rate that they may not get. The standard is asked with all that
  // is given so far, since one value may depend on another.
  const defaultOf = (key: string) =>
    given[key] || (open.includes(key) ? "" : (props.standardOf?.(given)[key] ?? ""));
  // An input below may show a standard value or one from the headings that isn't stored as a
  // default. It becomes one only when the user changes the input, through onDefault.
  return (
    <>
      <div className="flex items-center gap-2 rounded-(--radius) bg-sunken py-2 pr-2 pl-3">
        <span className="min-w-0 truncate font-medium" title={table.fileName}>
          {table.fileName}
        </span>
        <span className="flex-1 whitespace-nowrap text-ink-2">
          {table.rows.length} {translate("inventory.csv.rows")} · {table.headers.length}{" "}
          {translate("inventory.csv.columns")}
        </span>
        <Button variant="subtle" onClick={props.onChangeFile}>
          {translate("inventory.csv.change")}
        </Button>
      </div>
      <section>
        <h3 className="mb-2 text-read font-semibold">{translate("inventory.csv.matchColumns")}</h3>
        <Table rows="tall" className="table-fixed border-t border-line">
          {/* It stays at the edge of the dialog, not below the space that is there before anybody scrolls. */}
          <TableHead className="-top-4!">
            <tr>
              <TableHeadCell>
                {/* Not cut as a lone text would be: there is room. */}
                <span>{translate("inventory.csv.colInFile")}</span>
              </TableHeadCell>
              <TableHeadCell className="w-64">{translate("inventory.csv.importAs")}</TableHeadCell>
            </tr>
          </TableHead>
          <TableBody whole>
            {table.headers.map((header, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two columns of a file may have one heading.
              <TableRow key={index}>
                <TableCell>
                  <span className="block truncate font-medium" title={header}>
                    {header || translate("inventory.csv.unnamedColumn")}
                  </span>
                  <span className="block truncate text-label text-ink-3">{sampleOf(table, index)}</span>
                </TableCell>
                <TableCell className="overflow-visible!">
                  <ColumnTargetSelect
                    guide={guide}
                    header={header}
                    target={mapping[index] ?? IGNORE_COLUMN}
                    columns={columns}
                    isRequired={isRequired}
                    onChange={(target) => onMap(mapColumn(mapping, index, target))}
                  />
                </TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      </section>
      {absent.length > 0 && (
        <section>
          <h3 className="mb-2 text-read font-semibold">{translate("inventory.csv.notInFile")}</h3>
          <div className="grid grid-cols-3 gap-x-3 gap-y-2">
            {absent.map((column) => (
              <div key={column.key} className="min-w-0">
                <span className="mb-1 block truncate text-label font-medium text-ink-2">
                  {columnLabel(column)}
                </span>
                <ColumnValueInput
                  column={column}
                  guide={`${guide}.default-value`}
                  choices={columnChoices(column, references, "inventory.csv.defaultBlank")}
                  value={defaultOf(column.key)}
                  onChange={(value) => onDefault(column.key, value)}
                />
              </div>
            ))}
          </div>
        </section>
      )}
      <MappingWarning columns={columns} mapping={mapping} asked={asked} />
    </>
  );
}

/**
 * Takes the first filled cell among the sample rows, so a blank in the first row doesn't hide what
 * a column holds: with "", "" and "145" it shows 145, provided that the sample reaches three rows.
 * A dash means that the sample is blank, not that the whole column is.
 */
const sampleOf = ({ rows }: ImportTable, index: number) =>
  rows.slice(0, IMPORT_SAMPLE_ROWS).find((row) => row[index])?.[index] ?? "-";

/**
 * Knows nothing of the heading's place in the file; the panel adds the index when a choice is
 * made.
 */
interface ColumnTargetSelectProps {
  guide: string;
  /**
   * Read out as part of the input's label, to tell the many alike selects of the table apart.
   */
  header: string;
  /**
   * The key of a column, or IGNORE_COLUMN, which has an option of its own at the top.
   */
  target: string;
  columns: readonly BulkGridColumn[];
  isRequired: (column: BulkGridColumn) => boolean;
  onChange: (target: string) => void;
}

/**
 * Offers all columns for each heading, also one that another heading has taken. What becomes of
 * that other heading is left to mapColumn, which gets the whole mapping.
 */
function ColumnTargetSelect({
  guide,
  header,
  target,
  columns,
  isRequired,
  onChange,
}: ColumnTargetSelectProps) {
  return (
    <SelectInput
      aria-label={`${header} - ${translate("inventory.csv.importAs")}`}
      className={classList(target === IGNORE_COLUMN && "text-ink-3")}
      value={target}
      onChange={(event) => onChange(event.target.value)}
      guide={`${guide}.column-map`}
    >
      <option value={IGNORE_COLUMN}>{translate("inventory.csv.fieldIgnore")}</option>
      {columns.map((column) => (
        <option key={column.key} value={column.key}>
          {columnLabel(column) + (isRequired(column) ? " *" : "")}
        </option>
      ))}
    </SelectInput>
  );
}

/** Never holds an import back. */
function MappingWarning({
  columns,
  mapping,
  asked,
}: {
  columns: readonly BulkGridColumn[];
  mapping: ImportColumnMapping;
  /** What the file speaks of, and no row is taken without. */
  asked: readonly string[];
}) {
  // Counts headings, not fields: two columns of the file that go nowhere make 2, whatever they
  // hold.
  const ignored = mapping.filter((key) => key === IGNORE_COLUMN).length;
  // Goes by the mapping alone. A default can't make up for an essential column, and the panel
  // offers none for a required one.
  const lacksEssentials = missingRequiredImportKeys(mapping, columns).length > 0;
  // Fields in asked don't bring up the note by themselves. They are named in it when a column is
  // ignored or an essential one is missing.
  if (ignored === 0 && !lacksEssentials) return null;
  return (
    <Note tone="warning">
      {ignored > 0 && (
        <p>
          {ignored} {translate(ignored === 1 ? "inventory.csv.ignoredOne" : "inventory.csv.ignoredMany")}
        </p>
      )}
      {asked.length > 0 && (
        <p>
          {asked.map((key) => columnLabelOf(columns, key)).join(", ")}: {translate("inventory.csv.leftOut")}
        </p>
      )}
      {lacksEssentials && <p>{translate("inventory.csv.missingRequired")}</p>}
    </Note>
  );
}

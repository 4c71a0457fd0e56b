import { type ChoiceSource, useChoiceNames } from "#ui/data/choices.ts";
import { ExportButton, type ExportedList, type ExportRight } from "#ui/kit/list/export-button.tsx";
import { buildExportTable, type ExportColumnDef } from "#ui/kit/list/list-export.ts";
import { type Narrowed, narrowedDetails } from "./heading.ts";
import { useExport } from "./use-export.ts";

/** A filter by the name that its panel gives it, and what is chosen there: words, or parties by their ids. */
export type NamedFilter =
  | readonly [label: string, chosen: string | false | undefined]
  | readonly [string, ChoiceSource, readonly string[]];

interface ListExportButtonProps<Row> {
  right: ExportRight;
  fileBase: string;
  title: string;
  state: Narrowed;
  /** The tab in view, unless it holds everything. */
  tab?: string | false;
  filters: readonly NamedFilter[];
  list: ExportedList & { rows: readonly Row[] };
  /** Of all rows that the list could show, loaded or not. */
  total?: number | undefined;
  columns: () => readonly ExportColumnDef<Row>[];
  hiddenFields?: readonly string[] | undefined;
  /** Also while one of its branches is in view. */
  isOfWholeShop?: boolean;
  guide: string;
}

/** Gives out the rows of a list that are loaded. The file says what they were narrowed to. */
export function ListExportButton<Row>(props: ListExportButtonProps<Row>) {
  const { right, fileBase, title, state, tab, filters, list, total, columns, hiddenFields, guide } = props;
  const { isOfWholeShop = false } = props;
  const exportFile = useExport();
  const choiceNames = useChoiceNames();
  const file = async () => {
    const named = filters.map(async ([label, chosen, ids = []]) => {
      return [label, typeof chosen === "object" ? await choiceNames(chosen, ids) : chosen] as const;
    });
    return {
      fileBase,
      title,
      isOfWholeShop,
      details: narrowedDetails(state, tab, await Promise.all(named)),
      table: buildExportTable(columns(), list.rows, { hiddenFields }),
    };
  };
  return (
    <ExportButton
      right={right}
      onExport={(format) => void exportFile(format, file())}
      disabled={list.rows.length === 0}
      list={list}
      total={total}
      guide={guide}
    />
  );
}

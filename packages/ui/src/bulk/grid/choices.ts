import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { SelectOption } from "#ui/kit/popover/options.ts";
import { type BulkGridColumn, optionLabel, type ReferenceOptions } from "../columns.ts";

/** What a `select` or `reference` column offers, the less used choices last. */
export function columnChoices(
  { key, kind, options = [], alwaysFilled }: BulkGridColumn,
  references: ReferenceOptions,
  emptyLabel: TextKey,
): SelectOption[] {
  const choices: SelectOption[] =
    kind === "reference"
      ? (references[key] ?? []).map(({ id, label }) => ({ value: id, label }))
      : options.map((option) => ({
          value: option.value,
          label: optionLabel(option),
          ...(option.hint && { hint: option.hint }),
          ...(option.more && { more: true, group: translate("common.gstAdditionalRates") }),
        }));
  return alwaysFilled ? choices : [{ value: "", label: translate(emptyLabel) }, ...choices];
}

/** By column. Made once for a grid: a thousand rows share them. */
export type CellChoices = Readonly<Record<string, readonly SelectOption[]>>;

export const cellChoices = (columns: readonly BulkGridColumn[], references: ReferenceOptions): CellChoices =>
  Object.fromEntries(
    columns
      .filter(({ kind }) => kind === "select" || kind === "reference")
      .map((column) => [
        column.key,
        columnChoices(
          column,
          references,
          column.kind === "select" ? "inventory.bulk.gstPlaceholder" : "inventory.bulk.categoryPlaceholder",
        ),
      ]),
  );

/** A list of this length is searched rather than read. */
export const isLongList = (choices: readonly SelectOption[]) => choices.length > 12;

import { useSettings } from "#ui/data/settings.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ColumnOption, ColumnPickerItem } from "#ui/kit/list/column-picker.tsx";
import { shownColumns } from "#ui/kit/list/column-prefs.ts";
import { type ColumnPrefsControl, useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";

const RATES = ["rates"] as const;

interface LedgerColumns<Id extends string> {
  columns: ColumnPrefsControl<Id>;
  labels: Record<Id, string>;
  shown: readonly Id[];
  showRates: boolean;
  options: readonly ColumnOption[];
}

/** The columns of a statement, with the switch for GST rates where it has any. */
export function useLedgerColumns<Id extends string>(
  listId: string,
  labelKeys: Readonly<Record<Id, TextKey>>,
  all: readonly Id[],
  guide: string,
  /** Otherwise the shop says whether its ledgers know them. */
  splitsByRate?: boolean,
): LedgerColumns<Id> {
  const areKept = useSettings().accounting.rateLedgers.on ?? false;
  const hasRates = splitsByRate ?? areKept;
  const columns = useColumnPrefs(listId, all, { order: [...all], visible: [...all] });
  const rates = useColumnPrefs(`${listId}.rates`, RATES, { order: [...RATES], visible: [...RATES] });
  const areRatesOn = rates.visible.includes("rates");
  const reset = () => {
    columns.reset();
    rates.reset();
  };
  const ratesSwitch: ColumnOption = {
    key: "rates",
    label: translate("ledger.showRates"),
    on: areRatesOn,
    onToggle: () => rates.toggle("rates"),
    guide: `${guide}.show-rates`,
  };
  const labels: Record<Id, string> = { ...labelKeys };
  for (const id of all) {
    const key: TextKey = labelKeys[id];
    labels[id] = translate(key);
  }
  return {
    columns: { ...columns, reset },
    labels,
    shown: shownColumns(columns),
    showRates: hasRates && areRatesOn,
    options: hasRates ? [ratesSwitch] : [],
  };
}

/** Stand in every statement. */
export const ledgerFixedColumns = (): ColumnPickerItem[] =>
  (["date", "debit", "credit", "balance"] as const).map((key) => ({
    key,
    label: translate(`reports.stmt.col.${key}`),
  }));

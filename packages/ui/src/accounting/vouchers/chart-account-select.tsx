import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { FieldAttributes } from "#ui/kit/fields/form-field.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";

interface ChartAccountSelectProps extends Partial<FieldAttributes> {
  chart: readonly AccountWithBalance[];
  value: string;
  onChange: (accountId: string) => void;
  ariaLabel: string;
  guide: string;
  filter?: (account: AccountWithBalance) => boolean;
  className?: string;
}

const MENU_WIDTH = 320;

/** Finds an account that takes entries, under the name of its group. */
export function ChartAccountSelect({ chart, filter, ...dropdown }: ChartAccountSelectProps) {
  const groups = new Map(chart.filter(({ isGroup }) => isGroup).map(({ id, name }) => [id, name]));
  const offered = chart.filter(
    (account) =>
      // What is chosen shows also where it could not be chosen any more.
      account.id === dropdown.value || (!account.isGroup && account.isActive && (filter?.(account) ?? true)),
  );
  return (
    <SelectDropdown
      {...dropdown}
      searchable
      // What is typed before the chart has come still chooses its account.
      isAnswered={chart.length > 0}
      menuWidth={MENU_WIDTH}
      placeholder={translate("accounting.voucher.selectAccount")}
      options={offered.map(({ id, name, code, parentId }) => ({
        value: id,
        label: name,
        hint: code,
        group: groups.get(parentId ?? ""),
      }))}
    />
  );
}

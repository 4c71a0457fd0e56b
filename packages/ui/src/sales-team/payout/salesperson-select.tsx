/*
 * Lets the user pick a salesperson from the commission balances, with search. The people and the
 * sums beside them come from one read, and if that read fails, a notice with a retry takes the
 * place of the dropdown.
 */
import { api } from "#ui/api/endpoints.ts";
import { useReadNow } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { FieldAttributes } from "#ui/kit/fields/form-field.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

interface SalespersonSelectProps extends Partial<FieldAttributes> {
  /** Empty for nobody. */
  value: string;
  onChange: (salespersonId: string) => void;
  guide: string;
}

/** Whom to pay; beside each name stands what they are owed. */
export function SalespersonSelect(field: SalespersonSelectProps) {
  // No options are offered until the answer arrives.
  const { data: balances = [], isLoadingError, error, refetch } = useReadNow(api.commission.balances);
  // The pay dialog watches this same read and holds back its own error notice when it fails, so
  // that only one is seen.
  if (isLoadingError) return <LoadFailed error={error} refetch={refetch} />;
  return (
    <SelectDropdown
      {...field}
      searchable
      ariaLabel={translate("words.salesperson")}
      placeholder={translate("commission.payModal.pickSalesperson")}
      className="h-9"
      options={balances.map(({ salespersonId, salespersonName, outstanding }) => ({
        value: salespersonId,
        label: salespersonName ?? "-",
        hint: formatRupees(outstanding),
      }))}
    />
  );
}

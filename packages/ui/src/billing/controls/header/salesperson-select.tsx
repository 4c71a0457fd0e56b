import { useState } from "react";
import { useSalespersonList } from "#ui/data/salespersons.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { useSalespersonFieldMode } from "#ui/session/modules.ts";

const SEARCH_DELAY_MS = 250;

interface BillSalespersonSelectProps {
  /** "" for nobody. */
  value: string;
  onChange: (id: string) => void;
  /** The name of the one chosen, who may no longer be in the list. */
  currentName?: string | null;
  ariaLabel?: string;
  className?: string;
  guide: string;
}

/** Who sold what is on the bill. */
export function BillSalespersonSelect(props: BillSalespersonSelectProps) {
  const { value, onChange, currentName, className, guide } = props;
  const isRequired = useSalespersonFieldMode() === "required";
  const [text, setText] = useState("");
  const search = useDebouncedValue(text, SEARCH_DELAY_MS);
  const { data } = useSalespersonList({ status: "active", search });
  const listed = data?.pages.flatMap(({ items }) => items) ?? [];
  const isMissing = value !== "" && currentName && !listed.some(({ id }) => id === value);
  const none = translate("billing.salesperson.none");

  return (
    <SelectDropdown
      ariaLabel={props.ariaLabel ?? translate("billing.pos.salesperson")}
      value={value}
      onChange={onChange}
      options={[
        ...(isRequired ? [] : [{ value: "", label: none }]),
        ...(isMissing ? [{ value, label: currentName }] : []),
        ...listed.map(({ id, name }) => ({ value: id, label: name })),
      ]}
      placeholder={none}
      searchable
      onSearch={setText}
      required={isRequired}
      chevronSize={12}
      className={className}
      guide={guide}
    />
  );
}

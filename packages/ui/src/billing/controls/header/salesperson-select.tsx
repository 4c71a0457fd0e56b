/*
 * Lets a bill name its salesperson through a searchable dropdown filled with active people. The
 * search text is kept here as state and drives the lookup, while the chosen id belongs to the
 * caller and goes back through onChange. Up to two rows are put before the found ones: nobody, and
 * a chosen person whom the list lacks.
 */
import { useState } from "react";
import { useSalespersonList } from "#ui/data/salespersons.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { useLookup } from "#ui/kit/popover/use-lookup.ts";
import { useSalespersonFieldMode } from "#ui/session/modules.ts";

function useActiveSalespeople(search: string) {
  const { data, isFetching } = useSalespersonList({ status: "active", search });
  // Just the first page is offered, so somebody beyond it is reached by typing; rows is undefined
  // until there is data.
  return { rows: data?.pages[0]?.items, isFetching };
}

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
  const { rows: listed, isCurrent } = useLookup(useActiveSalespeople, text.trim());
  // A chosen id that the list does not hold gets a row of its own, so that the field can still
  // show a name. Without currentName there is nothing to show and no such row.
  const isMissing = value !== "" && currentName && !listed.some(({ id }) => id === value);
  const none = translate("billing.salesperson.none");

  return (
    <SelectDropdown
      ariaLabel={props.ariaLabel ?? translate("billing.pos.salesperson")}
      value={value}
      onChange={onChange}
      options={[
        ...(isRequired || text ? [] : [{ value: "", label: none }]),
        ...(isMissing && !text ? [{ value, label: currentName }] : []),
        ...listed.map(({ id, name }) => ({ value: id, label: name })),
      ]}
      placeholder={none}
      searchable
      onSearch={setText}
      isAnswered={text === "" || isCurrent()}
      required={isRequired}
      chevronSize={12}
      className={className}
      guide={guide}
    />
  );
}

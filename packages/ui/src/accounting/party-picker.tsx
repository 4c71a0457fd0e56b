import { useState } from "react";
import { ACCOUNTING_SEARCH_DEBOUNCE_MS } from "#ui/data/accounting.ts";
import { useCustomer, useCustomerList } from "#ui/data/customers.ts";
import { useSupplier, useSupplierList } from "#ui/data/suppliers.ts";
import type { FieldAttributes } from "#ui/kit/fields/form-field.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";

interface Party {
  id: string;
  name: string;
  phone?: string | null;
}

interface PartyPickerProps extends Partial<FieldAttributes> {
  kind: "customer" | "supplier";
  /** Empty for nobody. */
  value: string;
  onChange: (id: string, name: string) => void;
  ariaLabel: string;
  placeholder: string;
  /** Offers nobody in particular first, under this text. */
  allLabel?: string;
  guide: string;
  autoOpen?: boolean;
  className?: string;
}

const MENU_WIDTH = 300;

/** Finds a customer or a supplier by name or phone. */
export const PartyPicker = ({ kind, ...picker }: PartyPickerProps) =>
  kind === "customer" ? <CustomerPicker {...picker} /> : <SupplierPicker {...picker} />;

type PickerProps = Omit<PartyPickerProps, "kind">;

function CustomerPicker(props: PickerProps) {
  const [search, setSearch] = useSettledSearch();
  const found = useCustomerList({ search }).data?.pages.flatMap(({ items }) => items);
  const chosen = useCustomer(props.value).data;
  return <Picker {...props} parties={found ?? []} chosen={chosen} onSearch={setSearch} />;
}

function SupplierPicker(props: PickerProps) {
  const [search, setSearch] = useSettledSearch();
  const found = useSupplierList({ search }).data?.pages.flatMap(({ items }) => items);
  const chosen = useSupplier(props.value).data;
  return <Picker {...props} parties={found ?? []} chosen={chosen} onSearch={setSearch} />;
}

function useSettledSearch() {
  const [typed, setTyped] = useState("");
  const search = useDebouncedValue(typed.trim(), ACCOUNTING_SEARCH_DEBOUNCE_MS);
  return [search || undefined, setTyped] as const;
}

interface FoundProps extends PickerProps {
  parties: readonly Party[];
  chosen: Party | undefined;
  onSearch: (text: string) => void;
}

function Picker({ parties, chosen, allLabel, onChange, ...dropdown }: FoundProps) {
  const isListed = !chosen || parties.some(({ id }) => id === chosen.id);
  const listed = isListed ? parties : [chosen, ...parties];
  const options = listed.map(({ id, name, phone }) => ({ value: id, label: name, hint: phone ?? "" }));
  return (
    <SelectDropdown
      {...dropdown}
      searchable
      menuWidth={MENU_WIDTH}
      options={allLabel ? [{ value: "", label: allLabel }, ...options] : options}
      onChange={(id) => onChange(id, listed.find((party) => party.id === id)?.name ?? "")}
    />
  );
}

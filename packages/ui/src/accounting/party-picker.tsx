/*
 * Lets the user pick a customer or a supplier from a dropdown that searches as they type. The kind
 * selects a wrapper, which brings its own list hook and reads the chosen party by id; the shared
 * picker merges the two into options and reports the picked id with its name. The typed text is
 * kept in the shared picker, and options are withheld while the rows still answer an earlier text.
 */
import { useState } from "react";
import { api } from "#ui/api/endpoints.ts";
import { useCustomerList } from "#ui/data/customers.ts";
import { useRead } from "#ui/data/reads.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import type { FieldAttributes } from "#ui/kit/fields/form-field.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { type Found, useLookup } from "#ui/kit/popover/use-lookup.ts";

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

function useCustomers(search: string) {
  const { data, isFetching } = useCustomerList({ search: search || undefined });
  // Only the first page is offered; a party beyond it is reached by typing more of its name.
  return { rows: data?.pages[0]?.items, isFetching };
}

function useSuppliers(search: string) {
  const { data, isFetching } = useSupplierList({ search: search || undefined });
  return { rows: data?.pages[0]?.items, isFetching };
}

const CustomerPicker = (props: PickerProps) => (
  <Picker {...props} useParties={useCustomers} chosen={useRead(api.customers.get, props.value).data} />
);

const SupplierPicker = (props: PickerProps) => (
  <Picker {...props} useParties={useSuppliers} chosen={useRead(api.suppliers.get, props.value).data} />
);

interface FoundProps extends PickerProps {
  /**
   * This is a hook called on each render, so a picker must be given the same one for its whole
   * life; the two separate wrappers see to that.
   */
  useParties: (search: string) => Found<Party>;
  chosen: Party | undefined;
}

function Picker({ useParties, chosen, allLabel, onChange, ...dropdown }: FoundProps) {
  const [text, setText] = useState("");
  const { rows, isCurrent } = useLookup(useParties, text.trim());
  const isSearch = text.trim() !== "";
  const isAnswered = !isSearch || isCurrent();
  // Whoever searches is offered matches alone: the first of them is the one that Enter takes.
  const isAdded = !isSearch && chosen && !rows.some(({ id }) => id === chosen.id);
  // The chosen party may lie outside the first page, so without a search it is put in front and
  // its name can still be shown.
  const listed = isAnswered ? [...(isAdded ? [chosen] : []), ...rows] : [];
  const options = listed.map(({ id, name, phone }) => ({ value: id, label: name, hint: phone ?? "" }));
  return (
    <SelectDropdown
      {...dropdown}
      searchable
      onSearch={setText}
      isAnswered={isAnswered}
      menuWidth={MENU_WIDTH}
      options={allLabel && !isSearch ? [{ value: "", label: allLabel }, ...options] : options}
      onChange={(id) => onChange(id, listed.find((party) => party.id === id)?.name ?? "")}
    />
  );
}

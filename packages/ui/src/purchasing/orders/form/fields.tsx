/*
 * Draws the upper part of the purchase order form and its notes. Values and changes run through
 * the one `OrderForm` that all parts share; the only state kept here is whether the dialog for a
 * new address is open. Two locks apply: `isBusy` makes whole sections inert, while `isFrozen`
 * disables the inputs and takes away the address buttons. Once a supplier is picked, the focus
 * moves on to the search field given by the caller.
 */
import { type ReactNode, type RefObject, useState } from "react";
import { savedAddressText } from "#shared/commerce/saved-addresses.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SavedAddressAutocomplete } from "#ui/kit/fields/saved-address-autocomplete.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { DateField, Field } from "#ui/kit/record/fields.tsx";
import { SupplierCard } from "#ui/purchasing/supplier-card.tsx";
import { companyAddressText } from "#ui/purchasing/texts.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { SavedAddressModal } from "#ui/settings/saved-addresses/saved-address-modal.tsx";
import type { OrderForm } from "./use-order-form.ts";

const GUIDE = "purchasing.purchase-order-form";

/**
 * The number and the creator's name come separately from the form, as they are only shown and
 * never edited here.
 */
interface OrderHeaderFieldsProps {
  form: OrderForm;
  number: string;
  createdByName: string | null;
  /** Where to go on once the supplier is known. */
  searchRef: RefObject<HTMLInputElement | null>;
}

/** Whom the order goes to, when, and where the goods should go. */
export function OrderHeaderFields({ form, number, createdByName, searchRef }: OrderHeaderFieldsProps) {
  // `isFrozen` is passed to each input by itself, so a frozen form can still be read and scrolled
  // like any other, whereas a busy one is inert as a whole.
  const { values, change, isFrozen } = form;
  return (
    <div className="grid grid-cols-1 gap-3 px-4 py-3" inert={form.isBusy}>
      <div className="flex gap-4">
        <section className="flex min-w-0 flex-3 flex-col gap-1">
          <h2 className="text-label font-medium text-ink-2">
            {translate("purchasing.form.supplier")} <span className="text-danger-ink">*</span>
          </h2>
          <SupplierCard
            supplier={values.supplier}
            disabled={isFrozen}
            onSelect={(supplier, isLate) => {
              // The supplier is stored in every case, also when the card reports null because the
              // choice was cleared.
              change({ supplier });
              // Moves on only after a direct choice. A cleared supplier, or one that is reported
              // as late, leaves the focus where it is, so that nobody is pulled out of another
              // field while typing.
              if (supplier && !isLate) searchRef.current?.focus();
            }}
          />
        </section>
        <section
          aria-label={translate("purchasing.form.info")}
          className="flex flex-2 gap-6 border-l border-line pl-4"
        >
          <Fact label={translate("purchasing.form.poNumber")}>
            <span className="input-mono">{number}</span>
          </Fact>
          <Fact label={translate("purchasing.form.createdBy")}>{createdByName ?? "-"}</Fact>
        </section>
      </div>
      <div className="flex items-start gap-4">
        <DateField {...form.field("poDate")} disabled={isFrozen} className="w-40 flex-none" />
        <ShipToField form={form} />
      </div>
    </div>
  );
}

/**
 * A label over a value that cannot be edited; long values are cut off to keep the row on one line.
 */
const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex min-w-0 flex-col gap-1">
    <span className="text-label font-medium text-ink-2">{label}</span>
    <span className="truncate py-1.5">{children}</span>
  </div>
);

/**
 * The address is held as plain text. It can be typed, picked from the saved ones, filled with the
 * company's own, or taken from a newly added one, and each way ends in the same form value.
 */
function ShipToField({ form }: { form: OrderForm }) {
  const { change, isFrozen } = form;
  // When this text is empty, the button that fills it in is not offered.
  const registered = companyAddressText(useSettings().company);
  // Governs only the adding of a new address. Typing one or picking a saved one does not depend on
  // it.
  const canAdd = usePermission("settings.global");
  const [isAdding, setAdding] = useState(false);
  // A plain function and not a component: a component defined in here would be a new type on each
  // drawing, and React would mount its button afresh every time.
  const link = (text: string, guide: string, onClick: () => void) => (
    <Button variant="subtle" className="h-8!" onClick={onClick} guide={`${GUIDE}.${guide}`}>
      {text}
    </Button>
  );
  // `name` and `onBlur` are taken out so that they do not reach the autocomplete through
  // `control`, and `value` and `onChange` are passed on their own. `disabled` follows the spread
  // so that it wins. The dialog stands outside the field, where `onChange` does not exist, and
  // therefore writes through `change`.
  return (
    <>
      <Field {...form.field("shipTo")} className="flex-1">
        {({ name: _, value, onChange, onBlur: _onBlur, ...control }) => (
          <div className="flex flex-wrap gap-1">
            <SavedAddressAutocomplete
              className="flex-[1_1_14rem]"
              value={value}
              onChange={onChange}
              placeholder={translate("purchasing.form.shipTo")}
              onPick={(address) => onChange(savedAddressText(address))}
              guide={`${GUIDE}.ship-to`}
              field={{ ...control, disabled: isFrozen }}
            />
            {!isFrozen &&
              registered &&
              link(translate("purchasing.form.shipToRegistered"), "ship-to-registered", () =>
                onChange(registered),
              )}
            {!isFrozen &&
              canAdd &&
              link(translate("purchasing.form.shipToAdd"), "ship-to-add", () => setAdding(true))}
          </div>
        )}
      </Field>
      {isAdding && (
        <SavedAddressModal
          initial={null}
          failureText="purchasing.form.shipToAddError"
          onSaved={(address) => change({ shipTo: savedAddressText(address) })}
          onClose={() => setAdding(false)}
        />
      )}
    </>
  );
}

/** What is written on the order, and what the shop notes for itself. */
export function OrderNotes({ form }: { form: OrderForm }) {
  // Both notes are fetched before anything is drawn, since the check below needs to know of each
  // whether it is shown.
  const notes = [form.field("notesToSupplier"), form.field("internalNotes")];
  // With neither note shown the whole section goes, including its border. With only one shown,
  // both are still passed to `Field` along with their `isShown`.
  if (!notes.some(({ isShown }) => isShown)) return null;
  return (
    <section
      aria-label={translate("purchasing.form.notes")}
      className="mt-auto flex gap-4 border-t border-line px-4 py-3"
      inert={form.isBusy}
    >
      {notes.map((note) => (
        <Field key={note.name} {...note} className="flex-1">
          {(control) => <TextArea {...control} minHeight={62} disabled={form.isFrozen} />}
        </Field>
      ))}
    </section>
  );
}

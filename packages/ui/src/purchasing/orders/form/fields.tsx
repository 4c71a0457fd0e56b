import { type ReactNode, type RefObject, useState } from "react";
import { savedAddressText } from "#shared/commerce/saved-addresses.ts";
import { useSettings } from "#ui/data/settings.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SavedAddressAutocomplete } from "#ui/kit/fields/saved-address-autocomplete.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { SupplierCard } from "#ui/purchasing/supplier-card.tsx";
import { companyAddressText } from "#ui/purchasing/texts.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { SavedAddressModal } from "#ui/settings/saved-addresses/saved-address-modal.tsx";
import type { OrderForm } from "./use-order-form.ts";

const GUIDE = "purchasing.purchase-order-form";

interface OrderHeaderFieldsProps {
  form: OrderForm;
  number: string;
  createdByName: string | null;
  /** Where to go on once the supplier is known. */
  searchRef: RefObject<HTMLInputElement | null>;
}

/** Whom the order goes to, when, and where the goods should go. */
export function OrderHeaderFields({ form, number, createdByName, searchRef }: OrderHeaderFieldsProps) {
  const { draft, change, isFrozen } = form;
  return (
    <div className="grid grid-cols-1 gap-3 px-4 py-3" inert={form.isBusy}>
      <div className="flex gap-4">
        <section className="flex min-w-0 flex-3 flex-col gap-1">
          <h2 className="text-label font-medium text-ink-2">
            {translate("purchasing.form.supplier")} <span className="text-danger-ink">*</span>
          </h2>
          <SupplierCard
            supplier={draft.supplier}
            disabled={isFrozen}
            onSelect={(supplier, isLate) => {
              change({ supplier });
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
        <FormField
          label={translate("purchasing.form.poDate")}
          required
          error={form.faultText("poDate")}
          className="w-40 flex-none"
        >
          {(field) => (
            <DateInput
              {...field}
              disabled={isFrozen}
              value={draft.poDate}
              onChange={(poDate) => change({ poDate })}
              guide={`${GUIDE}.po-date`}
            />
          )}
        </FormField>
        {form.rules.isShown("shipTo") && <ShipToField form={form} />}
      </div>
    </div>
  );
}

const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex min-w-0 flex-col gap-1">
    <span className="text-label font-medium text-ink-2">{label}</span>
    <span className="truncate py-1.5">{children}</span>
  </div>
);

function ShipToField({ form }: { form: OrderForm }) {
  const { draft, change, isFrozen, rules } = form;
  const registered = companyAddressText(useSettings().company);
  const canAdd = usePermission("settings.global");
  const [isAdding, setAdding] = useState(false);
  const link = (text: string, guide: string, onClick: () => void) => (
    <Button
      type="button"
      variant="subtle"
      className="h-8!"
      onClick={onClick}
      {...guideId(`${GUIDE}.${guide}`)}
    >
      {text}
    </Button>
  );
  return (
    <>
      <FormField
        label={translate("purchasing.form.shipTo")}
        required={rules.isRequired("shipTo")}
        error={form.faultText("shipTo")}
        className="flex-1"
      >
        {(field) => (
          <div className="flex flex-wrap gap-1">
            <SavedAddressAutocomplete
              className="flex-[1_1_14rem]"
              value={draft.shipTo}
              onChange={(shipTo) => change({ shipTo })}
              placeholder={translate("purchasing.form.shipTo")}
              onPick={(address) => change({ shipTo: savedAddressText(address) })}
              guide={`${GUIDE}.ship-to`}
              field={{
                ...field,
                disabled: isFrozen,
                maxLength: 200,
                placeholder: translate("purchasing.form.shipToPlaceholder"),
              }}
            />
            {!isFrozen &&
              registered &&
              link(translate("purchasing.form.shipToRegistered"), "ship-to-registered", () =>
                change({ shipTo: registered }),
              )}
            {!isFrozen &&
              canAdd &&
              link(translate("purchasing.form.shipToAdd"), "ship-to-add", () => setAdding(true))}
          </div>
        )}
      </FormField>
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
  const { draft, change, rules, isFrozen } = form;
  if (!rules.anyShown("notes", "internalNotes")) return null;
  const note = (
    field: "notes" | "internalNotes",
    member: "notesToSupplier" | "internalNotes",
    guide: string,
  ) =>
    rules.isShown(field) && (
      <FormField
        label={translate(`purchasing.form.${member}`)}
        required={rules.isRequired(field)}
        error={form.faultText(field)}
        hint={translate(`purchasing.form.${member}Hint`)}
        className="flex-1"
      >
        {(attributes) => (
          <TextArea
            {...attributes}
            minHeight={62}
            maxLength={2000}
            disabled={isFrozen}
            placeholder={translate(`purchasing.form.${member}Placeholder`)}
            value={draft[member]}
            onChange={({ target }) => change({ [member]: target.value })}
            {...guideId(guide)}
          />
        )}
      </FormField>
    );
  return (
    <section
      aria-label={translate("purchasing.form.notes")}
      className="mt-auto flex gap-4 border-t border-line px-4 py-3"
      inert={form.isBusy}
    >
      {note("notes", "notesToSupplier", `${GUIDE}.notes-supplier`)}
      {note("internalNotes", "internalNotes", `${GUIDE}.notes-internal`)}
    </section>
  );
}

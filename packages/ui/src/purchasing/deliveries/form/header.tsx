/*
 * Draws the top of the delivery form: the supplier or the order it stands under, then paper
 * numbers, dates, tax type and address. No state is kept here; both parts read the DeliveryForm
 * handed in and write back through form.change, form.adoptOrder and what form.field supplies.
 * Choosing a supplier or an order can also move the focus to the field behind searchRef. While
 * form.isBusy holds, the whole block is inert and takes neither clicks nor focus.
 */
import type { RefObject } from "react";
import { useToday } from "#ui/data/day.ts";
import { TAKES_PAPER_CODES } from "#ui/goods/use-add-by-code.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { DateField, Field } from "#ui/kit/record/fields.tsx";
import { isEditableTarget } from "#ui/kit/shortcuts/use-shortcut.ts";
import { SupplierCard } from "#ui/purchasing/supplier-card.tsx";
import { PurchaseTaxTypeSelect } from "#ui/purchasing/tax-type.tsx";
import { PoPicker } from "./po-picker.tsx";
import type { DeliveryForm } from "./use-delivery-form.ts";

const GUIDE = "purchasing.receive";

interface ReceiveHeaderProps {
  form: DeliveryForm;
  /** Where to go on once it is known who delivered. */
  searchRef: RefObject<HTMLInputElement | null>;
}

/** Who delivered, and what the papers say. */
export function ReceiveHeader({ form, searchRef }: ReceiveHeaderProps) {
  return (
    <div className="grid gap-3 px-4 py-3" inert={form.isBusy}>
      <section className="flex flex-col gap-1">
        <h2 className="text-label font-medium text-ink-2">
          {translate("purchasing.receive.supplierCard")} <span className="text-danger-ink">*</span>
        </h2>
        <Deliverer form={form} searchRef={searchRef} />
      </section>
      <section aria-label={translate("purchasing.receive.detailsCard")} className="grid gap-3">
        <PurchaseDetails form={form} />
      </section>
    </div>
  );
}

function Deliverer({ form, searchRef }: ReceiveHeaderProps) {
  const { order, supplier, lines } = form.values;
  // An adopted order settles who delivered: the name is read from the order, not from
  // values.supplier, and cannot be edited. The way back is adoptOrder(null), offered only while
  // form.mayLeaveOrder holds.
  if (order) {
    return (
      <div className="flex h-8 items-center gap-3">
        <p className="truncate text-read font-medium">
          {order.supplierName} <span className="font-normal text-ink-3">· {order.poNumber}</span>
        </p>
        {form.mayLeaveOrder && (
          <Button variant="subtle" onClick={() => form.adoptOrder(null)} guide={`${GUIDE}.clear-order`}>
            {translate("purchasing.receive.clearOrder")}
          </Button>
        )}
      </div>
    );
  }
  // The order picker goes away with the first line, so an order can be adopted here only into an
  // empty list.
  return (
    <div className="flex items-start gap-2">
      <div className="max-w-120 min-w-0 flex-1">
        <SupplierCard
          supplier={supplier}
          onSelect={(chosen, isLate) => {
            // A cleared supplier arrives as null and is stored too, but then the focus stays. It
            // also stays after a late choice, since the user may be working elsewhere by then.
            form.change({ supplier: chosen });
            if (chosen && !isLate) searchRef.current?.focus();
          }}
        />
      </div>
      {lines.length === 0 && (
        <PoPicker
          supplierId={supplier?.id}
          onPick={(adopted) => {
            // The order was read first: a field in which somebody types keeps the cursor.
            const isTyping = isEditableTarget(document.activeElement);
            form.adoptOrder(adopted);
            if (!isTyping) searchRef.current?.focus();
          }}
        />
      )}
    </div>
  );
}

function PurchaseDetails({ form }: { form: DeliveryForm }) {
  const { field, taxType } = form;
  const today = useToday();
  // Called as a plain function, not used as a component: a component defined during render would
  // be a new type each time, and React would remount the input and lose the cursor.
  const paperNumber = (name: "supplierInvoiceNumber" | "lrNumber") => (
    <Field {...field(name)} className="w-44">
      {(control) => <TextInput {...control} {...TAKES_PAPER_CODES} />}
    </Field>
  );
  return (
    <>
      <div className="flex flex-wrap items-start gap-3">
        <DateField {...field("receivedAt")} required books="taxed" usual={today} className="w-38" />
        {paperNumber("supplierInvoiceNumber")}
        <DateField {...field("supplierInvoiceDate")} books usual="" className="w-38" />
        {paperNumber("lrNumber")}
        {taxType.isShown && (
          <PurchaseTaxTypeSelect
            value={taxType.effective}
            forcedBy={taxType.forcedBy}
            onChange={(chosen) => form.change({ taxType: chosen })}
            className="min-w-64 flex-1"
            guide={`${GUIDE}.tax-type`}
          />
        )}
      </div>
      <Field {...field("shippingAddress")}>{(control) => <TextArea {...control} minHeight={52} />}</Field>
    </>
  );
}

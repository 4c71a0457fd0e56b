import type { ReactNode, RefObject } from "react";
import { TAKES_SCANS } from "#ui/goods/use-scanner.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { type FieldAttributes, FormField } from "#ui/kit/fields/form-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { isEditableTarget } from "#ui/kit/shortcuts/use-shortcut.ts";
import { SupplierCard } from "../supplier-card.tsx";
import { PurchaseTaxTypeSelect } from "../tax-type.tsx";
import { PoPicker } from "./po-picker.tsx";
import type { ReceiptForm } from "./use-receipt-form.ts";
import type { ReceiptHeaderField } from "./use-receipt-header.ts";

const GUIDE = "purchasing.receive";

interface ReceiveHeaderProps {
  form: ReceiptForm;
  /** Where to go on once it is known who delivered. */
  searchRef: RefObject<HTMLInputElement | null>;
}

/** Who delivered, and what the papers say. */
export function ReceiveHeader({ form, searchRef }: ReceiveHeaderProps) {
  return (
    <div className="grid gap-3 px-4 py-3" inert={form.posting.isPosting}>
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
  const { order, supplier, goods } = form;
  if (order) {
    return (
      <div className="flex h-8 items-center gap-3">
        <p className="truncate text-read font-medium">
          {order.supplierName} <span className="font-normal text-ink-3">· {order.poNumber}</span>
        </p>
        {form.mayLeaveOrder && (
          <Button
            type="button"
            variant="subtle"
            onClick={() => form.adoptOrder(null)}
            {...guideId(`${GUIDE}.clear-order`)}
          >
            {translate("purchasing.receive.clearOrder")}
          </Button>
        )}
      </div>
    );
  }
  return (
    <div className="flex items-start gap-2">
      <div className="max-w-120 min-w-0 flex-1">
        <SupplierCard
          supplier={supplier}
          onSelect={(chosen, isLate) => {
            form.setSupplier(chosen);
            if (chosen && !isLate) searchRef.current?.focus();
          }}
        />
      </div>
      {goods.lines.length === 0 && (
        <PoPicker
          supplierId={supplier?.id}
          onPick={(adopted) => {
            // It was read first: somebody may be typing elsewhere by now.
            const isTyping = isEditableTarget(document.activeElement);
            form.adoptOrder(adopted);
            if (!isTyping) searchRef.current?.focus();
          }}
        />
      )}
    </div>
  );
}

function PurchaseDetails({ form }: { form: ReceiptForm }) {
  const { header, faultText } = form;
  const { texts, change, rules, taxType } = header;
  const field = (
    name: ReceiptHeaderField,
    className: string,
    control: (attributes: FieldAttributes) => ReactNode,
  ) =>
    rules.isShown(name) && (
      <FormField
        label={translate(`purchasing.receive.${name}`)}
        required={rules.isRequired(name)}
        error={faultText(name)}
        className={className}
      >
        {control}
      </FormField>
    );
  const text = (name: "supplierInvoiceNumber" | "lrNumber", guide: string) =>
    field(name, "w-44", (attributes) => (
      <TextInput
        {...attributes}
        autoComplete="off"
        maxLength={64}
        placeholder={translate(`purchasing.receive.${name}Placeholder`)}
        value={texts[name]}
        onChange={({ target }) => change(name, target.value)}
        {...TAKES_SCANS}
        {...guideId(`${GUIDE}.${guide}`)}
      />
    ));
  return (
    <>
      <div className="flex flex-wrap items-start gap-3">
        <FormField
          label={translate("purchasing.receive.receivedAt")}
          required
          error={faultText("receivedAt")}
          className="w-38"
        >
          {(attributes) => (
            <DateInput
              {...attributes}
              value={header.receivedAt}
              onChange={header.setReceivedAt}
              guide={`${GUIDE}.received-at`}
            />
          )}
        </FormField>
        {text("supplierInvoiceNumber", "supplier-invoice-number")}
        {field("supplierInvoiceDate", "w-38", (attributes) => (
          <DateInput
            {...attributes}
            value={texts.supplierInvoiceDate}
            onChange={(date) => change("supplierInvoiceDate", date)}
            guide={`${GUIDE}.supplier-invoice-date`}
          />
        ))}
        {text("lrNumber", "lr-number")}
        {taxType.isShown && (
          <PurchaseTaxTypeSelect
            value={taxType.effective}
            forcedBy={taxType.forcedBy}
            onChange={header.setTaxType}
            className="min-w-64 flex-1"
            guide={`${GUIDE}.tax-type`}
          />
        )}
      </div>
      {field("shippingAddress", "", (attributes) => (
        <TextArea
          {...attributes}
          minHeight={52}
          maxLength={500}
          placeholder={translate("purchasing.receive.shippingAddressPlaceholder")}
          value={texts.shippingAddress}
          onChange={({ target }) => change("shippingAddress", target.value)}
          {...guideId(`${GUIDE}.shipping-address`)}
        />
      ))}
    </>
  );
}

import { memo, type ReactNode, useState } from "react";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { estimateValidTill } from "#ui/data/billing-rules.ts";
import { useToday } from "#ui/data/day.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { useAfterPress } from "#ui/kit/fields/after-press.ts";
import { FieldErrorText } from "#ui/kit/fields/error-text.tsx";
import { FaultContext } from "#ui/kit/fields/unfinished.ts";
import { useSalespersonFieldMode } from "#ui/session/modules.ts";
import { BillExtraFieldInput } from "../details/extra-field-input.tsx";
import { useBillCustomFields } from "../details/use-bill-details.ts";
import { DocumentNumberField } from "../header/document-number-field.tsx";
import { BillSalespersonSelect } from "../header/salesperson-select.tsx";
import { billExtraFieldSpecs, isAddressBlock, useBillFieldRules } from "../sale/field-specs.ts";
import type { BillHead } from "../sale/use-open-bill.ts";

/** What the document is, in one row of labelled fields. */
export const InvoiceDocumentFields = memo(function InvoiceDocumentFields({ bill }: { bill: BillHead }) {
  const { docType, patch } = bill;
  const policy = useBillingPolicy();
  const today = useToday();
  const validUntil = estimateValidTill(bill, policy);
  const rules = useBillFieldRules();
  const specs = billExtraFieldSpecs(rules, useBillCustomFields());
  const salespersonMode = useSalespersonFieldMode();
  const isEstimate = docType === "estimate";
  const dateLabel = translate(isEstimate ? "billing.invoice.estimateDate" : "billing.invoice.invoiceDate");
  const poReference = translate("billing.invoice.poRef");

  return (
    <div className="invoice-fields">
      <InvoiceFieldSlot label={translate(isEstimate ? "billing.pos.estimateNo" : "billing.pos.invoiceNo")}>
        <DocumentNumberField
          bill={bill}
          seriesGuide="billing.invoice.series-select"
          className="font-medium"
        />
      </InvoiceFieldSlot>
      <InvoiceFieldSlot label={dateLabel}>
        <DateInput
          books={bill.saved ? true : "taxed"}
          usual={bill.saved ? undefined : today}
          value={bill.documentDate ?? today}
          onChange={(date) => patch({ documentDate: date })}
          ariaLabel={dateLabel}
          className="w-full"
          guide="billing.invoice.invoice-date"
        />
      </InvoiceFieldSlot>
      {isEstimate && (
        <InvoiceFieldSlot label={translate("billing.invoice.validTill")}>
          {policy.allowEditEstimateValidity ? (
            <DateInput
              value={validUntil}
              onChange={(dueDate) => patch({ dueDate })}
              ariaLabel={translate("billing.invoice.validTill")}
              className="w-full"
              guide="billing.invoice.due-date"
            />
          ) : (
            formatDayMonthYear(validUntil)
          )}
        </InvoiceFieldSlot>
      )}
      {rules.isShown("poReference") && (
        <InvoiceFieldSlot label={poReference} required={rules.isRequired("poReference")}>
          <input
            data-bill-field="poReference"
            value={bill.poReference}
            maxLength={60}
            onChange={(event) => patch({ poReference: event.target.value })}
            placeholder={translate("billing.invoice.poRefPlaceholder")}
            aria-label={poReference}
            aria-required={rules.isRequired("poReference") || undefined}
            autoComplete="off"
            className="field-box input-md input-field"
            {...guideId("billing.invoice.po-ref")}
          />
        </InvoiceFieldSlot>
      )}
      {salespersonMode !== "hidden" && (
        <InvoiceFieldSlot
          label={translate("billing.pos.salesperson")}
          required={salespersonMode === "required"}
        >
          <BillSalespersonSelect
            value={bill.salespersonId}
            onChange={(salespersonId) => patch({ salespersonId })}
            guide="billing.invoice.salesperson-select"
          />
        </InvoiceFieldSlot>
      )}
      {specs
        .filter((spec) => !isAddressBlock(spec))
        .map((spec) => (
          <InvoiceFieldSlot key={spec.key} label={spec.label} required={spec.required}>
            <BillExtraFieldInput
              spec={spec}
              extras={bill.extras}
              onExtras={bill.setExtras}
              variant="box"
              guidePrefix="billing.invoice"
            />
          </InvoiceFieldSlot>
        ))}
    </div>
  );
});

interface InvoiceFieldSlotProps {
  label: string;
  required?: boolean;
  children: ReactNode;
}

export function InvoiceFieldSlot({ label, required = false, children }: InvoiceFieldSlotProps) {
  const [fault, tellFault] = useState<string>();
  const error = useAfterPress(fault);
  return (
    <div className="grid min-w-0 content-start gap-1">
      <span title={label} className="truncate text-label font-medium text-ink-2">
        {label}
        {required && <span className="text-danger-ink"> *</span>}
      </span>
      <div className="flex h-8 min-w-0 items-center">
        <FaultContext value={tellFault}>{children}</FaultContext>
      </div>
      {error && <FieldErrorText>{error}</FieldErrorText>}
    </div>
  );
}

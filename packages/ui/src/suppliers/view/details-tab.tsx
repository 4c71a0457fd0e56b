/*
 * Lays out the details of one supplier: four headline figures, the contact and business blocks,
 * and a counterparty card. The supplier is at hand from the start, but the summary may arrive
 * later, so the figures drawn from it must cope with its absence while the rest is shown at once.
 */
import type { SupplierSummaryResponse } from "#shared/commerce/supplier-summary.ts";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { formatDateIN } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailValue } from "#ui/kit/record/detail-line.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { CounterpartyCard } from "#ui/parties/counterparty-card.tsx";
import { daysText, SUPPLIER_PAYMENT_MODE_LABELS } from "../labels.ts";

/**
 * The supplier fills the blocks and the "partner since" figure; purchases, order count and average
 * order depend on the summary.
 */
interface SupplierDetailsProps {
  supplier: SupplierResponse;
  /** None while it is read. */
  summary: SupplierSummaryResponse | undefined;
}

/**
 * Drops null and empty parts before joining, so no stray commas appear: "Plot 4", null and "Ring
 * Road" give "Plot 4, Ring Road". With no parts left the result is an empty string, not null.
 */
const joined = (...parts: readonly (string | null)[]) => parts.filter(Boolean).join(", ");

export function SupplierDetails({ supplier, summary }: SupplierDetailsProps) {
  // Both may be null. Credit days are compared with null further down because 0 is a real value
  // that must still be shown as days, while the mode is a code and can be tested with "&&".
  const { creditDays, defaultPaymentMode: mode } = supplier;
  // Until the summary is there, the order count shows a dash and the two money figures pass
  // undefined to the formatter. The test is on the summary and not on the count, so a supplier
  // with no orders reads "0". The card at the end is keyed by the supplier's id: stepping to
  // another supplier mounts a new card, and no state of the former one is carried over.
  return (
    <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-4">
      <RecordFigures>
        <RecordFigure
          label={translate("suppliers.viewModal.totalPurchases")}
          value={formatRupeesRounded(summary?.lifetimePurchases)}
          sub={translate("suppliers.viewModal.lifetime")}
        />
        <RecordFigure
          label={translate("suppliers.viewModal.orders")}
          value={summary ? String(summary.orderCount) : "-"}
          sub={translate("suppliers.viewModal.purchaseOrders")}
        />
        <RecordFigure
          label={translate("suppliers.viewModal.avgOrder")}
          value={formatRupeesRounded(summary?.avgOrderValue)}
          sub={translate("suppliers.viewModal.perOrder")}
        />
        <RecordFigure
          label={translate("suppliers.viewModal.partnerSince")}
          value={formatDateIN(new Date(supplier.createdAt), { month: "short", year: "numeric" })}
          sub={translate("suppliers.viewModal.onRecord")}
        />
      </RecordFigures>
      <div className="grid gap-x-8 sm:grid-cols-2">
        <DetailBlock label={translate("suppliers.viewModal.contact")}>
          <DetailValue label={translate("suppliers.form.phone")} value={supplier.phone} mono />
          <DetailValue label={translate("suppliers.form.email")} value={supplier.email} />
          <DetailValue
            label={translate("suppliers.viewModal.address")}
            value={joined(supplier.addressLine1, supplier.addressLine2, supplier.area)}
          />
          <DetailValue
            label={translate("suppliers.form.city")}
            value={joined(supplier.city, supplier.state)}
          />
        </DetailBlock>
        <DetailBlock label={translate("suppliers.viewModal.business")}>
          <DetailValue label={translate("suppliers.viewModal.company")} value={supplier.companyName} />
          <DetailValue label={translate("suppliers.form.gstin")} value={supplier.gstin} mono />
          <DetailValue label={translate("suppliers.viewModal.pan")} value={null} />
          <DetailValue
            label={translate("suppliers.form.creditDays")}
            value={creditDays === null ? null : daysText(creditDays)}
          />
          <DetailValue
            label={translate("suppliers.form.sectionPayment")}
            value={mode && translate(SUPPLIER_PAYMENT_MODE_LABELS[mode])}
          />
        </DetailBlock>
      </div>
      <CounterpartyCard key={supplier.id} side="supplier" id={supplier.id} />
    </div>
  );
}

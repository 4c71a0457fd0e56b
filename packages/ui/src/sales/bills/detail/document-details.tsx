import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { DISPATCH_FIELD_LABELS } from "#ui/data/bill-texts.ts";
import { billDocumentDetails } from "#ui/documents/bill-details.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailLine } from "#ui/kit/record/detail-line.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";

/** Addresses, dispatch and the shop's own fields, as far as the bill has them. */
export function BillDocumentDetails({ bill }: { bill: BillDetailResponse }) {
  const { billTo, shipTo, blocks, dispatch, custom } = billDocumentDetails(bill, formatDayMonthYear);
  const texts = [
    { label: translate("billing.invoice.billing"), text: billTo },
    { label: translate("billing.invoice.shipping"), text: shipTo },
    ...blocks,
  ].filter(({ text }) => text);
  const rows = [
    ...dispatch.map(({ key, value }) => ({ label: translate(DISPATCH_FIELD_LABELS[key]), value })),
    ...custom,
  ];
  if (texts.length + rows.length === 0) return null;
  return (
    <div className="mb-4.5" {...guideId("billing.bills.document-details")}>
      {texts.map(({ label, text }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the shop may call a field of its own the same.
        <DetailBlock key={index} label={label}>
          <p className="whitespace-pre-line">{text}</p>
        </DetailBlock>
      ))}
      {rows.map(({ label, value }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the shop may call a field of its own the same.
        <DetailLine key={index} label={label}>
          {value}
        </DetailLine>
      ))}
    </div>
  );
}

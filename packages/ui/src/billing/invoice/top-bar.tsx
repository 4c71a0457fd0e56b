/*
 * Draws the bar at the top of the invoice editor: the way back to the bills, the document number,
 * a badge for its state and the switch between document types. Whether the bill changes an
 * existing number decides what shows: the editing badge, or else the draft badge and the type
 * switch. A pick in that switch goes straight to the bill's own setter.
 */
import { memo } from "react";
import { useNavigate } from "react-router";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { BillingCornerControls } from "../frame/billing-corner-controls.tsx";
import { BEGINS_SALE } from "../hand-over/next-customer.ts";
import { EditingBadge } from "../header/bill-header-fields.tsx";
import { DocumentNumberField } from "../header/document-number-field.tsx";
import { changedNumber } from "../sale/open-bill.ts";
import { DOC_TYPE_LABELS, useDocTypes } from "../sale/use-doc-types.ts";
import type { BillHead } from "../sale/use-open-bill.ts";
import { WaitingSales } from "../strip/waiting-sales.tsx";

interface InvoiceTopBarProps {
  /**
   * With `memo`, a parent's render passes the bar by while this is the same object, so a change of
   * the head has to arrive as a new one.
   */
  bill: BillHead;
}

/** Which document is on the page. */
export const InvoiceTopBar = memo(function InvoiceTopBar({ bill }: InvoiceTopBarProps) {
  const navigate = useNavigate();
  const { docType, saved } = bill;
  const isChange = changedNumber(bill) !== null;
  // The types on offer depend on the current one. With a single type left there is nothing to
  // choose, and the switch is not drawn.
  const docTypes = useDocTypes(docType);
  // A missing or empty number gives the plain draft text. The text is worked out for every
  // document, but shown only on an invoice that is not a change of an existing one.
  const draftText = saved?.number
    ? translate("billing.draft.badge", { number: saved.number })
    : translate("billing.invoice.draft");
  return (
    <div className="flex h-(--bar) flex-none items-center gap-2 border-b border-line bg-chrome pl-2">
      <IconButton
        icon="back"
        label={translate("billing.tabs.back")}
        guide="billing.invoice.back"
        onClick={() => void navigate(BILLING_ROUTES.bills)}
      />
      <ToolbarDivider />
      <DocumentNumberField bill={bill} className="font-medium" />
      {isChange && <EditingBadge />}
      {!isChange && docType === "invoice" && (
        <span {...guideId("billing.invoice.draft-badge")}>
          <ToneBadge>{draftText}</ToneBadge>
        </span>
      )}
      {!isChange && docTypes.length > 1 && (
        <SegmentedControl
          {...BEGINS_SALE}
          size="sm"
          value={docType}
          onChange={bill.setDocType}
          options={docTypes.map((value) => ({
            value,
            label: translate(DOC_TYPE_LABELS[value]),
            guide: `billing.invoice.doc-type-${value}`,
          }))}
          ariaLabel={translate("billing.pos.billType")}
          className="mx-auto self-center"
        />
      )}
      <WaitingSales screen="invoice" />
      <BillingCornerControls mode="invoice" billId={bill.id} />
    </div>
  );
});

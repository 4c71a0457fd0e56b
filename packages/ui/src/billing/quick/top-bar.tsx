import { memo } from "react";
import { useNavigate } from "react-router";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { BillingCornerControls } from "../frame/billing-corner-controls.tsx";
import { BEGINS_SALE } from "../hand-over/next-customer.ts";
import { EditingBadge } from "../header/bill-header-fields.tsx";
import { DocumentNumberField } from "../header/document-number-field.tsx";
import { SaleDay } from "../header/sale-day.tsx";
import { changedNumber } from "../sale/open-bill.ts";
import { DOC_TYPE_LABELS, useDocTypes } from "../sale/use-doc-types.ts";
import type { BillHead } from "../sale/use-open-bill.ts";
import { WaitingSales } from "../strip/waiting-sales.tsx";

/** Which document the quick bill is, and for whom. */
export const QuickPosTopBar = memo(function QuickPosTopBar({ bill }: { bill: BillHead }) {
  const navigate = useNavigate();
  const { saved, docType, party } = bill;
  const isChange = changedNumber(bill) !== null;
  return (
    <div className="flex h-(--bar) flex-none items-center gap-2 border-b border-line bg-chrome pl-2">
      <IconButton
        icon="back"
        label={translate("billing.tabs.back")}
        guide="billing.quick-pos.back"
        onClick={() => void navigate(-1)}
      />
      <ToolbarDivider />
      <DocumentNumberField
        bill={bill}
        seriesGuide="billing.quick-pos.series-select"
        className="font-medium"
      />
      {isChange && <EditingBadge />}
      {saved?.kind === "draft" && saved.number && (
        <span {...guideId("billing.quick-pos.draft-badge")}>
          <ToneBadge tone="neutral">{translate("billing.draft.badge", { number: saved.number })}</ToneBadge>
        </span>
      )}
      <span className="flex min-w-0 gap-2 text-ink-2">
        <span>·</span>
        <SaleDay bill={bill} format={formatDayMonthYear} />
        <span>·</span>
        <span className="truncate">{party.name || translate("billing.pos.walkin")}</span>
      </span>
      <SelectDropdown
        {...BEGINS_SALE}
        ariaLabel={translate("billing.pos.billType")}
        value={docType}
        disabled={isChange}
        options={useDocTypes(docType).map((type) => ({
          value: type,
          label: translate(DOC_TYPE_LABELS[type]),
        }))}
        onChange={(type) => bill.setDocType(type === "estimate" ? "estimate" : "invoice")}
        menuWidth={148}
        className="mx-auto h-(--h-md) w-28 flex-none"
        guide="billing.quick-pos.bill-type-btn"
      />
      <WaitingSales screen="quick" />
      <BillingCornerControls mode="quick" billId={bill.id} />
    </div>
  );
});

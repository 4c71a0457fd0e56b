import { useCallback, useEffect, useRef, useState } from "react";
import { useNavigate } from "react-router";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { BILLING_SETTINGS_DEFAULTS } from "#shared/settings/billing.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ItemFormDialog } from "#ui/items/form/item-form-dialog.tsx";
import { keepDecimalChars } from "#ui/lib/decimal-text.ts";
import { useBillPrinter } from "#ui/printing/bill-printer.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { BillShareDialog } from "#ui/sharing/bill-share-dialog.tsx";
import { BatchPickerModal } from "../cart/batch-picker.tsx";
import { billPartyOfCustomer } from "../cart/party.ts";
import { estimateValidTillDefault } from "../cart/policy.ts";
import { refreshLinesFromItem } from "../cart/refresh-lines.ts";
import { useStockGuard } from "../cart/use-stock-guard.ts";
import { ColumnSettingsButton } from "../controls/cart-toolbar.tsx";
import { BillAmountsProvider } from "../controls/details/bill-amounts.ts";
import { useBillFieldRules } from "../controls/details/field-specs.ts";
import { RedeemPointsPanel } from "../controls/redeem-points-panel.tsx";
import { RemountOnHandoff } from "../controls/remount-on-handoff.tsx";
import { useAddByCode, useAddItems } from "../controls/use-add-items.ts";
import { useBillPayment } from "../controls/use-bill-payment.tsx";
import { useBillingItemClick } from "../controls/use-billing-item-click.tsx";
import { usePinBranchView } from "../controls/use-pin-branch-view.ts";
import { useBillingSidebarPref } from "../handoff/preferences.ts";
import { ItemEntryBox } from "../open-bill/item-entry-box.tsx";
import { handoffOfBill } from "../open-bill/open-bill.ts";
import { useBillWork } from "../open-bill/use-bill-work.ts";
import { useOpenBill } from "../open-bill/use-open-bill.ts";
import { emptyQuantityBox, nextQuantity } from "../pos/quantity-box.ts";
import { BILLING_ROUTES } from "../routes.ts";
import { InvoiceBankCard } from "./bank-card.tsx";
import { InvoiceBillTo } from "./bill-to.tsx";
import { InvoiceCommitBar } from "./commit-bar.tsx";
import { InvoiceDocumentFields } from "./document-fields.tsx";
import { InvoiceFooter, InvoiceShareToggle } from "./footer.tsx";
import { InvoiceLineTable } from "./line-table.tsx";
import { InvoiceTopBar } from "./top-bar.tsx";
import { InvoiceTotals } from "./totals.tsx";
import { useInvoiceSave } from "./use-invoice-save.ts";
import "./invoice.css";

/** Writes one invoice or estimate, laid out as it will be printed. */
export const InvoiceEditorScreen = () => (
  <RemountOnHandoff>
    <InvoiceEditor />
  </RemountOnHandoff>
);

function InvoiceEditor() {
  return null;
}

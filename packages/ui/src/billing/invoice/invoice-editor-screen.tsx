import { useEffect, useRef, useState } from "react";
import { useNavigate } from "react-router";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { BILLING_SETTINGS_DEFAULTS } from "#shared/settings/billing.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { estimateValidTillDefault } from "#ui/data/billing-rules.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { usePinBranchView } from "#ui/data/use-pin-branch-view.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { emptyQuantityBox, nextQuantity } from "#ui/goods/quantity-box.ts";
import { translate } from "#ui/i18n/translate.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { useBillPrinter } from "#ui/printing/bill-printer.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { BillShareDialog } from "#ui/sharing/bill-share-dialog.tsx";
import { useStockGuard } from "../cart/use-stock-guard.ts";
import { returnOnEnter } from "../controls/cart-keys.ts";
import { BillAmountsProvider } from "../controls/details/bill-amounts.ts";
import { useBillFieldRules } from "../controls/details/field-specs.ts";
import { RedeemPointsPanel } from "../controls/redeem-points-panel.tsx";
import { RemountOnHandoff } from "../controls/remount-on-handoff.tsx";
import { useBillPayment } from "../controls/use-bill-payment.tsx";
import { useBillingSidebarPref } from "../handoff/preferences.ts";
import { handoffOfBill } from "../open-bill/open-bill.ts";
import { useBillGoods } from "../open-bill/use-bill-goods.tsx";
import { useBillWork } from "../open-bill/use-bill-work.ts";
import { useOpenBill } from "../open-bill/use-open-bill.ts";
import { InvoiceBankCard, useInvoiceBank } from "./bank-card.tsx";
import { InvoiceBillTo } from "./bill-to.tsx";
import { InvoiceCommitBar } from "./commit-bar.tsx";
import { InvoiceDocumentFields } from "./document-fields.tsx";
import { InvoiceEntryRow } from "./entry-row.tsx";
import { InvoiceFooter } from "./footer.tsx";
import { InvoiceLineTable } from "./line-table.tsx";
import { InvoiceShareSwitches, isShared } from "./share-switches.tsx";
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
  const bill = useOpenBill();
  const { lines, charges, party, edit, docType, patch, startNext } = bill;
  const isEstimate = docType === "estimate";
  usePinBranchView();
  useHideBanners();
  useRouteSidebarDefault(true);
  useBillingSidebarPref(isEstimate ? "estimate" : "invoice");
  usePageHeader(
    translate(isEstimate ? "billing.invoice.estimateTitle" : "billing.invoice.title"),
    undefined,
    true,
  );

  const billing = { ...BILLING_SETTINGS_DEFAULTS, ...useSettingsBundle().data?.billing };
  const shopPolicy = useBillingPolicy();
  const rules = useBillFieldRules();
  const notes = bill.note ?? shopPolicy.defaultNotes;
  const terms = bill.terms ?? shopPolicy.defaultTerms;
  // The editor has no switch for rounding: only a saved bill that goes without it keeps doing so.
  const roundOff = bill.roundOff || !(bill.draft || edit);
  const work = useBillWork(
    { ...bill, roundOff },
    {
      columnsKey: "invoice",
      documentDate: bill.documentDate,
      texts: { poReference: bill.poReference, notes, terms },
    },
  );
  const { totals, policy, cartPolicy, details, edits, columns } = work;
  const dueDate =
    bill.dueDate ||
    (isEstimate ? estimateValidTillDefault(policy) : addDays(businessToday(), billing.defaultDueDays));

  const [quantity, setQuantity] = useState(emptyQuantityBox.text);
  const goods = useBillGoods(bill, nextQuantity({ ...emptyQuantityBox, text: quantity }, []));
  const { isBelowCost } = useStockGuard();

  const bank = useInvoiceBank(bill);
  const [email, setEmail] = useState(false);
  const [shared, setShared] = useState<BillDetailResponse | null>(null);
  const canShare = useEditionCapability("publicSharing");
  const share = {
    whatsapp: {
      shown: canShare && policy.showWhatsappToggle,
      possible: party.phone.trim() !== "",
      wanted: bill.whatsapp,
      onWanted: (whatsapp: boolean) => patch({ whatsapp }),
    },
    email: {
      shown: true,
      possible: details.party.email.trim() !== "",
      wanted: email,
      onWanted: setEmail,
    },
  };

  const leave = useLeaveFor();
  function startAnew() {
    startNext();
    setEmail(false);
    bank.choose(null);
    bill.release();
  }
  function discard() {
    startAnew();
    payment.split.reset(work.checks.paymentMode);
    // What is typed next must not replace the issued bill.
    if (edit) leave(BILLING_ROUTES.bills);
  }

  const save = useInvoiceSave(
    {
      bill: bill.bill,
      details: { party: details.party, extras: details.extras },
      totals,
      notes: rules.isShown("notes") ? notes : undefined,
      terms: rules.isShown("terms") ? terms : undefined,
      bank: { showBankDetails: bank.show, bankAccountId: bank.account?.id ?? null },
      dueDate,
      redeemPoints: work.redeemPoints,
      shares: isShared(share.whatsapp) || isShared(share.email),
    },
    useBillPrinter(),
    {
      onSaved(list) {
        startAnew();
        leave(list);
      },
      onShare(issued) {
        bill.release();
        setShared(issued);
      },
    },
  );

  const hasWork = lines.length > 0 || charges.length > 0;
  const payment = useBillPayment({
    ...work.checks,
    total: totals.total,
    busy: save.busy,
    lookups: goods.lookups,
    onSave: save.save,
    onSaveDraft: policy.allowSaveDraft && !edit ? save.saveDraft : undefined,
    onDiscard: discard,
    docType,
    defaultFullyPaid: policy.defaultFullyPaid,
    paymentEntry: policy.paymentEntry,
    edit: save.editPayments,
    hasWork,
  });

  return (
    <BillAmountsProvider value={work.amounts}>
      <div className="flex min-h-0 flex-1 flex-col">
        <InvoiceTopBar
          bill={bill}
          handoff={() => handoffOfBill({ ...bill.bill, note: notes }, work.discountType)}
        />
        <div className="min-h-0 flex-1 overflow-y-auto">
          <div className="invoice-page">
            {/* biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the fields inside. */}
            <div onKeyDown={returnOnEnter}>
              <header className="grid gap-3 px-3 py-2">
                <InvoiceDocumentFields
                  bill={bill}
                  details={details}
                  documentDate={bill.documentDate ?? businessToday()}
                  validUntil={dueDate}
                  canEditValidity={policy.allowEditEstimateValidity}
                />
                <InvoiceBillTo bill={bill} onCustomer={work.attachCustomer} details={details} />
              </header>
              <section aria-label={translate("billing.invoice.lineItems")}>
                <InvoiceEntryRow goods={goods} work={work} quantity={quantity} onQuantity={setQuantity} />
                <InvoiceLineTable
                  {...edits}
                  lines={lines}
                  charges={charges}
                  columns={columns.shown}
                  policy={cartPolicy}
                  totals={totals}
                  isBelowCost={isBelowCost}
                  onSaveToInventory={goods.createItem}
                  onOpenItem={goods.openItem}
                  onDiscUnit={work.onDiscUnit}
                />
              </section>
            </div>
            <InvoiceFooter
              notes={notes}
              onNotes={(note) => patch({ note })}
              terms={terms}
              onTerms={(typed) => patch({ terms: typed })}
              payment={payment.isOnScreen && !isEstimate ? payment : null}
              creditAllowed={work.checks.creditAllowed}
              bank={<InvoiceBankCard bank={bank} onShow={(showBankDetails) => patch({ showBankDetails })} />}
              totals={
                <InvoiceTotals
                  bill={bill}
                  work={work}
                  redeem={
                    <RedeemPointsPanel
                      counter={work.loyalty}
                      points={bill.redeemPoints}
                      onPoints={bill.setRedeemPoints}
                      guide="billing.invoice"
                    />
                  }
                />
              }
              share={<InvoiceShareSwitches {...share} />}
            />
          </div>
        </div>
        <InvoiceCommitBar
          {...work.checks}
          total={totals.total}
          paidNote={save.editPayments?.note ?? null}
          payment={payment}
          busy={save.busy}
          hasWork={hasWork}
          isEstimate={isEstimate}
          onDiscard={discard}
        />
      </div>
      {payment.dialogs}
      {save.editModal}
      {goods.dialogs}
      {shared && (
        <BillShareDialog
          bill={shared}
          onClose={() => {
            setShared(null);
            startAnew();
            leave(BILLING_ROUTES.bills);
          }}
        />
      )}
    </BillAmountsProvider>
  );
}

/** Leaves for a list, unless someone has left already. Going back does not bring the saved document again. */
function useLeaveFor() {
  const navigate = useNavigate();
  const isHere = useRef(true);
  useEffect(() => {
    isHere.current = true;
    return () => {
      isHere.current = false;
    };
  }, []);
  return (list: string) => {
    if (isHere.current) void navigate(list, { replace: true });
  };
}

import { useCallback, useEffect, useMemo, useRef, useState } from "react";
import { useSearchParams } from "react-router";
import { useStore } from "zustand";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { usePinBranchView } from "#ui/data/use-pin-branch-view.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ItemFormDialog } from "#ui/items/form/item-form-dialog.tsx";
import { useBillPrinter } from "#ui/printing/bill-printer.ts";
import { useMe } from "#ui/session/me.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { BillShareDialog } from "#ui/sharing/bill-share-dialog.tsx";
import { BatchPickerModal } from "../cart/batch-picker.tsx";
import { documentFormulaAmounts } from "../cart/formulas.ts";
import { billPartyOfCustomer, blankBillParty } from "../cart/party.ts";
import { refreshLinesFromItem } from "../cart/refresh-lines.ts";
import { useBillDetailsState } from "../cart/use-bill-details.ts";
import { useCartColumns } from "../cart/use-cart-columns.ts";
import { useLineDiscountUnit } from "../cart/use-line-discount-unit.ts";
import { useStockGuard } from "../cart/use-stock-guard.ts";
import type { PosDocType } from "../constants.ts";
import { BillSummary } from "../controls/bill-summary.tsx";
import { BillTabsBar } from "../controls/bill-tabs-bar.tsx";
import { returnOnEnter } from "../controls/cart-keys.ts";
import { BillAmountsProvider } from "../controls/details/bill-amounts.ts";
import { BillHeaderFields } from "../controls/header/bill-header-fields.tsx";
import { PaymentPanel } from "../controls/payment-panel.tsx";
import { PosCartTable } from "../controls/pos-cart-table.tsx";
import { RedeemPointsPanel } from "../controls/redeem-points-panel.tsx";
import { useBillChecks } from "../controls/use-bill-checks.ts";
import { useBillTabShortcuts } from "../controls/use-bill-tab-shortcuts.tsx";
import { useBillTotals } from "../controls/use-bill-totals.ts";
import { useBillingItemClick } from "../controls/use-billing-item-click.tsx";
import { useCartEdits } from "../controls/use-cart-edits.ts";
import { useLastTotal } from "../controls/use-last-total.ts";
import type { BillHandoff } from "../handoff/handoff.ts";
import { useBillingSidebarPref } from "../handoff/preferences.ts";
import { useBillHandoff, usePosArrival } from "../handoff/use-handoff.ts";
import { useDuplicateIntoCounter, useEstimateIntoCounter } from "../handoff/use-links.ts";
import { useBillSave } from "../save/use-bill-save.ts";
import { type BillTab, changedNumber, noDocumentFields } from "../tabs/bill-tab.ts";
import { useActiveBillTab } from "../tabs/use-active-bill-tab.ts";
import { EntryRow } from "./entry-row.tsx";
import { useBillParty } from "./use-bill-party.ts";
import { useItemEntry } from "./use-item-entry.ts";
import { useNewTabKeys } from "./use-new-tab-keys.ts";
import { usePerBill } from "./use-per-bill.ts";

/** What was typed into another screen's fields for a new bill. One that is saved already keeps what it has. */
function typedElsewhere(bill: Pick<BillTab, "passedOn" | "draft" | "edit" | "estimate">) {
  const { passedOn } = bill;
  if (!passedOn || bill.draft || changedNumber(bill) !== null) return {};
  const { note, document } = passedOn;
  return {
    ...(note && { notes: note }),
    ...(document?.poReference && { poReference: document.poReference }),
  };
}

/** Rings up one bill at a time, in one of several that may be open. */
export function PosScreen() {
  const handed = useBillHandoff();
  const [params] = useSearchParams();
  const [docType, setDocType] = useState<PosDocType>(
    () => handed?.docType ?? (params.get("type") === "estimate" ? "estimate" : "invoice"),
  );
  usePosArrival();
  useDuplicateIntoCounter();
  useEstimateIntoCounter(setDocType);
  usePinBranchView();
  useHideBanners();
  useRouteSidebarDefault(true);
  useBillingSidebarPref(docType === "estimate" ? "estimate" : "pos");
  usePageHeader(translate("billing.pos.title"), undefined, true);

  const shopPolicy = useBillingPolicy();
  const bill = useActiveBillTab(shopPolicy.defaultDiscountType);
  const { id, lines, charges, customer, edit } = bill;
  const policy = useMemo(
    () => (edit ? { ...shopPolicy, taxPolicy: edit.taxPolicy } : shopPolicy),
    [shopPolicy, edit],
  );
  const settings = useSettingsBundle().data;
  const billedByName = useMe().data?.user.name ?? "";

  const details = useBillDetailsState(bill.details, bill.setDetails);
  const [party, setParty] = useBillParty(bill, handed);
  const isEstimate = docType === "estimate";
  const [validUntil, setValidUntil] = usePerBill(
    id,
    (isEstimate && bill.passedOn?.document?.dueDate) || (bill.estimate?.validUntil ?? ""),
  );
  const { party: detailsParty, extras, setParty: setDetailsParty, setExtras, prefillFrom } = details;
  const detailsForm = useMemo(
    () => ({ party: detailsParty, extras, setParty: setDetailsParty, setExtras }),
    [detailsParty, extras, setDetailsParty, setExtras],
  );
  const { setCustomer } = bill;
  const hadCustomer = customer !== null;
  const selectCustomer = useCallback(
    (found: CustomerWithBalanceResponse | null) => {
      setCustomer(found);
      prefillFrom(found);
      if (found) setParty(billPartyOfCustomer(found));
      // His address and GSTIN leave with him: the next buyer's bill must not carry them.
      else if (hadCustomer) setDetailsParty(blankBillParty);
    },
    [setCustomer, prefillFrom, setParty, setDetailsParty, hadCustomer],
  );
  const entry = useItemEntry(bill);
  const lastAddedUid = useStore(entry.mark, ({ uid }) => uid);
  const edits = useCartEdits(bill);
  const [newItem, setNewItem] = useState<{ name: string } | null>(null);
  const [shared, setShared] = useState<BillDetailResponse | null>(null);
  const canShare = useEditionCapability("publicSharing");
  const itemClick = useBillingItemClick((item) =>
    bill.setLines((current) => refreshLinesFromItem(current, item)),
  );

  const { cartPolicy, onDiscUnit } = useLineDiscountUnit(lines, bill.setLines, policy);
  const columns = useCartColumns(`pos:${id}`, policy.taxPolicy === "regular");
  const { isBelowCost } = useStockGuard();
  const { totals, loyalty } = useBillTotals(bill, policy, {
    billingState: details.party.state,
    redeems: docType === "invoice" && !edit,
  });
  const checks = useBillChecks(bill, party, details, totals, policy);

  const { salespersonId, cartDiscount } = bill;
  const { name, phone } = party;
  const customerId = customer?.id;
  const billNow = useMemo(
    () => ({ lines, customerId, name, phone, salespersonId, charges, cartDiscount }),
    [lines, customerId, name, phone, salespersonId, charges, cartDiscount],
  );
  const { lastTotal, remember } = useLastTotal(policy.keepLastTotal, billNow);
  const amounts = useMemo(() => documentFormulaAmounts(totals, lines), [totals, lines]);

  const save = useBillSave(
    {
      ...bill,
      ...typedElsewhere(bill),
      party,
      details: details.payload,
      offlineDocument: details.offlineDocument,
      totals,
      roundOff: bill.roundOff || !policy.enableRoundOff,
      docType,
      validUntil,
      draftId: bill.draft?.id ?? null,
      editRef: edit,
      redeemPoints: loyalty.value === "0" ? 0 : bill.redeemPoints,
    },
    useBillPrinter(),
    {
      onSaved() {
        if (docType === "invoice" && !edit) remember(totals.total);
        bill.clearActive();
      },
      onDraftSaved: () => bill.closeTab(id),
      onShare: setShared,
    },
  );

  useNewTabKeys(bill.newTab, edit === null);
  const closeQuestion = useBillTabShortcuts(bill, edit === null);

  const billToHandOver: BillHandoff = {
    lines,
    cartDiscount,
    discountType: bill.discountType,
    roundOff: bill.roundOff,
    customer,
    party,
    invoiceParty: bill.details?.party ?? null,
    extras: bill.details?.extras ?? null,
    salespersonId,
    invoiceSeries: bill.invoiceSeries,
    ...bill.passedOn,
    ...(isEstimate &&
      validUntil && { document: { ...noDocumentFields, ...bill.passedOn?.document, dueDate: validUntil } }),
    docType,
    whatsapp: bill.whatsapp,
    charges,
    draft: bill.draft,
    edit,
    estimate: bill.estimate,
    tabId: id,
  };
  const latest = useRef(billToHandOver);
  useEffect(() => {
    latest.current = billToHandOver;
  });
  const handoff = useCallback(() => latest.current, []);

  return (
    <>
      <div className="flex min-h-0 flex-1 flex-col">
        <h1 className="sr-only">{translate("billing.pos.title")}</h1>
        <BillTabsBar
          mode="pos"
          tabs={bill.tabs}
          activeId={bill.activeId}
          onActivate={bill.activate}
          onNewBill={bill.newTab}
          onCloseTab={bill.closeTab}
          canAddTab={bill.canAddTab && edit === null}
          showTabs={policy.showPosTabs && edit === null}
          handoff={handoff}
        />
        <div className="flex min-h-0 flex-1">
          {/* biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the fields inside. */}
          <div className="flex min-w-0 flex-1 flex-col" onKeyDown={returnOnEnter}>
            <BillAmountsProvider value={amounts}>
              <BillHeaderFields
                customer={customer}
                onSelectCustomer={selectCustomer}
                party={party}
                onParty={setParty}
                billedByName={billedByName}
                showDues={settings?.billing.showCustomerDues ?? true}
                salespersonId={salespersonId}
                onSalespersonChange={bill.setSalespersonId}
                priceTierId={bill.priceTierId}
                onPriceTierChange={bill.setPriceTierId}
                invoiceSeries={bill.invoiceSeries}
                onInvoiceSeries={bill.setInvoiceSeries}
                docType={docType}
                onDocType={setDocType}
                validUntil={validUntil}
                onValidUntil={setValidUntil}
                details={detailsForm}
                editNumber={changedNumber(bill)}
              />
            </BillAmountsProvider>
            <PosCartTable
              {...edits}
              lines={lines}
              charges={charges}
              columns={columns}
              totals={totals}
              policy={cartPolicy}
              isBelowCost={isBelowCost}
              customerSelected={customer !== null}
              currentUid={lastAddedUid}
              onAddToInventory={() => setNewItem({ name: "" })}
              onOpenItem={itemClick.openItem}
              onDiscUnit={onDiscUnit}
              toolbarLeading={
                <EntryRow
                  billId={id}
                  entry={entry}
                  lines={lines}
                  onCreate={(typed) => setNewItem({ name: typed })}
                />
              }
            />
          </div>
          <div className="bill-rail flex w-(--rail) flex-none flex-col gap-2 overflow-y-auto border-l border-line bg-sunken p-3">
            <BillSummary
              key={id}
              totals={totals}
              discount={cartDiscount}
              discountType={bill.discountType}
              onDiscount={bill.setCartDiscount}
              onDiscountType={bill.setDiscountType}
              roundOff={bill.roundOff}
              onRoundOff={bill.setRoundOff}
              policy={policy}
              lastTotal={lastTotal}
              redeem={
                <RedeemPointsPanel
                  counter={loyalty}
                  points={bill.redeemPoints}
                  onPoints={bill.setRedeemPoints}
                  guide="billing.pos"
                />
              }
            />
            <PaymentPanel
              {...checks}
              key={`payment ${id}`}
              total={totals.total}
              busy={save.busy}
              lookups={entry.lookups}
              customerPhone={phone || (customer?.phone ?? null)}
              whatsapp={bill.whatsapp}
              onWhatsapp={bill.setWhatsapp}
              showWhatsapp={policy.showWhatsappToggle && canShare}
              onSave={save.save}
              onSaveDraft={policy.allowSaveDraft && !edit ? save.saveDraft : undefined}
              onDiscard={bill.clearActive}
              hasWork={lines.length > 0 || charges.length > 0}
              docType={docType}
              defaultFullyPaid={policy.defaultFullyPaid}
              paymentEntry={policy.paymentEntry}
              edit={save.editPayments}
            />
          </div>
        </div>
      </div>
      {closeQuestion}
      {save.editModal}
      {itemClick.dialog}
      {shared && <BillShareDialog bill={shared} onClose={() => setShared(null)} />}
      {newItem && (
        <ItemFormDialog
          initialName={newItem.name}
          onClose={() => setNewItem(null)}
          onSaved={(item) => void entry.add(item)}
        />
      )}
      {entry.pendingBatch && (
        <BatchPickerModal
          itemName={entry.pendingBatch.item.name}
          quantity={entry.pendingBatch.quantity}
          batches={entry.pendingBatch.batches}
          onPick={entry.pickBatch}
        />
      )}
    </>
  );
}

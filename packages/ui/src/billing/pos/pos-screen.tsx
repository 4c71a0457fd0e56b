import { useMemo, useState } from "react";
import { canSellOnCredit } from "#shared/documents/settlement.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { useSalespersonFieldMode } from "#ui/session/modules.ts";
import { BatchPickerModal } from "../cart/batch-picker.tsx";
import type { Charge } from "../cart/charges.ts";
import { belowFloorMessage, blockingCapBreach, validateBillForSave } from "../cart/checks.ts";
import { blankCartLine, type CartLine } from "../cart/line.ts";
import { billPartyOfCustomer, emptyBillParty } from "../cart/party.ts";
import { useBillDetailsState } from "../cart/use-bill-details.ts";
import { useCartColumns } from "../cart/use-cart-columns.ts";
import { useLineDiscountUnit } from "../cart/use-line-discount-unit.ts";
import { useStockGuard } from "../cart/use-stock-guard.ts";
import { usePosArrival } from "../handoff/use-handoff.ts";
import { useBillSave } from "../save/use-bill-save.ts";
import { useActiveBillTab } from "../tabs/use-active-bill-tab.ts";
import { BillSummary } from "./bill-summary.tsx";
import { CustomerField } from "./customer-field.tsx";
import { EntryRow } from "./entry-row.tsx";
import { PaymentPanel } from "./payment-panel.tsx";
import { PosCartTable } from "./pos-cart-table.tsx";
import { useReceiptPrinter } from "./receipt-printer.ts";
import { initialPaymentMethod } from "./split-payment.ts";
import { useBillTotals } from "./use-bill-totals.ts";
import { useItemEntry } from "./use-item-entry.ts";

/** Rings up one bill at a time, in one of several that may be open. */
export function PosScreen() {
  usePosArrival();
  useHideBanners();
  usePageHeader(translate("billing.pos.title"), undefined, true);
  const policy = useBillingPolicy();
  const bill = useActiveBillTab(policy.defaultDiscountType);
  const { lines, charges, customer, setLines, setCharges } = bill;
  const details = useBillDetailsState(bill.details, bill.setDetails);
  const { cartPolicy, onDiscUnit } = useLineDiscountUnit(lines, setLines, policy);
  const columns = useCartColumns(`pos:${bill.id}`, policy.taxPolicy === "regular");
  const { isBelowCost } = useStockGuard();
  const entry = useItemEntry(bill);

  const [party, setParty] = useState(emptyBillParty);

  const totals = useBillTotals({ ...bill, states: [details.party.state, customer?.state] }, policy);
  const salespersonRequired = useSalespersonFieldMode() === "required";
  const blockedReason = validateBillForSave({
    lines,
    party: { ...party, phone: party.phone || (customer?.phone ?? "") },
    policy,
    capBreach: blockingCapBreach(lines, totals, policy),
    salespersonRequired,
    salespersonId: bill.salespersonId,
    missingFields: details.missingCustom,
  });
  const creditAllowed = canSellOnCredit({
    hasCustomer: customer !== null,
    allowWalkInCredit: policy.allowWalkInCredit,
    ...party,
  });

  const printer = useReceiptPrinter();
  const reset = () => {
    bill.clearActive();
    setParty(emptyBillParty());
  };
  const { save, busy } = useBillSave(
    {
      ...bill,
      party,
      details: details.payload,
      offlineDocument: details.offlineDocument,
      totals,
      roundOff: bill.roundOff || !policy.enableRoundOff,
    },
    printer,
    { onSaved: reset, onShare: () => {} },
  );

  const edits = useMemo(
    () => ({
      onPatch: (uid: string, patch: Partial<CartLine>) =>
        setLines((now) => now.map((line) => (line.uid === uid ? { ...line, ...patch } : line))),
      onRemove: (uid: string) => setLines((now) => now.filter((line) => line.uid !== uid)),
      onAddCustom: () => setLines((now) => [...now, blankCartLine()]),
      onAddCharge: (charge: Charge) => setCharges((now) => [...now, charge]),
      onPatchCharge: (uid: string, patch: Partial<Charge>) =>
        setCharges((now) => now.map((charge) => (charge.uid === uid ? { ...charge, ...patch } : charge))),
      onRemoveCharge: (uid: string) => setCharges((now) => now.filter((charge) => charge.uid !== uid)),
    }),
    [setLines, setCharges],
  );

  return (
    <div className="flex h-full min-h-0 bg-surface">
      <div className="flex min-w-0 flex-1 flex-col">
        <header className="px-3 py-2">
          <CustomerField
            value={party}
            onChange={setParty}
            customer={customer}
            onSelectCustomer={(found) => {
              bill.setCustomer(found);
              details.prefillFrom(found);
              if (found) setParty(billPartyOfCustomer(found));
            }}
            showDues
          />
        </header>
        <PosCartTable
          {...edits}
          lines={lines}
          charges={charges}
          columns={columns}
          totals={totals}
          policy={cartPolicy}
          isBelowCost={isBelowCost}
          customerSelected={customer !== null}
          currentUid={entry.lastAddedUid}
          onAddToInventory={() => {}}
          onOpenItem={null}
          onDiscUnit={onDiscUnit}
          toolbarLeading={<EntryRow key={bill.id} entry={entry} onCreate={() => {}} />}
        />
      </div>
      <aside className="flex w-(--rail) flex-none flex-col gap-2 overflow-y-auto border-l border-line bg-sunken p-3">
        <BillSummary
          totals={totals}
          discount={bill.cartDiscount}
          discountType={bill.discountType}
          onDiscount={bill.setCartDiscount}
          onDiscountType={bill.setDiscountType}
          roundOff={bill.roundOff}
          onRoundOff={bill.setRoundOff}
          policy={policy}
          lastTotal={null}
        />
        <PaymentPanel
          key={bill.id}
          total={totals.total}
          busy={busy}
          isFilling={entry.isFilling}
          customerPhone={party.phone || null}
          creditAllowed={creditAllowed}
          whatsapp={bill.whatsapp}
          onWhatsapp={bill.setWhatsapp}
          onSave={save}
          onDiscard={reset}
          hasWork={lines.length > 0 || charges.length > 0}
          defaultFullyPaid={policy.defaultFullyPaid}
          paymentEntry={policy.paymentEntry}
          paymentMode={initialPaymentMethod(
            customer?.defaultPaymentMode,
            policy.defaultPaymentMode,
            creditAllowed,
          )}
          blockedReason={blockedReason}
          softNotice={policy.minSellingPrice === "warn" ? belowFloorMessage(lines, policy) : null}
        />
      </aside>
      {entry.pendingBatch && (
        <BatchPickerModal
          itemName={entry.pendingBatch.item.name}
          quantity={entry.pendingBatch.quantity}
          batches={entry.pendingBatch.batches}
          onPick={entry.pickBatch}
        />
      )}
    </div>
  );
}

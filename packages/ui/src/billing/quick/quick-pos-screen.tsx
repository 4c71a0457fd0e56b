import { useCallback, useMemo, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { usePinBranchView } from "#ui/data/use-pin-branch-view.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { translate } from "#ui/i18n/translate.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { useBillPrinter } from "#ui/printing/bill-printer.ts";
import { QUICK_POS_PANELS } from "../constants.ts";
import { BillAmountsProvider } from "../controls/details/bill-amounts.ts";
import { PaymentPanel } from "../controls/payment-panel.tsx";
import { RedeemPointsPanel } from "../controls/redeem-points-panel.tsx";
import { RemountOnHandoff } from "../controls/remount-on-handoff.tsx";
import { useLastTotal } from "../controls/use-last-total.ts";
import { useBillingSidebarPref } from "../handoff/preferences.ts";
import { handoffOfBill, type OpenBill } from "../open-bill/open-bill.ts";
import { useBillGoods } from "../open-bill/use-bill-goods.tsx";
import { useBillWork } from "../open-bill/use-bill-work.ts";
import { useOpenBill } from "../open-bill/use-open-bill.ts";
import { useBillSave } from "../save/use-bill-save.ts";
import { QuickCartPanel } from "./cart-panel.tsx";
import { CartRestoreStrip } from "./cart-restore-strip.tsx";
import { CategoryRail } from "./category-rail.tsx";
import { QuickCheckoutSummary } from "./checkout-summary.tsx";
import { QuickCheckoutView } from "./checkout-view.tsx";
import { PaneResizeHandle } from "./pane-resize-handle.tsx";
import { ProductGrid } from "./product-grid.tsx";
import { withQuantity } from "./quantities.ts";
import { QuickPosTopBar } from "./top-bar.tsx";
import { useCardQuantity } from "./use-card-quantity.ts";
import { useResizablePane } from "./use-resizable-pane.ts";

/** What the next bill on this screen begins with. */
const choices = ({ discountType, roundOff }: OpenBill) => ({ discountType, roundOff });

/** Rings up one bill at a time, by tapping goods. */
export const QuickPosScreen = () => (
  <RemountOnHandoff>
    <QuickBill />
  </RemountOnHandoff>
);

function QuickBill() {
  const bill = useOpenBill();
  const { lines, charges, customer, party, edit, docType, setLines, startNext } = bill;
  usePinBranchView();
  useHideBanners();
  useRouteSidebarDefault(true);
  useBillingSidebarPref(docType === "estimate" ? "estimate" : "quickBill");
  usePageHeader(translate("billing.quickPos.title"), undefined, true);

  const work = useBillWork(bill, { columnsKey: "quick", texts: { poReference: bill.poReference } });
  const { totals, policy, details } = work;

  const goods = useBillGoods(bill);
  const { add, createItem } = goods;
  const setCardQuantity = useCardQuantity(bill, goods.allowsStock);
  const addOne = useCallback((item: ItemWithCostResponse) => void add(item), [add]);

  const [isCheckout, setCheckout] = useState(false);
  const [categoryId, setCategoryId] = useState<string | null>(null);
  const categoriesPane = useResizablePane(QUICK_POS_PANELS.categories);
  const cartPane = useResizablePane(QUICK_POS_PANELS.cart);

  const { salespersonId, cartDiscount, note } = bill;
  const { name, phone } = party;
  const customerId = customer?.id;
  const billNow = useMemo(
    () => ({ lines, customerId, name, phone, salespersonId, charges, cartDiscount, note }),
    [lines, customerId, name, phone, salespersonId, charges, cartDiscount, note],
  );
  const { lastTotal, remember } = useLastTotal(policy.keepLastTotal, billNow);

  function closeBill() {
    startNext(choices);
    setCheckout(false);
    bill.release();
  }

  const save = useBillSave(
    {
      ...bill,
      priceTierId: "",
      details: details.payload,
      offlineDocument: details.offlineDocument,
      totals,
      roundOff: bill.roundOff || !policy.enableRoundOff,
      whatsapp: false,
      notes: note ?? "",
      validUntil: bill.dueDate,
      draftId: bill.draft?.id ?? null,
      editRef: edit,
      redeemPoints: work.redeemPoints,
    },
    useBillPrinter(),
    {
      onSaved() {
        if (docType === "invoice" && !edit) remember(totals.total);
        closeBill();
      },
      onDraftSaved: closeBill,
      onShare: () => {},
    },
  );

  return (
    <BillAmountsProvider value={work.amounts}>
      <div className="flex min-h-0 flex-1 flex-col">
        <QuickPosTopBar bill={bill} handoff={() => handoffOfBill(bill.bill, work.discountType)} />
        <div className="flex min-h-0 flex-1">
          {isCheckout ? (
            <QuickCheckoutView bill={bill} work={work} goods={goods} onCollapse={() => setCheckout(false)} />
          ) : (
            <>
              <CategoryRail
                collapsed={categoriesPane.collapsed}
                onToggle={() => categoriesPane.setCollapsed(!categoriesPane.collapsed)}
                activeId={categoryId}
                onSelect={setCategoryId}
                width={categoriesPane.width}
                animate={!categoriesPane.dragging}
              />
              <PaneResizeHandle pane={categoriesPane} guide="billing.quick-pos.categories-resize" />
              <ProductGrid
                categoryId={categoryId}
                lines={lines}
                onAdd={addOne}
                onSetQty={setCardQuantity}
                onQuickAdd={() => createItem("")}
                goods={goods}
              />
              <PaneResizeHandle pane={cartPane} guide="billing.quick-pos.cart-resize" />
              {cartPane.collapsed && (
                <CartRestoreStrip
                  count={lines.length}
                  total={totals.total}
                  onRestore={() => cartPane.setCollapsed(false)}
                />
              )}
            </>
          )}
          <aside
            hidden={!isCheckout && cartPane.collapsed}
            className="quick-side"
            style={isCheckout ? undefined : { width: rem(cartPane.width) }}
          >
            {!isCheckout && (
              <QuickCartPanel
                onToggleCheckout={() => setCheckout(true)}
                lines={lines}
                customer={customer}
                onCustomer={work.attachCustomer}
                party={party}
                onParty={(typed) => bill.patch({ party: typed })}
                details={details}
                onQty={(uid, quantity) => setLines((now) => withQuantity(now, uid, quantity))}
                onPatch={work.edits.onPatch}
                onClear={() => startNext((now) => ({ ...choices(now), draft: now.draft, edit: now.edit }))}
                policy={policy}
              />
            )}
            <div className="quick-pay" data-checkout={isCheckout || undefined}>
              <QuickCheckoutSummary
                checkout={isCheckout}
                bill={bill}
                work={work}
                lastTotal={lastTotal}
                redeem={
                  <RedeemPointsPanel
                    counter={work.loyalty}
                    points={bill.redeemPoints}
                    onPoints={bill.setRedeemPoints}
                    guide="billing.quick-pos"
                  />
                }
              />
              <PaymentPanel
                {...work.checks}
                key={bill.round}
                screen="quick"
                total={totals.total}
                busy={save.busy}
                lookups={goods.lookups}
                customerPhone={null}
                whatsapp={false}
                onWhatsapp={() => {}}
                onSave={save.save}
                onSaveDraft={policy.allowSaveDraft && !edit ? save.saveDraft : undefined}
                onDiscard={closeBill}
                hasWork={lines.length > 0}
                docType={docType}
                defaultFullyPaid={policy.defaultFullyPaid}
                paymentEntry={policy.paymentEntry}
                edit={save.editPayments}
              />
            </div>
          </aside>
        </div>
      </div>
      {save.editModal}
      {goods.dialogs}
    </BillAmountsProvider>
  );
}

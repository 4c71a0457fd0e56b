import { useCallback, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { useBillPrinter } from "#ui/printing/bill-printer.ts";
import { QUICK_POS_PANELS } from "../constants.ts";
import { BillingFrame } from "../controls/billing-frame.tsx";
import { BillAmountsProvider } from "../controls/details/bill-amounts.ts";
import { PaymentPanel } from "../controls/payment-panel.tsx";
import { RedeemPointsPanel } from "../controls/redeem-points-panel.tsx";
import { useLastSale } from "../controls/use-last-sale.ts";
import { useNewEstimateLink } from "../handoff/use-links.ts";
import { billToPay } from "../open-bill/bill-to-pay.ts";
import { useBillGoods } from "../open-bill/use-bill-goods.tsx";
import { useBillWork } from "../open-bill/use-bill-work.ts";
import { useOpenBill } from "../open-bill/use-open-bill.ts";
import { useTypedBehind } from "../save/typed-behind.ts";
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

/** Rings up one bill at a time, by tapping goods. */
export function QuickPosScreen() {
  useNewEstimateLink("quick");
  const bill = useOpenBill("quick");
  const { id, lines, saved, docType, discountType, roundOff } = bill;
  const work = useBillWork(bill, { poReference: bill.poReference });
  const { totals, policy, details } = work;
  const goods = useBillGoods(bill);
  const { entry, createItem } = goods;
  const { add, allowsStock, leaveQuantity } = entry;
  const { setLines } = bill;
  const setQuantity = useCallback(
    (uid: string, quantity: string) => {
      setLines((now) => withQuantity(now, uid, quantity));
      leaveQuantity(uid);
    },
    [setLines, leaveQuantity],
  );
  const addOne = useCallback((item: ItemWithCostResponse) => void add(item), [add]);
  const setCardQuantity = useCardQuantity(bill, allowsStock, addOne, setQuantity);

  // Each bill begins at the goods.
  const [checkoutOf, setCheckoutOf] = useState("");
  const isCheckout = checkoutOf === id;
  const [categoryId, setCategoryId] = useState<string | null>(null);
  const categoriesPane = useResizablePane(QUICK_POS_PANELS.categories);
  const cartPane = useResizablePane(QUICK_POS_PANELS.cart);

  /** What the next bill on this screen begins with. */
  const kept = { discountType, roundOff };
  const lastSale = useLastSale(policy.keepLastTotal, bill);
  const save = useBillSave(bill, work, { printer: useBillPrinter(), kept, onSold: lastSale.remember });
  useTypedBehind(id, entry.lookups);

  return (
    <BillAmountsProvider value={work.amounts}>
      <BillingFrame title="billing.quickPos.title" sidebar="quickBill" docType={docType}>
        <QuickPosTopBar bill={bill} />
        <div className="flex min-h-0 flex-1">
          {isCheckout ? (
            <QuickCheckoutView bill={bill} work={work} goods={goods} onCollapse={() => setCheckoutOf("")} />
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
                billId={id}
                categoryId={categoryId}
                lines={lines}
                total={totals.total}
                onAdd={addOne}
                onSetQty={setCardQuantity}
                onQuickAdd={createItem}
                entry={entry}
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
                onToggleCheckout={() => setCheckoutOf(id)}
                lines={lines}
                entry={entry}
                details={details}
                poReference={bill.poReference}
                onPoReference={(poReference) => bill.patch({ poReference })}
                onQty={setQuantity}
                onPatch={work.edits.onPatch}
                onClear={() => bill.clear({ ...kept, docType, saved })}
                policy={policy}
              />
            )}
            <div className="quick-pay" data-checkout={isCheckout || undefined}>
              <QuickCheckoutSummary
                checkout={isCheckout}
                bill={bill}
                work={work}
                redeem={<RedeemPointsPanel bill={bill} counter={work.loyalty} guide="billing.quick-pos" />}
              />
              <PaymentPanel
                {...billToPay(bill, work, save, entry.lookups)}
                key={id}
                screen="quick"
                isCompact={!isCheckout}
                lastSale={lastSale.shown}
                customerPhone={null}
                whatsapp={false}
                onWhatsapp={() => {}}
                onDiscard={() => bill.clear({ ...kept, docType })}
              />
            </div>
          </aside>
        </div>
      </BillingFrame>
      {save.editModal}
      {goods.dialogs}
    </BillAmountsProvider>
  );
}

import { useSettings } from "#ui/data/settings.ts";
import { furtherItems } from "#ui/goods/quick-add-row.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useMe } from "#ui/session/me.ts";
import { useStockGuard } from "../cart/use-stock-guard.ts";
import { returnOnEnter } from "../controls/cart-keys.ts";
import { EntryRow } from "../controls/entry-row.tsx";
import { BillHeaderFields } from "../controls/header/bill-header-fields.tsx";
import { PosCartTable } from "../controls/pos-cart-table.tsx";
import { changedNumber } from "../open-bill/open-bill.ts";
import type { BillGoods } from "../open-bill/use-bill-goods.tsx";
import type { BillWork } from "../open-bill/use-bill-work.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";

interface QuickCheckoutViewProps {
  bill: OpenBillState;
  work: BillWork;
  goods: BillGoods;
  onCollapse: () => void;
}

/** The quick bill as a table, with everything that can be said of it. */
export function QuickCheckoutView(props: QuickCheckoutViewProps) {
  const { bill, work, goods, onCollapse } = props;
  const { id, customer, poReference, lines } = bill;
  const { entry, createItem } = goods;
  const { showCustomerDues } = useSettings().billing;
  const billedByName = useMe().data?.user.name ?? "";
  const { isBelowCost } = useStockGuard();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the fields inside.
    <div className="flex min-w-0 flex-1 flex-col" onKeyDown={returnOnEnter}>
      <BillHeaderFields
        billId={id}
        billedByName={billedByName}
        showDues={showCustomerDues}
        salespersonId={bill.salespersonId}
        onSalespersonChange={(salespersonId) => bill.patch({ salespersonId })}
        priceTierId={bill.priceTierId}
        onPriceTierChange={bill.setPriceTierId}
        usualTierId={bill.usualTierId}
        invoiceSeries={bill.invoiceSeries}
        onInvoiceSeries={(invoiceSeries) => bill.patch({ invoiceSeries })}
        documentDate={bill.documentDate}
        docType={bill.docType}
        onDocType={bill.setDocType}
        validUntil={bill.dueDate}
        onValidUntil={(dueDate) => bill.patch({ dueDate })}
        details={work.details}
        editNumber={changedNumber(bill)}
        quick={{ poReference, onPoReference: (text) => bill.patch({ poReference: text }) }}
      />
      <PosCartTable
        {...work.edits}
        lines={lines}
        entry={entry}
        charges={bill.charges}
        columns={work.columns}
        totals={work.totals}
        policy={work.cartPolicy}
        isBelowCost={isBelowCost}
        customerSelected={customer !== null}
        screen="billing.quick-pos"
        onAddToInventory={createItem}
        onOpenItem={goods.openItem}
        onDiscUnit={work.onDiscUnit}
        toolbarLeading={
          <>
            <Button
              type="button"
              variant="ghost"
              className="h-9"
              leftIcon={<Icon name="back" />}
              onClick={onCollapse}
              {...guideId("billing.quick-pos.checkout-toggle")}
            >
              {translate("billing.quickPos.collapseCart")}
            </Button>
            <EntryRow
              billId={id}
              entry={entry}
              lines={lines}
              total={work.totals.total}
              actions={furtherItems(work.edits, createItem, "billing.quick-pos.quick-add")}
            />
          </>
        }
      />
    </div>
  );
}

import { useSettingsBundle } from "#ui/data/settings.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useMe } from "#ui/session/me.ts";
import { useStockGuard } from "../cart/use-stock-guard.ts";
import { returnOnEnter } from "../controls/cart-keys.ts";
import { BillHeaderFields } from "../controls/header/bill-header-fields.tsx";
import { PosCartTable } from "../controls/pos-cart-table.tsx";
import { ItemEntryBox } from "../open-bill/item-entry-box.tsx";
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
  const { edit, customer, poReference } = bill;
  const showDues = useSettingsBundle().data?.billing.showCustomerDues ?? true;
  const billedByName = useMe().data?.user.name ?? "";
  const { isBelowCost } = useStockGuard();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the fields inside.
    <div className="flex min-w-0 flex-1 flex-col" onKeyDown={returnOnEnter}>
      <BillHeaderFields
        customer={customer}
        onSelectCustomer={work.attachCustomer}
        party={bill.party}
        onParty={(party) => bill.patch({ party })}
        billedByName={billedByName}
        showDues={showDues}
        salespersonId={bill.salespersonId}
        onSalespersonChange={(salespersonId) => bill.patch({ salespersonId })}
        priceTierId=""
        onPriceTierChange={() => {}}
        invoiceSeries={bill.invoiceSeries}
        onInvoiceSeries={(invoiceSeries) => bill.patch({ invoiceSeries })}
        docType={bill.docType}
        onDocType={bill.setDocType}
        validUntil={bill.dueDate}
        onValidUntil={(dueDate) => bill.patch({ dueDate })}
        details={work.details}
        editNumber={edit ? (edit.number ?? "") : null}
        quick={{ poReference, onPoReference: (text) => bill.patch({ poReference: text }) }}
      />
      <PosCartTable
        {...work.edits}
        lines={bill.lines}
        charges={bill.charges}
        columns={work.columns}
        totals={work.totals}
        policy={work.cartPolicy}
        isBelowCost={isBelowCost}
        customerSelected={customer !== null}
        onAddToInventory={() => goods.createItem("")}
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
            <ItemEntryBox
              goods={goods}
              onAddCustom={work.edits.onAddCustom}
              createGuide="billing.quick-pos.quick-add"
            />
          </>
        }
      />
    </div>
  );
}

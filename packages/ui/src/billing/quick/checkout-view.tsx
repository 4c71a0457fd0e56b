import { furtherItems } from "#ui/goods/quick-add-row.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { EntryRow } from "../entry/entry-row.tsx";
import { returnOnEnter } from "../entry/focus.ts";
import type { BillGoods } from "../entry/use-bill-goods.tsx";
import { BillHeaderFields } from "../header/bill-header-fields.tsx";
import type { BillWork } from "../reckoning/use-bill-work.ts";
import { PosCartTable } from "../rows/pos-cart-table.tsx";
import type { OpenBillState } from "../sale/use-open-bill.ts";

interface QuickCheckoutViewProps {
  bill: OpenBillState;
  work: BillWork;
  goods: BillGoods;
  onCollapse: () => void;
}

/** The quick bill as a table, with everything that can be said of it. */
export const QuickCheckoutView = ({ bill, work, goods, onCollapse }: QuickCheckoutViewProps) => (
  // biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the fields inside.
  <div className="flex min-w-0 flex-1 flex-col" onKeyDown={returnOnEnter}>
    <BillHeaderFields isQuick bill={bill.head} />
    <PosCartTable
      bill={bill}
      work={work}
      goods={goods}
      screen="billing.quick-pos"
      toolbarLeading={
        <>
          <Button
            variant="ghost"
            className="h-9"
            icon="back"
            onClick={onCollapse}
            guide="billing.quick-pos.checkout-toggle"
          >
            {translate("billing.quickPos.collapseCart")}
          </Button>
          <EntryRow
            bill={bill}
            work={work}
            goods={goods}
            actions={furtherItems(goods.edits, goods.createItem, "billing.quick-pos.quick-add")}
          />
        </>
      }
    />
  </div>
);

/*
 * Offers a shop without sales its opening actions: adding items, whatever GstStartLine shows, and
 * making a bill. The caller says whether there are sales, and only without them is the count of
 * bills read. When no step applies, the strip is empty and its own style hides it.
 */
import { useNavigate } from "react-router";
import { useNewBill } from "#ui/billing/opening/new-bill.ts";
import { useBillSummary } from "#ui/data/bills.ts";
import { useActiveItemCount } from "#ui/data/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { GstStartLine } from "#ui/session/gst-start-line.tsx";
import { usePermission } from "#ui/session/permissions.ts";

/** What a new shop does before its first bill; each step goes when it is done. */
export function FirstSteps({ hasSales }: { hasSales: boolean }) {
  const navigate = useNavigate();
  // Compared with 0 strictly: while the count is loading or has failed it is undefined, and no
  // step is offered on a guess.
  const isNew = useBillSummary({}, { enabled: !hasSales }).data?.count === 0;
  const hasNoItems = useActiveItemCount().data === 0;
  const mayAddItems = usePermission("inventory.item.manage");
  const { canBill, label, newBill } = useNewBill();
  // Also decides the look of the bill button, which is primary only when adding items is not
  // offered first.
  const addsItems = isNew && hasNoItems && mayAddItems;
  return (
    <div className="flex flex-none flex-wrap items-center gap-x-4 gap-y-2 border-b border-line px-4 py-2 empty:hidden">
      {addsItems && (
        <Button onClick={() => void navigate(ITEM_ROUTES.list)}>{translate("dashboard.addItems")}</Button>
      )}
      <GstStartLine />
      {isNew && canBill && (
        <Button variant={addsItems ? "ghost" : "primary"} onClick={newBill}>
          {label}
        </Button>
      )}
    </div>
  );
}

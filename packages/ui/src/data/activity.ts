import type { ActivityEntityType } from "#shared/accounting/activity-log.ts";
import { api } from "#ui/api/endpoints.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useRead } from "./reads.ts";

const READ_TRAIL: Record<ActivityEntityType, typeof api.activity.forItem> = {
  item: api.activity.forItem,
  customer: api.activity.forCustomer,
  supplier: api.activity.forSupplier,
  bill: api.activity.forBill,
  estimate: api.activity.forEstimate,
  purchase_order: api.activity.forPurchaseOrder,
  sales_return: api.activity.forSalesReturn,
  purchase_return: api.activity.forPurchaseReturn,
  purchase_receipt: api.activity.forPurchaseReceipt,
};

/** Who changed a record, for those who may see it. Others are told the rest of its story: a refusal would hide all of it. */
export function useActivity(type: ActivityEntityType, id: string | null) {
  const seesTrails = usePermission("activity.view");
  return useRead(READ_TRAIL[type], seesTrails ? id : null);
}

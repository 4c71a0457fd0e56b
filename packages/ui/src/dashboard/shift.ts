import type { DashboardDueCustomer } from "#shared/reports/dashboards.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { nameHolds } from "#ui/lib/names.ts";

/** "↑ 3" more bills than yesterday. */
export const billsDeltaChip = (delta: number) => `${delta >= 0 ? "↑" : "↓"} ${Math.abs(delta)}`;

/** By a part of the name or of the phone number. */
export function matchingDues(customers: readonly DashboardDueCustomer[], search: string) {
  const sought = soughtText(search);
  return customers.filter(({ name, phone }) => nameHolds(name, sought) || (phone ?? "").includes(sought));
}

/*
 * Joins the route arrays of the feature modules into one flat list of the dev shop server's API.
 * Each module pairs its paths with permissions and handlers through the router's helper, so no
 * path or handler is defined here; a feature joins the list once its array is both imported and
 * spread below. Spreading happens while the modules load, which means each imported array must be
 * complete by then: an import cycle leading back here would fail at start-up, not at the first
 * request.
 */
import type { Route } from "../router.ts";
import { accountRoutes } from "./account.ts";
import { accountingRoutes } from "./accounting.ts";
import { activityRoutes } from "./activity.ts";
import { billRoutes } from "./bills.ts";
import { branchRoutes } from "./branches.ts";
import { catalogueRoutes } from "./catalogue.ts";
import { commissionRoutes } from "./commission.ts";
import { customerRoutes } from "./customers.ts";
import { dashboardRoutes } from "./dashboard.ts";
import { dashboardDetailRoutes } from "./dashboard-details.ts";
import { deviceRoutes } from "./devices.ts";
import { estimateRoutes } from "./estimates.ts";
import { expenseRoutes } from "./expenses.ts";
import { firstRunRoutes } from "./first-run.ts";
import { gstSettlementRoutes } from "./gst-settlements.ts";
import { gstr1Routes } from "./gstr1.ts";
import { insightRoutes } from "./insights.ts";
import { itemRoutes } from "./items.ts";
import { loyaltyRoutes } from "./loyalty.ts";
import { notificationRoutes } from "./notifications.ts";
import { partyBalanceRoutes } from "./party-balances.ts";
import { partyLedgerRoutes } from "./party-ledgers.ts";
import { partyStatementRoutes } from "./party-statements.ts";
import { paymentRoutes } from "./payments.ts";
import { purchaseOrderRoutes } from "./purchase-orders.ts";
import { purchaseReturnRoutes } from "./purchase-returns.ts";
import { purchasingRoutes } from "./purchasing.ts";
import { receiptRoutes } from "./receipts.ts";
import { reportRoutes } from "./reports.ts";
import { returnRoutes } from "./returns.ts";
import { salespersonRoutes } from "./salespersons.ts";
import { searchRoutes } from "./search.ts";
import { settingsRoutes } from "./settings.ts";
import { sharingRoutes } from "./sharing.ts";
import { signInRoutes } from "./sign-in.ts";
import { statementRoutes } from "./statements.ts";
import { stockRoutes } from "./stock.ts";
import { stockTransferRoutes } from "./stock-transfers.ts";
import { supplierRoutes } from "./suppliers.ts";
import { supportRoutes } from "./support.ts";
import { syncRoutes } from "./sync.ts";
import { teamRoutes } from "./team.ts";
import { templateRoutes } from "./templates.ts";
import { voucherRoutes } from "./vouchers.ts";

/**
 * The spreads keep their order, both between modules and within each one, so a reader of this
 * array meets the sign-in routes first and the statement routes last. That matters where two
 * patterns fit one path: the item routes list "/inventory/items/tab-counts" ahead of
 * "/inventory/items/{id}", and the second would also fit the first's path. The elements are copied
 * once, so a route pushed onto a module's own array later would not appear here.
 */
export const routes: Route[] = [
  ...signInRoutes,
  ...accountRoutes,
  ...firstRunRoutes,
  ...teamRoutes,
  ...branchRoutes,
  ...settingsRoutes,
  ...deviceRoutes,
  ...syncRoutes,
  ...catalogueRoutes,
  ...itemRoutes,
  ...stockRoutes,
  ...customerRoutes,
  ...salespersonRoutes,
  ...billRoutes,
  ...estimateRoutes,
  ...activityRoutes,
  ...commissionRoutes,
  ...expenseRoutes,
  ...loyaltyRoutes,
  ...notificationRoutes,
  ...partyLedgerRoutes,
  ...paymentRoutes,
  ...purchaseReturnRoutes,
  ...purchaseOrderRoutes,
  ...purchasingRoutes,
  ...receiptRoutes,
  ...returnRoutes,
  ...searchRoutes,
  ...sharingRoutes,
  ...stockTransferRoutes,
  ...supplierRoutes,
  ...supportRoutes,
  ...templateRoutes,
  ...accountingRoutes,
  ...dashboardRoutes,
  ...dashboardDetailRoutes,
  ...insightRoutes,
  ...partyBalanceRoutes,
  ...voucherRoutes,
  ...gstSettlementRoutes,
  ...gstr1Routes,
  ...partyStatementRoutes,
  ...reportRoutes,
  ...statementRoutes,
];

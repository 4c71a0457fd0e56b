import { accountingGuides } from "./accounting.ts";
import { billingGuides } from "./billing.ts";
import { billsGuides } from "./bills.ts";
import { bulkGuides } from "./bulk.ts";
import { commissionGuides } from "./commission.ts";
import { customersGuides } from "./customers.ts";
import { dashboardsGuides } from "./dashboards.ts";
import { devicesGuides, noticeGuides } from "./devices.ts";
import { estimatesGuides } from "./estimates.ts";
import { expensesGuides } from "./expenses.ts";
import { insightsGuides } from "./insights.ts";
import { invoiceEditorGuides } from "./invoice-editor.ts";
import { itemsGuides } from "./items.ts";
import { ledgersGuides } from "./ledgers.ts";
import { loyaltyGuides } from "./loyalty.ts";
import { navigationGuides } from "./navigation.ts";
import { notificationsGuides } from "./notifications.ts";
import { paymentsGuides } from "./payments.ts";
import { pickersGuides } from "./pickers.ts";
import { pointOfSaleGuides } from "./point-of-sale.ts";
import { printingGuides } from "./printing.ts";
import { profileGuides } from "./profile.ts";
import { propertiesGuides } from "./properties.ts";
import { purchaseReturnsGuides } from "./purchase-returns.ts";
import { purchasingGuides } from "./purchasing.ts";
import { quickBillGuides } from "./quick-bill.ts";
import { buildGuideRegistry } from "./registry.ts";
import { reportsGuides } from "./reports.ts";
import { salesReturnsGuides } from "./sales-returns.ts";
import { salespersonsGuides } from "./salespersons.ts";
import { searchGuides } from "./search.ts";
import { settingsGuides } from "./settings.ts";
import { setupGuides } from "./setup.ts";
import { signInGuides } from "./sign-in.ts";
import { stockGuides } from "./stock.ts";
import { suppliersGuides } from "./suppliers.ts";
import { templatesGuides } from "./templates.ts";
import { transfersGuides } from "./transfers.ts";

/** Every control that can be pointed at; each area keeps its own rows. */
export const guideRegistry = buildGuideRegistry([
  ...signInGuides,
  ...itemsGuides,
  ...propertiesGuides,
  ...stockGuides,
  ...bulkGuides,
  ...billingGuides,
  ...pointOfSaleGuides,
  ...quickBillGuides,
  ...invoiceEditorGuides,
  ...billsGuides,
  ...customersGuides,
  ...estimatesGuides,
  ...suppliersGuides,
  ...expensesGuides,
  ...purchasingGuides,
  ...purchaseReturnsGuides,
  ...transfersGuides,
  ...salespersonsGuides,
  ...pickersGuides,
  ...commissionGuides,
  ...loyaltyGuides,
  ...dashboardsGuides,
  ...settingsGuides,
  ...accountingGuides,
  ...paymentsGuides,
  ...ledgersGuides,
  ...salesReturnsGuides,
  ...reportsGuides,
  ...searchGuides,
  ...profileGuides,
  ...devicesGuides,
  ...noticeGuides,
  ...setupGuides,
  ...notificationsGuides,
  ...insightsGuides,
  ...printingGuides,
  ...templatesGuides,
  ...navigationGuides,
]);

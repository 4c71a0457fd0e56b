import { useNavigate } from "react-router";
import type { ReportTableId } from "#shared/reports/report-ids.ts";
import { useBranches } from "#ui/data/branches.ts";
import { useDevice } from "#ui/data/device-state.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { BILLING_ROUTES, POS_CONVERT_PARAM, POS_EDIT_ESTIMATE_PARAM } from "#ui/paths/billing.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { INSIGHTS_PATH } from "#ui/paths/insights.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { PURCHASE_ORDER_ROUTES, PURCHASE_RETURN_ROUTES } from "#ui/paths/purchasing.ts";
import { REPORT_PATHS, reportTablePath } from "#ui/paths/reports.ts";
import { ESTIMATE_ROUTES, RETURN_ROUTES } from "#ui/paths/sales.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { HOME_PATHS } from "#ui/paths/session.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import { useMe } from "./me.ts";
import type { ModuleKey } from "./module-rules.ts";
import { useModuleChecker } from "./modules.ts";
import { usePermissionChecker } from "./permissions.ts";

type Right = string | readonly string[];

interface PlaceNeeds {
  /** What the shop must not have switched off. Billing and items belong to none: every shop has them. */
  module?: ModuleKey;
  /** All of them; of a list among them, any. */
  rights?: readonly Right[];
  /** What is written there belongs to the counter's own branch: that one is in view meanwhile, and is named. */
  isAtCounter?: true;
  /** It works on a document that may be another branch's: that is read as it was chosen. */
  keepsView?: true;
  /** A list that can still be read when the counter's branch has been closed. */
  outlivesBranch?: true;
}

const place = (module: ModuleKey | null, ...rights: Right[]): PlaceNeeds => ({
  ...(module && { module }),
  rights,
});

const atCounter = (...needs: Parameters<typeof place>): PlaceNeeds => ({
  ...place(...needs),
  isAtCounter: true,
});

/** What is made there lands at the counter too, out of a document of any branch. */
const fromAnyBranch = (...needs: Parameters<typeof place>): PlaceNeeds => ({
  ...atCounter(...needs),
  keepsView: true,
});

const MAKES_BILLS = ["billing.invoice.create", "estimates.create"];

/** Reports that say nothing to a shop without the module. */
const reportsOf = (module: ModuleKey, ...ids: readonly ReportTableId[]) =>
  Object.fromEntries(ids.map((id) => [reportTablePath(id), place(module, "reports.view")]));

/** Who may go where, for menu, links, row actions and the screens themselves. What lies below a path needs the same. */
export const PLACES: Readonly<Record<string, PlaceNeeds>> = {
  [HOME_PATHS.owner]: place(null, "reports.view"),
  [BILLING_ROUTES.pos]: atCounter(null, MAKES_BILLS),
  [`${BILLING_ROUTES.pos}?${POS_CONVERT_PARAM}=`]: atCounter("estimates", MAKES_BILLS),
  [`${BILLING_ROUTES.pos}?${POS_EDIT_ESTIMATE_PARAM}=`]: atCounter("estimates", MAKES_BILLS),
  [BILLING_ROUTES.openDraftPattern]: fromAnyBranch(null, "billing.invoice.create"),
  [BILLING_ROUTES.openEditPattern]: fromAnyBranch(
    null,
    "billing.invoice.create",
    "billing.invoice.edit_issued",
  ),
  [BILLING_ROUTES.bills]: place(null, "billing.view"),
  [ESTIMATE_ROUTES.list]: place("estimates", "estimates.view"),
  [RETURN_ROUTES.list]: place("returns", "billing.view"),
  [RETURN_ROUTES.new]: fromAnyBranch("returns", "returns.create", "billing.view"),
  [RETURN_ROUTES.edit]: place("returns", "returns.edit_issued"),

  [ITEM_ROUTES.list]: place(null, "inventory.view"),
  [ITEM_ROUTES.new]: atCounter(null, "inventory.item.manage"),
  [ITEM_ROUTES.editPattern]: place(null, "inventory.item.manage"),
  [ITEM_ROUTES.bulkAdd]: atCounter(null, "inventory.item.manage"),
  [ITEM_ROUTES.bulkEdit]: place(null, "inventory.item.manage"),
  [ITEM_ROUTES.bulkStock]: atCounter(null, "inventory.stock.adjust"),
  [ITEM_ROUTES.transfers]: { ...atCounter(null, "inventory.view"), outlivesBranch: true },
  [ITEM_ROUTES.properties]: place(null, "inventory.view"),

  [CUSTOMER_PATHS.list]: place("customers", "customers.view"),
  [CUSTOMER_PATHS.new]: atCounter("customers", "customers.create"),
  [CUSTOMER_PATHS.import]: atCounter("customers", "customers.create"),
  [CUSTOMER_PATHS.bulkAdd]: atCounter("customers", "customers.create"),
  [CUSTOMER_PATHS.bulkEdit]: place("customers", "customers.edit"),
  [CUSTOMER_PATHS.editPattern]: place("customers", "customers.edit"),
  [CUSTOMER_PATHS.loyalty]: place("loyalty", "loyalty.view"),

  [SUPPLIER_ROUTES.list]: place("suppliers", "suppliers.view"),
  [SUPPLIER_ROUTES.ledger]: place("suppliers", "suppliers.view"),
  [SUPPLIER_ROUTES.new]: atCounter("suppliers", "suppliers.create"),
  [SUPPLIER_ROUTES.import]: atCounter("suppliers", "suppliers.create"),
  [SUPPLIER_ROUTES.bulkAdd]: atCounter("suppliers", "suppliers.create"),
  [SUPPLIER_ROUTES.bulkEdit]: place("suppliers", "suppliers.edit"),
  [SUPPLIER_ROUTES.editPattern]: place("suppliers", "suppliers.edit"),

  [PURCHASE_ORDER_ROUTES.list]: place("purchasing", "purchasing.view"),
  [PURCHASE_ORDER_ROUTES.purchases]: place("purchasing", "purchasing.view"),
  [PURCHASE_ORDER_ROUTES.new]: atCounter("purchasing", "purchasing.create"),
  [PURCHASE_ORDER_ROUTES.receive]: atCounter("purchasing", "purchasing.receive"),
  [PURCHASE_ORDER_ROUTES.receiveOnPattern]: fromAnyBranch("purchasing", "purchasing.receive"),
  [PURCHASE_RETURN_ROUTES.list]: place("purchasing", "purchasing.return.view"),
  [PURCHASE_RETURN_ROUTES.new]: fromAnyBranch("purchasing", "purchasing.return.create"),
  [PURCHASE_RETURN_ROUTES.edit]: place("purchasing", "purchasing.edit_issued"),

  [EXPENSE_ROUTES.list]: place("expenses", "expenses.view"),
  [EXPENSE_ROUTES.categories]: place("expenses", "expenses.view"),
  [EXPENSE_ROUTES.new]: atCounter("expenses", "expenses.create"),
  [EXPENSE_ROUTES.editPattern]: place("expenses", "expenses.edit"),

  [ACCOUNTING_ROUTES.hub]: place("accounting", "accounting.view"),
  [ACCOUNTING_ROUTES.accountNew]: atCounter("accounting", "accounting.account.manage"),
  [ACCOUNTING_ROUTES.voucherNew]: atCounter("accounting", "accounting.journal.create"),
  [ACCOUNTING_ROUTES.voucherEdit("")]: place("accounting", "accounting.journal.create"),

  [SALES_TEAM_ROUTES.list]: place("salespersons", "salespersons.view"),
  [SALES_TEAM_ROUTES.new]: place("salespersons", "salespersons.create"),
  [SALES_TEAM_ROUTES.editPattern]: place("salespersons", "salespersons.edit"),
  [SALES_TEAM_ROUTES.commissionPlans]: place("commission", "commission.view", "salespersons.view"),
  [SALES_TEAM_ROUTES.commissionLedger]: place("commission", "commission.view"),

  [INSIGHTS_PATH]: place("reports", "reports.view"),
  [`${INSIGHTS_PATH}/profit`]: place("accounting", "reports.view"),
  [REPORT_PATHS.hub]: place("reports", "reports.view"),
  [REPORT_PATHS.profitLoss]: place("accounting", "reports.view"),
  [REPORT_PATHS.balanceSheet]: place("accounting", "reports.view"),
  [REPORT_PATHS.trialBalance]: place("accounting", "reports.view"),
  [REPORT_PATHS.cashFlow]: place("accounting", "reports.view"),
  [REPORT_PATHS.cashBook]: place("accounting", "reports.view"),
  [REPORT_PATHS.customerStatement]: place("customers", "reports.view"),
  [REPORT_PATHS.branchCompare]: place("accounting", "reports.view"),
  [REPORT_PATHS.gstr1]: place("gst_compliance", "reports.view"),
  ...reportsOf("accounting", "all-txn", "daybook", "recv-aging", "pay-aging"),
  ...reportsOf("expenses", "expense-rpt"),
  ...reportsOf("estimates", "estimates"),
  ...reportsOf("salespersons", "by-sp"),
  ...reportsOf("commission", "commission", "commission-item"),
  ...reportsOf("purchasing", "purch-sum", "purch-item", "purch-cat", "purch-ret", "vendor-pay"),
};

const partsOf = (path: string) => path.split("/").slice(1);
const places = Object.entries(PLACES).map(([path, needs]) => {
  const [bare = "", parameter] = path.replace("=", "").split("?");
  return { parts: partsOf(bare), parameter, needs };
});
type Place = (typeof places)[number];
const isNamed = (part: string) => !part.startsWith(":");

/** The place that says most about the path: the longest, and of two the one that names more of it. */
export function placeNeeds(path: string | undefined): PlaceNeeds {
  const [bare = "", query] = (path ?? "").split("?");
  const asked = partsOf(bare);
  const parameters = new URLSearchParams(query);
  const weight = ({ parts, parameter }: Place) =>
    parts.length * 100 + parts.filter(isNamed).length + (parameter ? 1 : 0);
  const holding = places.filter(
    ({ parts, parameter }) =>
      parts.every((part, at) => (isNamed(part) ? part === asked[at] : asked[at])) &&
      (!parameter || parameters.has(parameter)),
  );
  return holding.sort((one, other) => weight(other) - weight(one))[0]?.needs ?? {};
}

export const isAtOrBelow = (path: string, parent: string) => path === parent || path.startsWith(`${parent}/`);

export type Closed = "module" | "right" | "branch" | "closedBranch";

/** Why a path shows nothing to this person in this shop; null where it may be opened. */
export function whyClosed(
  path: string | undefined,
  hasModule: (module?: string | null) => boolean,
  may: (right: string) => boolean,
  branchCloses: "branch" | "closedBranch" | null = null,
): Closed | null {
  const { module, rights = [], isAtCounter, outlivesBranch } = placeNeeds(path);
  if (!hasModule(module)) return "module";
  if (!rights.every((right) => [right].flat().some(may))) return "right";
  return isAtCounter && !(outlivesBranch && branchCloses === "closedBranch") ? branchCloses : null;
}

/** The branch that this counter writes to. */
function useOwnBranch() {
  const branchId = useDevice(({ branchId }) => branchId);
  return useBranches().data?.branches.find(({ id }) => id === branchId);
}

/** For a sentence; the counter's own copy does not know what its branch is called. */
export const useOwnBranchLabel = () => useOwnBranch()?.name ?? translate("features.unnamedBranch");

/** Why somebody may make nothing at this counter: it is another branch's, or its branch is closed. */
function useBranchCloses(): "branch" | "closedBranch" | null {
  const branchId = useDevice(({ branchId }) => branchId);
  const own = useMe().data?.branchIds ?? [];
  const isClosed = useOwnBranch()?.isActive === false;
  if (branchId && isClosed) return "closedBranch";
  return !branchId || own.length === 0 || own.includes(branchId) ? null : "branch";
}

/** The same in words, for what is written here without a screen of its own. */
export function useWhyClosedHere(): string | null {
  const reason = useBranchCloses();
  const branch = useOwnBranchLabel();
  const message = reason === "closedBranch" ? "features.closedBranch" : "features.otherBranch";
  return reason && translate(message, { branch });
}

export function usePlaceChecker(): (path: string | undefined) => Closed | null {
  const hasModule = useModuleChecker();
  const may = usePermissionChecker();
  const branchCloses = useBranchCloses();
  return (path) => whyClosed(path, hasModule, may, branchCloses);
}

/** For a link, a row action or a key that leads to the path. */
export const useMayOpen = (path: string): boolean => usePlaceChecker()(path) === null;

/** Of several places for the same thing, the first that the person may open: a record's form, or else its view. */
export function useOpenPath(): (paths: readonly string[]) => string | undefined {
  const whyClosed = usePlaceChecker();
  return (paths) => paths.find((path) => whyClosed(path) === null);
}

/** Leads to the first of the places that is open; where none is, there is no way, and nothing to press. */
export function useWayTo(): (...paths: string[]) => (() => void) | undefined {
  const openPath = useOpenPath();
  const navigate = useNavigate();
  return (...paths) => {
    const path = openPath(paths);
    return path === undefined ? undefined : () => void navigate(path);
  };
}

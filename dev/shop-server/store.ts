import { randomUUID } from "node:crypto";
import type { AccountResponse } from "#shared/accounting/accounts.ts";
import type { ActivityEntry } from "#shared/accounting/activity-log.ts";
import type { ExpenseCategoryResponse, ExpenseResponse } from "#shared/accounting/expenses.ts";
import type { GstSettlementResponse } from "#shared/accounting/gst-settlements.ts";
import type { MoneyAccountResponse } from "#shared/accounting/money-accounts.ts";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import type { SupplierPaymentMethod } from "#shared/accounting/supplier-payments.ts";
import type { VoucherLineInput, VoucherListRow } from "#shared/accounting/vouchers.ts";
import type { PaymentResponse } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { Branch, BranchSharing, GstRegistration } from "#shared/commerce/branches.ts";
import type { BrandResponse } from "#shared/commerce/brands.ts";
import { BUYER_FIELDS } from "#shared/commerce/buyer-copies.ts";
import type { CategoryResponse } from "#shared/commerce/categories.ts";
import type { CommissionPayoutResponse } from "#shared/commerce/commission.ts";
import type { CommissionPlanResponse, CommissionPlanVersion } from "#shared/commerce/commission-plans.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { PurchaseReceiptResponse, ReceiptLineResponse } from "#shared/commerce/deliveries.ts";
import { NO_PAPER_DETAILS } from "#shared/commerce/document-fields.ts";
import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";
import type { InvoiceSeries } from "#shared/commerce/invoice-series.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import type { PurchaseAttachment } from "#shared/commerce/purchase-attachments.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import type { PurchaseReturnResponse } from "#shared/commerce/purchase-returns.ts";
import type { ReceiptResponse } from "#shared/commerce/receipts.ts";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import type { SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";
import type { PriceHistoryEntry, StockReason } from "#shared/commerce/stock.ts";
import type { StockTransfer } from "#shared/commerce/stock-transfers.ts";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import type { TagResponse } from "#shared/commerce/tags.ts";
import type { ItemBranchPrice, UnitResponse } from "#shared/commerce/units.ts";
import type { MessageSendResponse } from "#shared/messaging/messages.ts";
import type { GstType, SupplyKind } from "#shared/money/gst.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { recordOf } from "#shared/rules/record-of.ts";
import type { DeviceResponse } from "#shared/server/devices.ts";
import type { LoyaltyTransaction } from "#shared/settings/loyalty.ts";
import type { LedgerShare } from "#shared/settings/sharing.ts";
import type { RoleResponse } from "#shared/staff/team.ts";
import type { SyncSeriesMark, SyncTemplate } from "#shared/sync/tables.ts";
import type { ShopTemplate } from "#shared/templates/definition.ts";
import { Books } from "./books.ts";
import type { Member, Person, Session } from "./people.ts";
import { Table } from "./table.ts";
import type { SalesDocument } from "./trade/document.ts";
import type { Schedule } from "./trade/recurrence.ts";

export interface ItemPack {
  id: string;
  unitId: string;
  containsQty: string;
  containsUnitId: string;
  priceOverride: string | null;
  barcode: string | null;
}

type WorkedOutForItem =
  | "categoryName"
  | "branchSellingPrice"
  | "branchPrices"
  | "tierPrices"
  | "uom"
  | "stockFactor"
  | "priceUom"
  | "sellableUnits"
  | "priceFactorToStock"
  | "itemUnits"
  | "currentStock"
  | "stockByMrp"
  | "stockStatus"
  | "brand"
  | "imageUrl"
  | "tags"
  | "lastPurchasePrice"
  | "costBasis";

export interface ItemRow extends Omit<ItemWithCostResponse, WorkedOutForItem> {
  tierPrices: { tierId: string; price: string }[];
  branchPrices: ItemBranchPrice[];
  packs: ItemPack[];
  tagIds: string[];
  /** What was paid for one at the last delivery, without GST. */
  lastPurchasePrice?: string | null | undefined;
}

/** Stock that came in together. Quantities are whole thousandths of the item's stock unit. */
export interface StockLayer {
  id: string;
  itemId: string;
  branchId: string;
  batchSeq: number;
  origin: "purchase_receipt" | "opening_balance" | "adjustment" | "unbatched";
  received: number;
  remaining: number;
  /** What the remaining goods cost. */
  worth: string;
  unitCost: string;
  sellingPrice: string | null;
  receivedAt: string;
  expiryDate: string | null;
  supplierBatchNo: string | null;
  mrp: string | null;
  /** What these goods were part of before they came here: a batch of another branch, or none that was known. */
  partOf?: string;
}

/** What a movement took from one batch, below zero, or put into it. */
export interface StockDraw {
  layerId: string;
  quantity: number;
  worth: string;
}

export interface StockMovement {
  id: string;
  itemId: string;
  branchId: string;
  quantity: number;
  reason: StockReason;
  sourceType: string | null;
  sourceId: string | null;
  reference: string | null;
  note: string | null;
  createdAt: string;
  draws: StockDraw[];
}

export interface CustomerRow extends Omit<CustomerResponse, "tags" | "defaultPriceTierName"> {
  tagIds: string[];
}

/** Money taken for a bill or, below zero, given back. */
export interface BillPayment extends PaymentResponse {
  /** Where that was done and by whom, when not at the bill's own branch and by its maker. */
  branchId?: string;
  createdById?: string;
}

/** What is paid and due on a bill is read from the books. */
export interface BillRow extends Omit<BillDetailResponse, "amountPaid" | "balanceDue" | "payments"> {
  payments: BillPayment[];
  branchId: string;
  createdById: string;
  bankAccountId: string | null;
  number: { seriesCode: string; financialYear: string; seq: number } | null;
  /** The sale that is being issued named its day, whatever day it is here. */
  isDateSent?: boolean;
  /** Of the counter that made it, also when its number names none. */
  counterCode?: string | undefined;
  /** What its goods cost, by item. */
  costs: Record<string, string>;
}

export interface EstimateRow extends Omit<EstimateDetailResponse, "items">, SalesDocument {
  createdById: string;
}

export interface Device extends DeviceResponse {
  branchId: string;
  osVersion: string | null;
  idempotencyKey: string;
}

export interface Invitation {
  id: string;
  name: string;
  phone: string;
  email: string | null;
  roleId: string;
  branchId: string | null;
  invitedByName: string;
  expiresAt: string;
}

interface DeviceToken {
  deviceId: string;
  personId: string;
  tenantId: string;
  expiresAt: string;
}

interface Voidable {
  voidedAt?: string;
  voidedById?: string;
}

/** What a receipt settled is read from the books. */
export interface ReceiptRow
  extends Voidable,
    OfBranch<Omit<ReceiptResponse, "allocatedAmount" | "unallocatedAmount" | "allocations">> {
  moneyAccountId: string;
}

/** A payment to a supplier, as it was recorded. */
export interface SupplierPayment extends Voidable {
  id: string;
  number: string;
  supplierId: string;
  branchId: string;
  date: string;
  method: SupplierPaymentMethod;
  amount: string;
  reference: string | null;
  note?: string | null;
  voidReason?: string | null;
  moneyAccountId: string;
  status: ReceiptResponse["status"];
  createdById: string;
  createdAt: string;
}

/** A delivery with its tax as it was on the day it came. */
export interface Delivery extends OfBranch<Omit<PurchaseReceiptResponse, "lines">> {
  supplyKind: SupplyKind;
  lines: DeliveredLine[];
}

export interface DeliveredLine extends ReceiptLineResponse {
  /** Of the goods on that day, also where no GST was charged. */
  listedRate: string;
  gstRate: string;
  gstType: GstType;
  taxable: string;
  tax: string;
}

export interface Voucher extends Omit<VoucherListRow, "amount" | "journalEntryId" | "voidEntryId"> {
  lines: VoucherLineInput[];
  editCount: number;
  voidedAt: string | null;
}

/** A print layout with what it consists of. */
export interface Layout extends ShopTemplate {
  definition: unknown;
}

/** What a bill earns its salesperson, on the terms of the day on which it was issued. `id` is the bill's. */
export interface Commission {
  id: string;
  salespersonId: string;
  salespersonName: string;
  planName: string | null;
  /** Null where there was no plan that day: one that is given later is for later bills. */
  terms: CommissionPlanVersion | null;
  /** Null while the bill still has to be paid for it. */
  earnedAt: string | null;
  /** Earned only as long as nothing is due on the bill. */
  isOnPayment?: boolean;
  basis: string;
  rate: string | null;
  amount: string;
}

export type OfBranch<Row> = Row & { branchId: string; createdById: string };

/** One shop's data. Everything in it survives in the data file, so it holds nothing but plain values. */
export class Shop {
  readonly id: string;
  readonly organizationId: string;
  name: string;
  slug: string;

  readonly settings = new Table<{ id: string; key: string; value: unknown }>("setting");
  readonly fieldSettings = new Table<{
    id: string;
    fields: string[];
    hidden: string[];
    hiddenSections: string[];
  }>("field setting");
  readonly customFields = new Table<CustomFieldDefResponse>("field");
  readonly branches = new Table<Branch>("branch");
  readonly registrations = new Table<GstRegistration>("GST registration");
  sharing: BranchSharing = { items: "shared", customers: "shared", suppliers: "shared", itemPrice: "synced" };

  readonly roles = new Table<RoleResponse>("role");
  readonly members = new Table<Member>("person");
  readonly invitations = new Table<Invitation>("invitation");
  readonly devices = new Table<Device>("device");
  readonly readNotifications = new Map<string, string>();

  /** Who made a record and what was changed on it, by its id and newest first. */
  readonly trails = new Map<string, ActivityEntry[]>();

  readonly units = new Table<UnitResponse>("unit");
  readonly categories = new Table<CategoryResponse>("category");
  readonly tags = new Table<TagResponse>("tag");
  readonly brands = new Table<BrandResponse>("brand");
  readonly priceTiers = new Table<PriceTierResponse>("price tier");
  readonly items = new Table<ItemRow>("item");
  /** By item, in the order in which they came in. */
  readonly layers = new Map<string, StockLayer[]>();
  readonly movements = new Map<string, StockMovement[]>();
  readonly priceHistory = new Map<string, PriceHistoryEntry[]>();

  readonly customers = new Table<CustomerRow>(
    "customer",
    recordOf(BUYER_FIELDS, () => null),
  );
  /** Ids that counters gave to customers who were on file already. */
  readonly mergedCustomers = new Map<string, string>();
  readonly points: LoyaltyTransaction[] = [];
  /** How far the changes of returns have been looked through for points. */
  returnsSeenForPoints = 0;
  readonly savedAddresses = new Table<SavedAddressResponse>("address");
  readonly salespersons = new Table<SalespersonResponse>("salesperson");
  readonly moneyAccounts = new Table<MoneyAccountResponse>("money account");

  readonly invoiceSeries = new Table<InvoiceSeries>("invoice series");
  readonly bills = new Table<BillRow>("bill", NO_PAPER_DETAILS);
  readonly estimates = new Table<EstimateRow>("estimate", NO_PAPER_DETAILS);
  readonly layouts = new Table<Layout>("layout");
  readonly templates = new Table<Omit<SyncTemplate, "updatedAt">>("template");

  readonly returns = new Table<OfBranch<ReturnResponse>>("return");
  readonly receipts = new Table<ReceiptRow>("receipt");
  readonly suppliers = new Table<SupplierResponse>("supplier");
  /** Customers who are suppliers too: the supplier's id by the customer's. */
  readonly counterparties = new Map<string, string>();
  readonly purchaseOrders = new Table<OfBranch<PurchaseOrderResponse>>("purchase order");
  readonly goodsReceipts = new Table<Delivery>("goods receipt");
  readonly attachments = new Map<string, PurchaseAttachment[]>();
  readonly purchaseReturns = new Table<OfBranch<PurchaseReturnResponse> & Pick<Voidable, "voidedById">>(
    "purchase return",
  );
  readonly supplierPayments = new Table<SupplierPayment>("payment");
  readonly stockTransfers = new Table<OfBranch<StockTransfer>>("stock transfer");
  readonly expenseCategories = new Table<ExpenseCategoryResponse>("expense category");
  readonly expenses = new Table<OfBranch<ExpenseResponse>>("expense");
  readonly recurringExpenses = new Table<Schedule>("recurring expense");
  readonly commissionPlans = new Table<CommissionPlanResponse>("commission plan");
  /** The terms of each plan by the day from which they hold, newest first. */
  readonly commissionTerms = new Map<string, CommissionPlanVersion[]>();
  readonly commissions = new Table<Commission>("commission");
  /** How far the changes of bills have been looked through for commission. */
  billsSeenForCommission = 0;
  returnsSeenForCommission = 0;
  readonly commissionPayouts = new Table<CommissionPayoutResponse>("payout");
  readonly accounts = new Table<AccountResponse>("account");
  /** The account behind each posting role. */
  readonly postingRules = new Map<PostingRole, string>();
  readonly vouchers = new Table<Voucher>("voucher");
  /** Counters show what a customer owes and how far a bill is paid, so they hear of every entry. */
  readonly books = new Books(({ lines }) => {
    for (const { customerId, documentId } of lines) {
      if (this.customers.get(customerId)) this.customers.touch(customerId ?? "");
      if (this.bills.get(documentId)) this.bills.touch(documentId ?? "");
    }
  });
  readonly gstSettlements = new Table<GstSettlementResponse>("GST settlement");
  /** The public link of an invoice or an estimate, by its id. */
  readonly documentLinks = new Map<string, { shareUrl: string; expiresAt: string }>();
  readonly ledgerShares = new Table<LedgerShare>("share link");
  readonly messages = new Table<MessageSendResponse & { documentId: string }>("message");
  /** The next sequence of each series. */
  readonly sequences = new Map<string, number>();
  /** Series that have issued a number; a first number can be set only for the others. */
  readonly usedSeries = new Map<string, true>();
  /** The letters on documents of counters that these books don't know, by the counter's id. */
  readonly strangeCodes = new Map<string, string>();
  readonly seriesMarks = new Table<Omit<SyncSeriesMark, "updatedAt">>("series");
  /** What an idempotency key, or a counter's own number, has already become. */
  readonly done = new Map<string, string>();

  constructor(name: string, slug: string, id: string = randomUUID(), organizationId: string = randomUUID()) {
    this.name = name;
    this.slug = slug;
    this.id = id;
    this.organizationId = organizationId;
  }
}

/** The whole server: its accounts, who is signed in, and the shops. */
export class Practice {
  serverId: string = randomUUID();
  readonly people = new Table<Person>("person");
  readonly sessions = new Map<string, Session>();
  /** Names by phone number, of people who have yet to prove that the number is theirs. */
  readonly signups = new Map<string, string>();
  readonly shops = new Map<string, Shop>();
  readonly deviceTokens = new Map<string, DeviceToken>();
  /** Photos and attachments by key, as data addresses. */
  readonly uploads = new Map<string, string>();
  recoveryCodeHash = "";

  /** The shop that the server was set up with. */
  get shop(): Shop {
    const [shop] = this.shops.values();
    if (!shop) throw new Error("No shop has been set up on this server");
    return shop;
  }
}

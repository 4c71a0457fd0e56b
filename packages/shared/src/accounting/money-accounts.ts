/*
 * Defines the records of the accounts that hold a shop's money, and decides which of them a
 * payment or an invoice uses. Schemas check what is created, updated, routed and sent back. The
 * choice runs in steps: direction and method give the allowed kinds, these and the branch narrow
 * the accounts, and routing then picks one from that narrowed list. Invoices reuse the same
 * narrowing, so a change to eligibility reaches both payments and printed bank details.
 */
import { z } from "zod";
import { optionalText, PAYMENT_METHODS, trimmed, Uuid } from "#shared/commerce/fields.ts";
import { recordOf } from "#shared/rules/record-of.ts";
import { AccountCodeSchema } from "./account-code.ts";

/** `clearing` is a card machine or gateway that pays the bank later, less its fee. */
export const MONEY_ACCOUNT_KINDS = ["cash", "bank", "clearing", "wallet"] as const;
export const MoneyAccountKindSchema = z.enum(MONEY_ACCOUNT_KINDS);
export type MoneyAccountKind = z.infer<typeof MoneyAccountKindSchema>;

/** The group of the chart of accounts that each kind is filed under. */
export const MONEY_ACCOUNT_PARENT_CODES: Record<MoneyAccountKind, string> = {
  cash: "1100",
  bank: "1200",
  clearing: "1250",
  wallet: "1250",
};

export const MONEY_BANK_ACCOUNT_TYPES = ["current", "savings", "od", "cc"] as const;
export const MoneyBankAccountTypeSchema = z.enum(MONEY_BANK_ACCOUNT_TYPES);
export type MoneyBankAccountType = z.infer<typeof MoneyBankAccountTypeSchema>;

/**
 * Trimming comes before the length and pattern checks, so outer spaces do no harm. Both sides of
 * the @ need at least two characters: "shop@b" is refused.
 */
export const UpiId = z
  .string()
  .trim()
  .max(80)
  .regex(/^[A-Za-z0-9._-]{2,}@[A-Za-z0-9.-]{2,}$/, "must look like name@bank");

/**
 * Shared by create and update. The `nullish` fields accept null as well as being left out, so both
 * forms reach the caller and can be told apart.
 */
const detailFields = {
  name: trimmed(80).min(1),
  bankName: optionalText(80),
  accountName: optionalText(120),
  accountNumber: trimmed(30).min(4).nullish(),
  ifsc: z
    .string()
    .trim()
    .toUpperCase()
    .regex(/^[A-Z]{4}0[A-Z0-9]{6}$/, "must be an 11-character IFSC")
    .nullish(),
  bankAccountType: MoneyBankAccountTypeSchema.nullish(),
  upiId: UpiId.nullish(),
  showOnInvoice: z.boolean().optional(),
  isInvoiceDefault: z.boolean().optional(),
  branchId: Uuid.nullish(),
};

export const CreateMoneyAccountSchema = z.object({
  kind: MoneyAccountKindSchema,
  ...detailFields,
  code: AccountCodeSchema.optional(),
  parentId: Uuid.optional(),
  description: optionalText(500),
});
export type CreateMoneyAccount = z.infer<typeof CreateMoneyAccountSchema>;

/**
 * Leaves out `kind`, `code` and `parentId`. Since `z.object` drops keys it does not know, sending
 * one of them with an update raises no error and has no effect on the parsed result.
 */
export const UpdateMoneyAccountSchema = z.object({
  ...detailFields,
  name: detailFields.name.optional(),
  isActive: z.boolean().optional(),
});

/**
 * Up to ten digits before the point and two after it, with no plus sign and no separators:
 * "-1200.50" passes, "1200.505" and "1,200" do not.
 */
const SIGNED_AMOUNT = /^-?\d{1,10}(\.\d{1,2})?$/;

export const MoneyOpeningBalanceSchema = z.object({
  amount: z.string().regex(SIGNED_AMOUNT, "must be a rupee amount like 5000 or -1200.50"),
  asOf: z.iso.date(),
});

/** A money account as the settings bundle carries it. */
export const MoneyAccountBundleSchema = z.object({
  id: Uuid,
  kind: MoneyAccountKindSchema,
  code: z.string(),
  name: z.string(),
  bankName: z.string().nullable(),
  accountName: z.string().nullable(),
  accountNumber: z.string().nullable(),
  ifsc: z.string().nullable(),
  bankAccountType: MoneyBankAccountTypeSchema.nullable(),
  upiId: z.string().nullable(),
  showOnInvoice: z.boolean(),
  isInvoiceDefault: z.boolean(),
  branchId: Uuid.nullable(),
  isActive: z.boolean(),
  isSystem: z.boolean(),
});
export type MoneyAccountBundle = z.infer<typeof MoneyAccountBundleSchema>;

export const MoneyAccountResponseSchema = MoneyAccountBundleSchema.extend({
  // An overdrawn bank account stands below zero.
  balance: z.string().regex(SIGNED_AMOUNT).optional(),
  hasOpeningBalance: z.boolean().optional(),
});
export type MoneyAccountResponse = z.infer<typeof MoneyAccountResponseSchema>;

export const MONEY_IN_METHODS = PAYMENT_METHODS;
export const MONEY_OUT_METHODS = ["cash", "upi", "bank_transfer", "card", "cheque"] as const;
export type MoneyDirection = "in" | "out";
/**
 * The set removes methods found in both lists. It keeps first appearances, so the outgoing methods
 * come first, in their own order.
 */
export const MONEY_METHODS = [...new Set([...MONEY_OUT_METHODS, ...MONEY_IN_METHODS])];
export type MoneyMethod = (typeof MONEY_METHODS)[number];

/** The account of each method. */
const routesBy = <Method extends MoneyMethod>(methods: readonly Method[]) =>
  z.object(recordOf(methods, () => Uuid.nullish()));
/**
 * Each direction has its own list of methods, so a route is checked against the methods of its
 * direction only. A method may be absent or null, which leaves it unrouted.
 */
export const MoneyRouteSetSchema = z.object({
  in: routesBy(MONEY_IN_METHODS).optional(),
  out: routesBy(MONEY_OUT_METHODS).optional(),
});
export type MoneyRouteSet = z.infer<typeof MoneyRouteSetSchema>;

export const MoneyRoutingSchema = z.object({
  shop: MoneyRouteSetSchema.optional(),
  branches: z.record(Uuid, MoneyRouteSetSchema).optional(),
});
export type MoneyRouting = z.infer<typeof MoneyRoutingSchema>;

export function eligibleMoneyAccountKinds(
  direction: MoneyDirection,
  method: MoneyMethod,
): readonly MoneyAccountKind[] {
  // The direction does not matter for cash: it moves only through a cash account, and no other
  // method does.
  if (method === "cash") return ["cash"];
  // A clearing account takes money in but cannot pay any out.
  return direction === "in" ? ["bank", "clearing", "wallet"] : ["bank", "wallet"];
}

/** The accounts that a branch may use: no other branch keeps them for itself. Whoever chooses one chooses among these. */
export function eligibleMoneyAccounts<Account extends MoneyAccountBundle>(
  accounts: readonly Account[],
  branchId: string | null | undefined,
  direction: MoneyDirection,
  method: MoneyMethod,
): Account[] {
  const kinds = eligibleMoneyAccountKinds(direction, method);
  // The branch rule is skipped when either side names no branch. A shop-wide account therefore
  // serves every branch, and a caller without a branch sees the accounts of all of them.
  return accounts.filter(
    (account) =>
      account.isActive &&
      kinds.includes(account.kind) &&
      (!account.branchId || !branchId || account.branchId === branchId),
  );
}

/** The account that a payment goes to unless the user picks another. */
export function resolveMoneyAccount<Account extends MoneyAccountBundle>(
  accounts: readonly Account[],
  routing: MoneyRouting | null | undefined,
  branchId: string | null | undefined,
  direction: MoneyDirection,
  method: MoneyMethod,
): Account | null {
  // Routes are looked up in this list and not in `accounts`, so a route to an inactive account, a
  // wrong kind or another branch's account is passed over instead of followed.
  const eligible = eligibleMoneyAccounts(accounts, branchId, direction, method);
  const routedBy = (routes: MoneyRouteSet | undefined) => {
    // The two directions have different method keys, so the type is widened to allow a lookup by
    // any method. A missing route reads as undefined, which matches no id.
    const byMethod: Partial<Record<MoneyMethod, string | null>> = routes?.[direction] ?? {};
    return eligible.find(({ id }) => id === byMethod[method]);
  };
  // Every method but cash prefers a bank, even where clearing accounts and wallets are eligible as
  // well.
  const kind = method === "cash" ? "cash" : "bank";
  const isUsual = (account: Account) => account.isSystem && account.kind === kind;
  // The order is the rule: the branch's route, the shop's route, the system account of the usual
  // kind, any account of that kind, then the first eligible one. For a card receipt with no usable
  // route, a system bank wins over a card machine listed before it. The result is null only when
  // all of these fail and no system account of that kind exists.
  return (
    (branchId && routedBy(routing?.branches?.[branchId])) ||
    routedBy(routing?.shop) ||
    eligible.find(isUsual) ||
    eligible.find((account) => account.kind === kind) ||
    eligible[0] ||
    // Where none fits, the money is booked all the same.
    accounts.find(isUsual) ||
    null
  );
}

/** The bank accounts that the invoices of a branch may name; without a branch, those of the whole shop. */
export const invoiceBankAccounts = <Account extends MoneyAccountBundle>(
  accounts: readonly Account[],
  branchId: string | null | undefined,
): Account[] =>
  eligibleMoneyAccounts(accounts, branchId, "in", "upi").filter(
    ({ kind, showOnInvoice, accountNumber }) => kind === "bank" && showOnInvoice && Boolean(accountNumber),
  );

/**
 * The default is sought only among accounts that can be printed, so one that is hidden, has no
 * number or belongs to another branch gives way to the first printable account in list order. With
 * none left the result is null.
 */
export function invoiceBankAccount<Account extends MoneyAccountBundle>(
  accounts: readonly Account[],
  branchId: string | null | undefined,
): Account | null {
  const printable = invoiceBankAccounts(accounts, branchId);
  return printable.find((account) => account.isInvoiceDefault) ?? printable[0] ?? null;
}

import { useRef } from "react";
import { afterEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { ALL_BRANCHES, BRANCH_HEADER } from "#shared/server/headers.ts";
import { apiConfig } from "#ui/api/client.ts";
import { useCreateAccount } from "#ui/data/accounting.ts";
import { useCreateBranch } from "#ui/data/branches.ts";
import { useCreateCommissionPlan, usePayCommission } from "#ui/data/commission.ts";
import { useCreateExpense, useCreateExpenseCategory, useRecordRecurringExpense } from "#ui/data/expenses.ts";
import { useCreateMoneyAccount } from "#ui/data/money-accounts.ts";
import { useNewBrand, useNewCategory, useNewTag } from "#ui/data/properties.ts";
import { useCreatePurchaseOrder, usePayForDelivery, useReceiveGoods } from "#ui/data/purchasing.ts";
import { useCreatePurchaseReturn } from "#ui/data/purchasing-returns.ts";
import { useCreateReturn } from "#ui/data/sales-returns.ts";
import { useCreateSalesperson } from "#ui/data/salespersons.ts";
import { useCreateSavedAddress } from "#ui/data/saved-addresses.ts";
import { useInviteUser } from "#ui/data/team.ts";
import { useCreateStockTransfer } from "#ui/stock/transfers/queries.ts";
import { openPage } from "#ui/testing/test-page.tsx";

/**
 * Taken when the module loads, before a test replaces it, so that each test can hand the real one
 * back.
 */
const serverFetch = apiConfig.fetch;
afterEach(() => {
  apiConfig.fetch = serverFetch;
});

type Sent = Record<string, unknown>;
const DAY = "2026-06-10";
/**
 * The shape of a paged list; the null cursor says that no page follows.
 */
const page50 = (items: Sent[]): unknown => ({ items, nextCursor: null });
/**
 * For the lists that the server sends as a bare array.
 */
const itself = (items: Sent[]): unknown => items;
const line = { itemId: "i1", quantity: "2", unitCost: "10.00" };

/** Each thing that can be made, what is changed in it after the silence, and how the server lists what there is. */
const THINGS: [string, () => { mutate: (input: never) => void }, Sent, Sent, typeof itself][] = [
  [
    "expense",
    useCreateExpense,
    { expenseDate: DAY, categoryId: "c1", totalAmount: "500" },
    { notes: "May" },
    page50,
  ],
  [
    "expense category",
    useCreateExpenseCategory,
    { name: "Rent", color: "#111111" },
    { color: "#222222" },
    itself,
  ],
  [
    "expense of a schedule",
    useRecordRecurringExpense,
    { id: "r1", input: { totalAmount: "500", expenseDate: DAY } },
    { input: { totalAmount: "600", expenseDate: DAY } },
    (payments) => ({ payments }),
  ],
  ["salesperson", useCreateSalesperson, { name: "Asha", phone: "9876543210" }, { name: "Asha Rao" }, page50],
  [
    "commission plan",
    useCreateCommissionPlan,
    { name: "Two", type: "flat", flatAmount: "2" },
    { flatAmount: "3" },
    page50,
  ],
  ["payout", usePayCommission, { salespersonId: "s1", amount: "100", paidAt: DAY }, { memo: "June" }, page50],
  ["account", useCreateAccount, { name: "Petrol", code: "6100" }, { code: "6200" }, page50],
  ["money account", useCreateMoneyAccount, { name: "Till", kind: "cash" }, { kind: "bank" }, itself],
  ["saved address", useCreateSavedAddress, { name: "Godown", city: "Pune" }, { city: "Nashik" }, page50],
  ["invitation", useInviteUser, { phone: "9876543210", roleId: "r1" }, { roleId: "r2" }, page50],
  ["brand", useNewBrand, { name: "Annavelu", note: "a" }, { note: "b" }, itself],
  ["category", useNewCategory, { name: "Spices", color: "#111111" }, { color: "#222222" }, itself],
  ["tag", useNewTag, { name: "Diwali", color: "#111111" }, { color: "#222222" }, itself],
  [
    "branch",
    useCreateBranch,
    { name: "Kochi", registrationId: "g1" },
    { name: "Kochi Fort" },
    (branches) => ({ branches, registrations: [] }),
  ],
  [
    "order",
    useCreatePurchaseOrder,
    { supplierId: "s1", poDate: DAY, lines: [line] },
    { notes: "soon" },
    page50,
  ],
  [
    "delivery",
    useReceiveGoods,
    { supplierId: "s1", purchaseOrderId: null, receivedAt: DAY, lines: [line] },
    { notes: "wet" },
    page50,
  ],
  [
    "payment beside a delivery",
    usePayForDelivery,
    { purchaseReceiptId: "g1", supplierId: "s1", amount: "100" },
    { amount: "200" },
    page50,
  ],
  [
    "debit note",
    useCreatePurchaseReturn,
    { purchaseReceiptId: "g1", lines: [line] },
    { note: "broken" },
    page50,
  ],
  [
    "return",
    () => useCreateReturn(async () => {}),
    { billId: "b1", lines: [line] },
    { reason: "broken" },
    page50,
  ],
  ["transfer", useCreateStockTransfer, { toBranchId: "b2", lines: [line] }, { note: "van" }, page50],
];

/** The server does its work, and the first answer is lost. It gives back the first record for a repeated key. */
function losesOneAnswer(list: typeof itself) {
  // Records by idempotency key. The test gets this map back and counts it.
  const made = new Map<string, Sent>();
  let isLost = false;
  apiConfig.fetch = async (path, { method, body, headers } = {}) => {
    // Builds a new Response for each request, since a body can be read only once.
    const answer = (data: unknown) => Response.json({ success: true, data });
    // Another branch is in view than the one that paid it.
    const isUnseen = /payouts/.test(String(path)) && new Headers(headers).get(BRANCH_HEADER) !== ALL_BRANCHES;
    // Whatever is not a POST is a read: the user and the settings get an empty object, and any
    // other path gets the list of what was made.
    if (method !== "POST")
      return /\/me$|settings/.test(String(path))
        ? answer({})
        : answer(list(isUnseen ? [] : [...made.values()]));
    // The key is taken out, so that it does not end up as a field of the record.
    const { idempotencyKey, ...sent } = JSON.parse(String(body));
    // A request without a key gets a random id, so a hook that sends none would leave two records
    // and fail the test.
    const id = idempotencyKey ?? crypto.randomUUID();
    // What was left empty stands in its record all the same.
    const empty = { invoiceCode: null, notes: null, note: null, reason: null };
    // A known id gives back the first record and ignores the new input: an expense sent again with
    // the note "May" keeps its empty notes. What was sent is spread last, so a money account keeps
    // its own kind, "cash", over the default.
    const record = made.get(id) ?? { id, kind: "invitation", lineCount: 1, ...empty, ...sent };
    made.set(id, record);
    // Comes after the record is stored: the work is done and only the answer is missing.
    if (!isLost) {
      isLost = true;
      // Fetch rejects with a TypeError when the network fails, so the hook sees a lost connection
      // and not a refusal.
      throw new TypeError("Failed to fetch");
    }
    // The payouts path wraps its record; the others send it bare.
    return answer(String(path).endsWith("payouts") ? { payout: record } : record);
  };
  return made;
}

interface FormProps {
  useCreate: (typeof THINGS)[number][1];
  /**
   * The inputs in the order of the clicks, one for each.
   */
  tries: Sent[];
}

function Form({ useCreate, tries }: FormProps) {
  // The table's type promises only mutate, so the error flag is added by a cast.
  const { mutate, isError } = useCreate() as ReturnType<typeof useCreate> & { isError: boolean };
  // A copy in a ref: it outlasts the renders, and taking from it leaves the test's own array
  // whole.
  const left = useRef([...tries]);
  return (
    <button type="button" onClick={() => mutate(left.current.shift() as never)}>
      {isError ? "Save again" : "Save"}
    </button>
  );
}

test.each(THINGS)(
  "a new %s whose answer was lost is one record, also after a change",
  async (_, useCreate, first, change, list) => {
    const made = losesOneAnswer(list);
    // The change replaces whole fields. For the expense of a schedule that is all of its input,
    // which is why the change repeats the date.
    const element = <Form useCreate={useCreate} tries={[first, { ...first, ...change }]} />;
    await openPage("/form", {}, [{ path: "/form", element }]);
    // Without the exact match, "Save" would also find "Save again".
    await page.getByRole("button", { name: "Save", exact: true }).click();
    // This label appears only after the error, so the click waits until the first try has failed.
    await page.getByRole("button", { name: "Save again" }).click();
    await expect.element(page.getByRole("dialog", { name: /Already saved/ })).toBeVisible();
    // Checked after the dialog is there, when the second try has been dealt with.
    expect(made.size).toBe(1);
  },
);

/**
 * One line with the field names of returns, deliveries and transfers together, so that the same
 * goods fit all three hooks.
 */
const goods = (quantity: string) => ({
  lines: [
    {
      billItemId: "l1",
      itemName: "coffee",
      itemId: "i1",
      name: "coffee",
      quantity,
      quantityReceived: quantity,
    },
  ],
});

// The first figure is what was saved, the second is what the form now asks for, neither their sum
// nor their difference: 24 received and then 2 gives "Saved: 24 coffee. Receive 2 more?".
test.each<[string, (typeof THINGS)[number][1], Sent, Sent]>([
  ["Saved: 1 coffee. Take back 2 more?", () => useCreateReturn(async () => {}), goods("1"), goods("2")],
  ["Saved: 24 coffee. Receive 2 more?", useReceiveGoods, goods("24"), goods("2")],
  ["Saved: 24 coffee. Send 2 more?", useCreateStockTransfer, goods("24"), goods("2")],
  ["Saved: ₹700.00. Record ₹70.00 more?", usePayForDelivery, { amount: "700" }, { amount: "70" }],
  ["Saved: ₹10.00. Record ₹12.00 more?", usePayCommission, { amount: "10" }, { amount: "12" }],
])("what a second one would add is said in figures: %s", async (told, useCreate, first, then) => {
  losesOneAnswer(page50);
  const element = <Form useCreate={useCreate} tries={[first, then]} />;
  await openPage("/form", {}, [{ path: "/form", element }]);
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await page.getByRole("button", { name: "Save again" }).click();
  await expect.element(page.getByRole("dialog")).toHaveTextContent(told);
});

/*
 * Checks the chart sections, the choice of parent groups, the money kinds of a group and the fit
 * of posting rules on small charts made by hand. `account` and `group` fill in defaults that a
 * test can override and use the name as id, so expected results are short lists of ids.
 */
import { expect, test } from "vitest";
import type { AccountType, BalanceDirection } from "./accounts.ts";
import { chartOfAccountsSections, moneyKindsForGroup, parentGroupChoices } from "./chart-of-accounts.ts";
import { postingRuleAccountFits } from "./posting-rules.ts";
import type { TaxHead } from "./tax-heads.ts";

const plain = {
  ...{ type: "asset" as AccountType, taxHead: null as TaxHead | null, isActive: true, isSystem: false },
  code: "",
};
const money = { balance: "0.00", direction: "debit" as BalanceDirection };
const account = (name: string, parentId: string | null, more: Partial<typeof plain & typeof money> = {}) => ({
  ...{ id: name, name, parentId, isGroup: false, ...plain, ...money },
  ...more,
});
const group = (name: string, parentId: string | null, more: Partial<typeof plain & typeof money> = {}) => ({
  ...account(name, parentId, more),
  isGroup: true,
});

/**
 * Flattens each section to strings: a header with key, total and side, then one id per item with a
 * ">" for each level of depth. Income comes before assets because of the type order passed in.
 */
function sections(...accounts: ReturnType<typeof account>[]) {
  return chartOfAccountsSections(accounts, ["income", "asset"]).map((section) => [
    `${section.key} ${section.total} ${section.direction}`,
    ...section.items.map(({ account, depth }) => `${">".repeat(depth)}${account.id}`),
  ]);
}

test("the chart: groups first, a group that only repeats its account folded away", () => {
  // Same name as its group but another id, so the result shows that the account stays and the
  // group goes.
  const freight = { ...account("freight-out", "freight"), name: "freight" };
  const chart = [
    account("suspense", "gone", { balance: "5.00" }),
    group("assets", null, { balance: "90.00" }),
    group("banks", "assets"),
    account("main", "banks"),
    account("second", "banks"),
    group("freight", "assets"),
    freight,
    group("tills", "assets"),
    account("till", "tills"),
    account("sales", null, { type: "income", balance: "7.00", direction: "credit" }),
  ];
  // "suspense" names a parent that is not in the chart, so it lands among the loose assets.
  // "tills" also holds a single account, but the names differ, so it is not folded. The 90.00 is
  // the group's own balance, not a sum of the accounts below.
  expect(sections(...chart)).toEqual([
    ["type:income 7.00 credit", "sales"],
    ["assets 90.00 debit", "banks", ">main", ">second", "freight-out", "tills", ">till"],
    ["type:asset 5.00 debit", "suspense"],
  ]);
});

test("accounts without a group are totalled by their sides", () => {
  const cash = account("cash", null, { balance: "5000.00" });
  const overdrawn = (balance: string) => account("bank", null, { balance, direction: "credit" });
  // The first account gives the side: 5000.00 debit less 2000.00 credit leaves 3000.00 debit; less
  // 8000.00 it is -3000.00, shown as 3000.00 credit.
  expect(sections(cash, overdrawn("2000.00"))[0]?.[0]).toBe("type:asset 3000.00 debit");
  expect(sections(cash, overdrawn("8000.00"))[0]?.[0]).toBe("type:asset 3000.00 credit");
});

test("an account is filed under a group of its own kind, never under itself", () => {
  const chart = [
    group("assets", null),
    group("banks", "assets"),
    group("foreign", "banks"),
    group("closed", "assets", { isActive: false }),
    group("tax", "assets", { taxHead: "input_igst" }),
    group("late", "tax"),
    group("income", null, { type: "income" }),
  ];
  const choices = (editing: (typeof chart)[number] | null) =>
    parentGroupChoices(chart, editing).map(({ account, depth }) => `${depth} ${account.id}`);
  expect(choices(null)).toEqual([...["0 assets", "1 banks", "2 foreign", "1 tax", "2 late", "0 income"]]);
  // "foreign" drops out with "banks", which it stands under. "tax" has another tax head and is not
  // offered, yet the walk goes on below it, so "late" keeps its depth of 2.
  expect(choices(group("banks", "assets"))).toEqual(["0 assets", "2 late"]);
});

test("which groups hold money accounts, whatever their codes are by now", () => {
  const standard = { isSystem: true };
  const chart = [
    group("assets", null, standard),
    // Somebody has given the cash group the bank's old code.
    group("cash", "assets", { ...standard, code: "1200" }),
    group("bank", "assets", { ...standard, code: "1999" }),
    group("foreign", "bank"),
    group("cards", "assets", { ...standard, code: "1250" }),
    account("till", "cash", standard),
    account("main", "bank", standard),
    account("dollars", "foreign"),
  ];
  const money = [
    ...[{ id: "dollars", kind: "bank", isSystem: false } as const, { id: "till", kind: "cash" } as const],
    { id: "main", kind: "bank" } as const,
  ].map((one) => ({ isSystem: true, ...one }));
  const kindsOf = (id: string | null) => moneyKindsForGroup(chart, money, id);
  // The bank group is found through "main", though "cash" now carries code 1200. "foreign" is no
  // system group, so the walk goes on up to "bank". With no clearing or wallet account in the
  // shop, "cards" is found by its code 1250.
  expect(["cash", "bank", "foreign", "cards", "assets", null].map(kindsOf)).toEqual([
    ...[["cash"], ["bank"], ["bank"], ["clearing", "wallet"], [], []],
  ]);
  // Each group is the other's parent; the walk up has to end all the same.
  const loop = [group("a", "b"), group("b", "a")];
  expect(moneyKindsForGroup(loop, [], "a")).toEqual([]);
});

test("a posting rule moves within its kind of account", () => {
  const cash = account("cash", null);
  const cgst = account("cgst", null, { type: "liability", taxHead: "output_cgst" });
  const fits = (role: "cash" | "output_cgst", current: typeof cash, more: Parameters<typeof account>[2]) =>
    postingRuleAccountFits(role, current, account("other", null, more));
  // The replacement has to be active and match in both type and tax head; having no tax head does
  // not match "output_cgst".
  expect([
    fits("cash", cash, {}),
    fits("cash", cash, { isActive: false }),
    fits("cash", cash, { type: "liability" }),
    fits("cash", cash, { taxHead: "input_cgst" }),
    fits("output_cgst", cgst, { type: "liability", taxHead: "output_cgst" }),
    fits("output_cgst", cgst, { type: "liability", taxHead: "output_sgst" }),
    fits("output_cgst", cgst, { type: "liability" }),
  ]).toEqual([true, false, false, false, true, false, false]);
  expect(postingRuleAccountFits("cash", cash, group("other", null))).toBe(false);
});

import { QueryClient } from "@tanstack/react-query";
import { expect, onTestFinished, test } from "vitest";
import { NEVER_SENT_HEADER } from "#shared/server/headers.ts";
import { apiConfig } from "#ui/api/client.ts";
import { rice } from "../lines/cart.fixture.ts";
import { blankCharge } from "../lines/charges.ts";
import { cartLineFromItem } from "../lines/line.ts";
import type { Till } from "../reckoning/till.ts";
import { cartTotals } from "../reckoning/totals.ts";
import type { OpenBill } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";
import { billRequest } from "./requests.ts";
import { type BillOrder, saveRoad } from "./save-road.ts";

const refusal = { success: false, error: { code: "CONFLICT", message: "No" } };

const ANSWERS = {
  refused: () => Response.json(refusal, { status: 409 }),
  failed: () => Response.json(refusal, { status: 500 }),
  "never sent": () => new Response(null, { status: 503, headers: { [NEVER_SENT_HEADER]: "1" } }),
  silence: () => Promise.reject(new TypeError("Failed to fetch")),
};

const ANSWER_KINDS = ["refused", "failed", "never sent", "silence"] as const;

const NOTHING = null;
const DRAFT_SENT = { billId: null, isIssuing: false };
const DRAFT_THERE = { billId: "b1", isIssuing: false };
const UNANSWERED = { billId: "b1", isIssuing: true };
const DRAFT_UNANSWERED = { billId: null, isIssuing: true };

const [CREATE, CHANGE, ISSUE, READ] = [
  "POST /bills",
  "PATCH /bills/b1",
  "POST /bills/b1/finalize",
  "GET /bills/b1",
];

/** Saves a sale that has come so far already, while one request ends badly. */
async function follow(
  save: "invoice" | "draft",
  sent: OpenBill["sent"],
  fails: string | undefined,
  answer: keyof typeof ANSWERS,
  {
    isBehind = false,
    content = {},
    hear = () => {},
  }: { isBehind?: boolean; content?: Partial<OpenBill>; hear?: (message: string) => void } = {},
) {
  const fetch = apiConfig.fetch;
  const lines = [cartLineFromItem(rice)];
  const id = openBills.add("pos", { lines }) ?? "";
  onTestFinished(() => {
    apiConfig.fetch = fetch;
    openBills.close(id);
  });
  openBills.patch(id, { ...content, sent });
  const totals = cartTotals(lines, { roundOff: true });
  const draft = { ...totals, id: "b1", status: "draft", items: lines, payments: [] };
  apiConfig.fetch = async (input, init) => {
    const route = `${init?.method ?? "GET"} ${new URL(String(input), "http://shop").pathname.replace("/api/v1", "")}`;
    if (route === fails) return ANSWERS[answer]();
    const status = route === ISSUE ? "finalized" : "draft";
    return Response.json({ success: true, data: { ...draft, status } });
  };
  const made = async () => ({ number: { number: "C1-7" }, totals });
  const offlineBilling = { supported: true, noteIssue: async () => false, finalize: made, saveDraft: made };
  const device = {
    supported: true,
    state: async () => ({ enrolled: true, seriesCode: "C1", sync: { isBehind } }),
  };
  const till = { queryClient: new QueryClient(), platform: { offlineBilling, device } } as unknown as Till;
  const road = saveRoad(till, {
    settings: { moneyAccounts: [], bank: { showOnInvoiceByDefault: false } },
    stock: { outOfStockPolicy: "allow", canOverrideStock: true },
    policy: { allowWalkInCredit: true },
  } as never);
  const bill = openBills.find(id) as OpenBill;
  const order = {
    bill,
    request: billRequest({ content: bill, cartDiscount: "0" }),
    offline: () => ({
      ...{
        lines,
        totals,
        payments: [{ method: "cash", amount: "100" }],
        party: { customerId: null, name: "", phone: "" },
        notes: "",
      },
      ...{ lineFields: [], billFields: [], document: null, salespersonId: "" },
    }),
  } as unknown as BillOrder;
  const saved = save === "draft" ? road.saveDraftBill(order) : road.issueBill(order);
  const outcome = await saved.then(
    ({ where }) => where,
    ({ message }) => {
      hear(message);
      return /issued/.test(message) ? "in doubt" : "told";
    },
  );
  return { outcome, isIssuing: openBills.find(id)?.sent?.isIssuing ?? false };
}

const TOLD = "told";
const HERE = "counter";
const DOUBT = "in doubt";

test.each([
  // The request that ends badly, and what follows when it is refused, fails, is never sent or has no answer.
  ["invoice", NOTHING, CREATE, [TOLD, TOLD, HERE, HERE]],
  ["invoice", DRAFT_SENT, CREATE, [TOLD, TOLD, HERE, HERE]],
  ["invoice", DRAFT_THERE, CHANGE, [TOLD, TOLD, HERE, HERE]],
  ["invoice", NOTHING, ISSUE, [TOLD, DOUBT, HERE, DOUBT]],
  ["invoice", DRAFT_THERE, ISSUE, [TOLD, DOUBT, HERE, DOUBT]],
  ["invoice", UNANSWERED, READ, [TOLD, DOUBT, DOUBT, DOUBT]],
  ["invoice", UNANSWERED, CHANGE, [TOLD, DOUBT, DOUBT, DOUBT]],
  ["invoice", UNANSWERED, ISSUE, [TOLD, DOUBT, DOUBT, DOUBT]],
  ["invoice", DRAFT_UNANSWERED, CREATE, [TOLD, DOUBT, DOUBT, DOUBT]],
  ["draft", NOTHING, CREATE, [TOLD, DOUBT, HERE, DOUBT]],
  ["draft", DRAFT_THERE, CHANGE, [TOLD, DOUBT, HERE, DOUBT]],
  ["draft", UNANSWERED, READ, [TOLD, DOUBT, DOUBT, DOUBT]],
  ["draft", DRAFT_UNANSWERED, CREATE, [TOLD, DOUBT, DOUBT, DOUBT]],
] as const)("a sale saved as %s after %j, when %s ends badly", async (save, sent, fails, expected) => {
  for (const [at, answer] of ANSWER_KINDS.entries()) {
    const outcome = expected[at];
    // Whoever saves it again goes on in doubt, also after a restart.
    const isIssuing = outcome === DOUBT || (sent?.isIssuing ?? false);
    expect([answer, await follow(save, sent, fails, answer)]).toEqual([answer, { outcome, isIssuing }]);
  }
});

const CHARGED: Partial<OpenBill> = { charges: [{ ...blankCharge(), label: "Delivery", amount: "20" }] };
const SAVED_DRAFT = { saved: { kind: "draft", id: "b1", number: "D-1" } } as unknown as Partial<OpenBill>;

test.each([
  ["a plain sale is made here", {}, CREATE, ""],
  ["one that the counter cannot make by itself waits", CHARGED, CREATE, "does not know all numbers"],
  ["so does a saved draft", SAVED_DRAFT, ISSUE, "does not know all numbers"],
])("while the server would give a number that a customer holds, %s", async (_, content, fails, says) => {
  const heard: string[] = [];
  const hear = (message: string) => void heard.push(message);
  await follow("invoice", NOTHING, fails, "never sent", { isBehind: true, content, hear });
  expect(heard).toEqual(says ? [expect.stringContaining(says)] : []);
});

/*
 * Tests the GSTR-1 report against the books, through real sales, returns, voids and changes of
 * settings. The tests share one shop and run from top to bottom, so the settings and bills of one
 * carry over to the next; the change of scheme comes last.
 */
import { expect, test } from "vitest";
import type { ReturnableBill } from "#shared/commerce/sales-returns.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { Gstr1Response, Gstr1Section } from "#shared/reports/gstr1.ts";
import type { ReportTable } from "#shared/reports/tables.ts";
import { NUMBERING_SETTINGS_DEFAULTS } from "#shared/rules/numbering.ts";
import { openShop, today } from "../shop.fixture.ts";

const { shop, till } = await openShop();

/**
 * Sells one lamp at 850 for cash. `paid` must fit the tax that applies: 1003 with 18% on top, 850
 * without.
 */
async function sellLamp(paid: string, terms = {}): Promise<void> {
  const lamp = { itemName: "Lamp", quantity: "1", unitPrice: "850", uom: "pcs" };
  const lines = [{ ...lamp, gstRate: "18", gstType: "exclusive", ...terms }];
  const { id } = await till.get<{ id: string }>("POST /api/v1/bills", { lines });
  await till.get(`POST /api/v1/bills/${id}/finalize`, { payments: [{ method: "cash", amount: paid }] });
}

const section = (name: Gstr1Section) =>
  till.get<Gstr1Response>(`GET /api/v1/reports/gstr1?section=${name}&period=${today.slice(0, 7)}`);

test("the sections of the return add up to its totals, less what came back", async () => {
  const { data: b2b } = await section("b2b");
  // The answer's type depends on its section, so the check is needed before its rows can be read.
  const billId = b2b.section === "b2b" ? b2b.rows[0]?.billId : undefined;
  const { lines } = await till.get<ReturnableBill>(`GET /api/v1/returns/returnable/${billId}`);
  // A taxed line, because an untaxed one would not show up among the credit notes.
  const taxed = lines.find(({ gstRate }) => Number(gstRate) > 0);
  await till.get("POST /api/v1/returns", {
    billId,
    lines: [{ billItemId: taxed?.billItemId, quantity: "1" }],
    reason: "defective",
    refundMethod: "cash",
  });

  // The order matters: the code below takes sales from the first three places and credit notes
  // from the last two.
  const answers = await Promise.all((["b2b", "b2cl", "b2cs", "cdnr", "cdnur"] as const).map(section));
  const credited = answers[3];
  expect(credited?.data.rows).toHaveLength(1);
  for (const head of ["taxableValue", "igst", "cgst", "sgst", "totalTax"] as const) {
    const [sold = 0n, large = 0n, small = 0n, ...notes] = answers.map(({ data }) =>
      toPaiseSigned(data.totals[head]),
    );
    // Notes are listed with plus signs and so are taken off here. Those of small unregistered
    // sales are already taken off within b2cs.
    const returned = notes.reduce((sum, paise) => sum + paise, 0n);
    expect(sold + large + small - returned).toBe(toPaiseSigned(credited?.summary.totals[head] ?? ""));
  }
});

test("an invoice cancelled in a later month sets both returns apart from the ledgers, rewritten or not", async () => {
  const november = shop.state.shop.bills
    .all()
    .find(({ invoiceDate, taxAmount }) => invoiceDate?.startsWith("2026-11") && Number(taxAmount) > 0);
  await till.get(`POST /api/v1/bills/${november?.id}/void`, { reason: "Wrong customer" });
  const difference = async (period: string) => {
    const { reconciliation = [] } = await till.get<Gstr1Response>(
      `GET /api/v1/reports/gstr1?period=${period}`,
    );
    return toRupees(reconciliation.reduce((sum, row) => sum + toPaiseSigned(row.difference), 0n));
  };
  const inBoth = async () => [await difference("2026-11"), await difference("2026-12")];
  // The return of November and the one of December differ from the ledgers by the same tax, with
  // opposite signs.
  const apart = [`-${november?.taxAmount}`, november?.taxAmount];
  expect(await inBoth()).toEqual(apart);
  // The setting changes after the void, and must not move either difference.
  await till.get("PUT /api/v1/settings/billing", { value: { editRecordMode: "rewrite" } });
  expect(await inBoth()).toEqual(apart);
});

test("invoices whose numbers end in a suffix are one row of the documents issued", async () => {
  const { formats, ...numbering } = NUMBERING_SETTINGS_DEFAULTS;
  // The count now stands in the middle of the number, so the rows can't be told apart by cutting
  // off the digits at the end.
  const invoice = { ...formats.invoice, sequencePadding: 4, suffix: "G" };
  await till.get("PUT /api/v1/settings/numbering", {
    value: { ...numbering, formats: { ...formats, invoice } },
  });
  await sellLamp("1003");
  await sellLamp("1003");
  const { data } = await section("docs");
  const rows = data.section === "docs" ? data.rows : [];
  // A single total of 2 shows that both invoices fell into one row and not into one each.
  expect(rows.filter(({ toNumber }) => toNumber?.endsWith("-G")).map(({ total }) => total)).toEqual([2]);
});

test("a shop that changes its scheme files its Bills of Supply apart from its tax invoices", async () => {
  const { registrations } = shop.state.shop;
  const [registration] = registrations.all();
  const period = today.slice(0, 7);
  const read = () => till.get<Gstr1Response>(`GET /api/v1/reports/gstr1?period=${period}`);
  const before = await read();
  // Both lamps from here on are sold without tax on top, so each is paid with 850.
  registrations.change(registration?.id ?? "", { scheme: "composition", compositionRate: "1" });
  await sellLamp("850");
  await sellLamp("850", { taxCategory: "exempt" });
  // Bills of Supply must leave the whole summary as it was, its counts included.
  expect((await read()).summary).toEqual(before.summary);
  const { rows } = await till.get<ReportTable>("GET /api/v1/reports/table/gst-comp?period=2026-Q3");
  // Both sales make up the turnover of 1700.00, but the exempt one bears no tax: 1% of 850 is
  // 8.50.
  expect(rows.map(({ cells }) => [cells.month, cells.turnover, cells.rate, cells.totalTax])).toEqual([
    [period, "1700.00", "1", "8.50"],
  ]);
});

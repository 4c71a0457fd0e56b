import { expect, test } from "vitest";
import "#ui/kit/theme/index.css";
import { page, userEvent } from "vitest/browser";
import type { GstSettlementPosition } from "#shared/accounting/gst-settlements.ts";
import { holdRequests, keepIn, openPage, testServer } from "#ui/testing/test-page.tsx";
import { booksShop, clickAndSee, page as listPage } from "../accounting.fixture.ts";

/**
 * Amounts are rupee strings with two decimals, the form in which the position carries them.
 */
const heads = (igst: string, cgst: string, sgst: string) => ({ igst, cgst, sgst });
const none = heads("0.00", "0.00", "0.00");
/**
 * Each key names the credit first and the tax it pays second. Of 1500.00 IGST credit, 1000.00 pays
 * IGST and 400.00 pays CGST, which leaves 100.00 of credit unused and nothing to pay in money.
 */
const setoff = {
  igst_igst: "1000.00",
  igst_cgst: "400.00",
  igst_sgst: "0.00",
  cgst_cgst: "0.00",
  cgst_igst: "0.00",
  sgst_sgst: "0.00",
  sgst_igst: "0.00",
};
const registration = { id: "g1", gstin: null, state: "Puducherry", scheme: "regular" };
/**
 * An open month: no settlement and no block, so the screen shows the editor. Tests spread this
 * object and replace only what they are about.
 */
const position: GstSettlementPosition = {
  period: "2026-09",
  from: "2026-09-01",
  to: "2026-09-30",
  registration,
  registrations: [registration],
  liability: heads("1000.00", "400.00", "0.00"),
  credit: heads("1500.00", "0.00", "0.00"),
  monthOutput: none,
  monthInput: none,
  proposed: setoff,
  proposedCash: none,
  blocked: null,
  settlement: null,
};

test("a month that credit pays whole is settled without a money account, in the order of the law", async () => {
  // Filled by the POST handler and read by the position handler, so it also serves as the server's
  // memory of whether the month is settled.
  const sent: unknown[] = [];
  const settlement = { id: "s1", number: "GST-1", journalEntryId: "j1", totalPaid: "0.00", interest: "0.00" };
  const settled = {
    ...settlement,
    paymentDate: "2026-10-20",
    lateFee: "0.00",
    liability: none,
    credit: none,
    setoff,
  };
  // The position is a function because its answer must change: open before the post, settled after
  // it. The empty list of money accounts shows that a month with nothing to pay can do without
  // one.
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/gst-settlements/position": () => ({
      ...position,
      settlement: sent.length > 0 ? settled : null,
    }),
    "GET /api/v1/accounting/gst-settlements": listPage([]),
    "GET /api/v1/accounting/money-accounts": [],
    "POST /api/v1/accounting/gst-settlements": (body) => {
      // From here on the position is answered with the settlement, so the next read replaces the
      // form with the settled card.
      sent.push(body);
      return settled;
    },
  });
  await openPage("/accounting/gst-settlement");
  const post = page.getByRole("button", { name: "Post settlement" });
  // Enabled although the total is 0.00, because the setoff itself is not empty.
  await expect.element(post).toBeEnabled();

  const own = page.getByRole("textbox", { name: "IGST → IGST" });
  // With 600.00 here, 400.00 of the IGST liability stays open while 400.00 of the same credit
  // still goes to CGST. That breaks the order, so the fault appears and the button is disabled.
  await userEvent.fill(own, "600");
  await expect.element(page.getByText("IGST credit pays IGST first, then CGST and SGST.")).toBeVisible();
  await expect.element(post).toBeDisabled();
  // Drops the edited entries, so the field shows the proposed 1000.00 again, now with a thousands
  // separator.
  await userEvent.click(page.getByRole("button", { name: "Use the proposal" }));
  await expect.element(own).toHaveValue("1,000.00");
  // Counted as nothing, it would be missing from the books.
  const interest = page.getByLabelText("Interest");
  // Three decimals are not a rupee amount. The press must lead back to this field and send
  // nothing.
  await userEvent.fill(interest, "12.345");
  await userEvent.click(post);
  await expect.element(interest).toHaveFocus();
  expect(sent).toEqual([]);
  // Blank is allowed, unlike the unreadable amount, and is posted as "0.00".
  await userEvent.fill(interest, "");
  await clickAndSee(post);
  await expect.element(page.getByText("GST-1 posted")).toBeVisible();
  expect(sent).toEqual([
    expect.objectContaining({ registrationId: "g1", period: "2026-09", setoff, interest: "0.00" }),
  ]);
  // With a total of 0.00 the key itself must be left out, which a check for an undefined value
  // would not prove.
  expect(sent[0]).not.toHaveProperty("paidFromAccountId");
  // The button that posted it has gone.
  await expect.element(page.getByRole("button", { name: "View entry" })).toHaveFocus();
});

test("what the month owes by now is shown and asked about before it is posted", async () => {
  const sent: unknown[] = [];
  // Without credit the whole liability is left to pay: 1000.00 + 400.00 = 1,400.00. This needs an
  // account, so the server below offers one.
  const owed = { ...position, credit: none, proposed: { ...setoff, igst_igst: "0.00", igst_cgst: "0.00" } };
  const server = testServer({
    ...booksShop,
    "GET /api/v1/accounting/gst-settlements/position": owed,
    "GET /api/v1/accounting/gst-settlements": listPage([]),
    "GET /api/v1/accounting/money-accounts": [
      { id: "m1", name: "Current account", kind: "bank", isActive: true },
    ],
    "POST /api/v1/accounting/gst-settlements": (body) => {
      sent.push(body);
      return { number: "GST-1", totalPaid: "1300.00" };
    },
  });
  await openPage("/accounting/gst-settlement");
  const post = page.getByRole("button", { name: "Post settlement" });
  await expect.element(post).toBeEnabled();
  // Changed only after the screen has read its figures. It still shows 1,400.00 while the server
  // now says 900.00 + 400.00 = 1,300.00.
  server.change({
    "GET /api/v1/accounting/gst-settlements/position": {
      ...owed,
      liability: heads("900.00", "400.00", "0.00"),
    },
  });
  // The first press reads the month again, finds another liability and stops with an error instead
  // of posting.
  await userEvent.click(post);
  await expect.element(page.getByText("What this month owes has changed")).toBeVisible();
  await expect.element(page.getByText("₹1,300.00").first()).toBeVisible();
  expect(sent).toEqual([]);
  // The screen now shows 1,300.00, the same as the server, so the second press goes through.
  await clickAndSee(post);
  await expect.element(page.getByText("GST-1 posted")).toBeVisible();
  expect(sent).toHaveLength(1);
});

test("another registration does not take the typed challan away unasked", async () => {
  const other = { id: "g2", gstin: "29ABCDE1234F1Z5", state: "Karnataka", scheme: "regular" };
  const registrations = [registration, other];
  // The server answers by the registrationId asked for, and falls back to the first registration
  // when none is given, as on opening.
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/gst-settlements/position": (_body, _headers, query) => ({
      ...position,
      registrations,
      registration: query.get("registrationId") === "g2" ? other : registration,
    }),
    "GET /api/v1/accounting/gst-settlements": listPage([]),
    "GET /api/v1/accounting/money-accounts": [],
  });
  await openPage("/accounting/gst-settlement");
  const cpin = page.getByLabelText("CPIN");
  await userEvent.fill(cpin, "26090100012345");
  // The order matters: the first round must keep the number, or the second would have nothing left
  // to ask about. After the second, the form belongs to Karnataka and starts blank.
  for (const [answer, left] of [
    ["Keep editing", "26090100012345"],
    ["Leave without saving", ""],
  ] as const) {
    await userEvent.click(page.getByRole("button", { name: "Puducherry" }).first());
    await userEvent.click(page.getByRole("button", { name: "Karnataka" }));
    await userEvent.click(page.getByRole("button", { name: answer }));
    await expect.element(cpin).toHaveValue(left);
  }
});

test("a month is settled as it stands, also when another registration is opened before the answer", async () => {
  const other = { id: "g2", gstin: "29ABCDE1234F1Z5", state: "Karnataka", scheme: "regular" };
  const registrations = [registration, other];
  // Must end up holding a single body, that of the registration whose button was pressed.
  const sent: unknown[] = [];
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/gst-settlements/position": (_body, _headers, query) =>
      query.get("registrationId") === "g2"
        ? { ...position, registrations, registration: other, liability: heads("5.00", "0.00", "0.00") }
        : { ...position, registrations },
    "GET /api/v1/accounting/gst-settlements": listPage([]),
    "GET /api/v1/accounting/money-accounts": [],
    "POST /api/v1/accounting/gst-settlements": keepIn(sent, { number: "GST-1", totalPaid: "0.00" }),
  });
  await openPage("/accounting/gst-settlement");
  // Waits until the target's name is on the picker, so the next step does not start on the old
  // registration.
  const open = async (from: string, to: string) => {
    await userEvent.click(page.getByRole("button", { name: from }).first());
    await userEvent.click(page.getByRole("button", { name: to }).last());
    await expect.element(page.getByRole("button", { name: to })).toBeVisible();
  };
  // Going away and back makes g1 an explicit pick. On opening the id is still null, so a read
  // would not carry the "registrationId=g1" that is held below.
  await open("Puducherry", "Karnataka");
  await open("Karnataka", "Puducherry");
  // Set after the two switches, so that it holds the read made by the press and not theirs.
  const answer = holdRequests("registrationId=g1");
  await userEvent.click(page.getByRole("button", { name: "Post settlement" }));
  // The switch happens while the post still waits for its read. Nothing was typed, so no question
  // comes up.
  await open("Puducherry", "Karnataka");
  answer();
  // Polled because the post goes out only once the held read is answered. It must carry the
  // figures of g1, although Karnataka is on the screen by then.
  await expect.poll(() => sent).toMatchObject([{ registrationId: "g1", setoff }]);
});

/*
 * Drives the numbering page in a real browser against canned answers and checks what it sends.
 * Settings saves land in `saved`, while started series and branch changes land in `sent`, so a
 * test can tell which of the three kinds of request went out and in what order. Each test opens
 * its own page through openNumbering and saves through its `confirm`.
 */
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { SeriesState, StartableDocument } from "#shared/rules/numbering.ts";
import { holdRequests, keepIn, Refused, seeNotice } from "#ui/testing/test-page.tsx";
import { marketRoad, openSettings } from "../test-settings.tsx";

beforeEach(() => localStorage.clear());

/**
 * nextSeq 12 is what the tests look for later, as 000012 in the preview and as "Next 12" in a
 * locked cell.
 */
const state = (docType: StartableDocument, issued: boolean): SeriesState => ({
  docType,
  issued,
  nextSeq: 12,
  nextNumber: "",
  minStart: 1,
  maxStart: 999_999,
});
/**
 * The invoice series has issued numbers and shows as locked text; the estimate series has not, so
 * its start can still be typed.
 */
const series = { branchId: "b1", items: [state("invoice", true), state("estimate", false)] };

/** The numbering of a shop with one branch; `sent` holds what was asked for besides the section, in order. */
async function openNumbering(startAnswer: object = series) {
  const sent: unknown[] = [];
  const page = await openSettings("/settings/numbering", {
    permissions: ["settings.global", "branches.manage"],
    answers: {
      "GET /api/v1/branches": { branches: [marketRoad], registrations: [] },
      "GET /api/v1/invoice-series": { series: [] },
      "GET /api/v1/settings/numbering/series": series,
      "POST /api/v1/settings/numbering/series/start": keepIn(sent, startAnswer),
      "PATCH /api/v1/branches/b1": keepIn(sent, marketRoad),
    },
  });
  // Saving takes two clicks: the bar's Save only opens the question, and the button in the dialog
  // starts the requests.
  const confirm = async () => {
    await userEvent.click(page.screen.getByRole("button", { name: "Save", exact: true }));
    await userEvent.click(page.screen.getByRole("button", { name: "Change numbering" }));
  };
  return { ...page, sent, confirm };
}

test("a format that GST refuses says so, and cannot be saved until it fits", async () => {
  const { screen, saved, confirm } = await openNumbering();
  const prefix = screen.getByRole("textbox", { name: "Invoice: Prefix" });
  await userEvent.fill(prefix, "invoice");
  // Typing "invoice" leaves INV, as the field turns letters into capitals and keeps three of them.
  await expect.element(prefix).toHaveValue("INV");
  await expect.element(screen.getByRole("img", { name: /^INV-\d\d-000012$/ })).toBeVisible();
  await userEvent.selectOptions(screen.getByRole("combobox", { name: "Invoice: Digits" }), "7 digits");
  // INV was accepted with six digits; the seventh makes the widest number too long, so one letter
  // of the prefix has to go.
  await expect.element(screen.getByRole("alert")).toHaveTextContent("A prefix of IN fits.");
  await expect.element(screen.getByRole("button", { name: "Save", exact: true })).toBeDisabled();

  await userEvent.fill(prefix, "in");
  // January restarts always print the year, whatever the switch said before.
  await userEvent.click(screen.getByRole("switch", { name: "Print the year" }));
  await userEvent.click(screen.getByRole("radio", { name: "Every calendar year" }));
  await confirm();
  await expect.poll(() => saved).toHaveLength(1);
  expect(saved[0]).toMatchObject({
    reset: "calendarYear",
    showYear: true,
    formats: { invoice: { prefix: "IN", sequencePadding: 7 } },
  });
});

test("a start and a branch's mode are saved without touching the format", async () => {
  const { screen, saved, sent, confirm } = await openNumbering();
  await expect.element(screen.getByText("Next 12")).toBeVisible();
  // The letter o is dropped on the way in, so "4o1" becomes "41" and is sent as the number 41.
  await userEvent.fill(screen.getByRole("textbox", { name: "Estimate: Starts at" }), "4o1");
  await userEvent.click(screen.getByRole("radio", { name: /^Each till its own series/ }));
  await seeNotice(screen.getByText("Saved", { exact: true }), confirm());
  // `saved` stays empty because the settings draft never changed, and the start is sent before the
  // branch's mode.
  expect({ saved, sent }).toEqual({
    saved: [],
    sent: [{ docType: "estimate", startAt: 41 }, { numberMode: "counter_always" }],
  });
});

test("what is typed while a save is on its way is still to be saved", async () => {
  const { screen, sent, confirm } = await openNumbering();
  const start = screen.getByRole("textbox", { name: "Estimate: Starts at" });
  await userEvent.fill(start, "41");
  // Holds the answer to the first start until `answer` is called, so 45 is typed while 41 is still
  // being saved. Had the finished save cleared the field regardless, the second confirm would have
  // had nothing to send.
  const answer = holdRequests("series/start");
  await confirm();
  await userEvent.fill(start, "45");
  answer();
  await confirm();
  await expect.poll(() => sent).toMatchObject([{ startAt: 41 }, { startAt: 45 }]);
});

test("what was refused stays for another try", async () => {
  const { screen, sent, confirm } = await openNumbering(new Refused(409, "Numbers were issued meanwhile"));
  const start = screen.getByRole("textbox", { name: "Estimate: Starts at" });
  await userEvent.fill(start, "41");
  await userEvent.click(screen.getByRole("radio", { name: /^Each till its own series/ }));
  await confirm();
  await expect.element(screen.getByText("Numbers were issued meanwhile")).toBeVisible();
  await expect.element(start).toHaveValue("41");
  // The one entry is the refused start: it was recorded before the refusal came back, and the mode
  // after it was not sent.
  expect(sent).toHaveLength(1);
});

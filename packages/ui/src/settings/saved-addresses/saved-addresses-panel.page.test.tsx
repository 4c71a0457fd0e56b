/*
 * Runs the saved addresses panel in a browser page with canned answers to its requests. One test
 * goes through adding and a refused deletion, the other through an edit that meets somebody else's
 * change. Both look at what the user sees and at the bodies that were sent.
 */
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { keepIn, Refused } from "#ui/testing/test-page.tsx";
import { openSettings } from "../test-settings.tsx";

// Keeps what one test leaves in the browser's storage from reaching the next.
beforeEach(() => localStorage.clear());

const depot = {
  id: "a1",
  name: "North depot",
  phone: null,
  parts: [{ key: "line1", value: "4 Canal Road" }],
  createdAt: "",
  updatedAt: "",
};

test("an address needs more than a name, and a refused deletion says why", async () => {
  const sent: unknown[] = [];
  const { screen } = await openSettings("/settings/saved-addresses", {
    answers: {
      "GET /api/v1/saved-addresses": { items: [depot], nextCursor: null },
      "POST /api/v1/saved-addresses": keepIn(sent, depot),
      "DELETE /api/v1/saved-addresses/a1": new Refused(409, "An order still uses it"),
    },
  });
  await userEvent.click(screen.getByRole("button", { name: "Add address" }));
  // Typed without picking a field, so this also relies on the name having the focus when the
  // dialog opens.
  await userEvent.keyboard("Carriers");
  const save = screen.getByRole("button", { name: "Save" });
  // This first save must be stopped by the check. Had it gone out, sent would hold two bodies
  // below instead of one.
  await userEvent.click(save);
  await expect.element(screen.getByText("Fill in at least one field besides the name.")).toBeVisible();
  await userEvent.fill(screen.getByRole("textbox", { name: "City" }), "Chennai");
  await userEvent.click(save);
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  expect(sent).toEqual([{ name: "Carriers", parts: [{ key: "city", value: "Chennai" }] }]);

  await userEvent.click(screen.getByRole("button", { name: "Delete" }));
  // Looked up inside the dialog, because the row behind it has a button of the same name.
  await userEvent.click(screen.getByRole("dialog").getByRole("button", { name: "Delete" }));
  // The refusal must appear in the question itself, which therefore has to stay open after the
  // failed request.
  const question = screen.getByRole("dialog");
  await expect.element(question.getByRole("alert")).toHaveTextContent("An order still uses it");
});

test("two people correct one address, and both corrections stay, as one writes an address", async () => {
  const sent: unknown[] = [];
  const city = { key: "city", value: "Chennai" };
  const { screen } = await openSettings("/settings/saved-addresses", {
    answers: {
      "GET /api/v1/saved-addresses": { items: [depot], nextCursor: null },
      // Somebody else has added the city since the list was read.
      "GET /api/v1/saved-addresses/a1": { ...depot, parts: [...depot.parts, city] },
      "PATCH /api/v1/saved-addresses/a1": keepIn(sent, depot),
    },
  });
  await userEvent.click(screen.getByRole("button", { name: "Edit" }));
  await userEvent.fill(screen.getByRole("textbox", { name: "Address 1" }), "5 Canal Road");
  await userEvent.fill(screen.getByRole("textbox", { name: "Address 2" }), "Gate 3");
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  const [line1, line2] = [
    { key: "line1", value: "5 Canal Road" },
    { key: "line2", value: "Gate 3" },
  ];
  // The name was not touched, so it is left out of the body. The city, which this user never saw,
  // is kept after the two typed lines. Polled because the click does not wait for the request.
  await expect.poll(() => sent).toEqual([{ parts: [line1, line2, city] }]);
});

/*
 * Drives the branches settings page in a browser against canned answers and checks what it shows
 * and sends. openBranches sets up a shop with one branch and one registration and collects the
 * bodies of writes in `sent`; the tests swap single answers to play out other shops and failures.
 * Much of it guards an order of steps: a question before a write, a refusal before a save, a fresh
 * read after a change.
 */
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { type BranchList, DEFAULT_BRANCH_SHARING } from "#shared/commerce/branches.ts";
import { keepIn, Refused, signedIn } from "#ui/testing/test-page.tsx";
import { marketRoad, openSettings } from "../test-settings.tsx";

// Storage outlives a test, so what one leaves there would reach the next.
beforeEach(() => localStorage.clear());

const market = { ...marketRoad, invoiceCode: "MR" };
/**
 * The GSTIN begins with 33, the code of Tamil Nadu, in line with `state`; a later test moves it to
 * another state.
 */
const registration = {
  id: "g1",
  gstin: "33AABCU9603R1ZM",
  scheme: "regular",
  state: "Tamil Nadu",
  isActive: true,
  gstFrom: "2026-04-01",
  compositionRate: null,
} as const;

const permissions = ["branches.manage", "devices.manage", "settings.global"];
const owner = { ...signedIn, permissions, branchIds: ["b1", "b2"] };

/**
 * `list` replaces parts of the branch list, while `answers` is spread last and so replaces whole
 * endpoints, the list among them.
 */
async function openBranches(list: Partial<BranchList> = {}, answers: Record<string, object> = {}) {
  const sent: unknown[] = [];
  // One recorder serves the four write endpoints, so `sent` holds their bodies in order but not
  // where they went.
  const keep = keepIn(sent, {});
  const page = await openSettings("/settings/branches", {
    permissions,
    answers: {
      "GET /api/v1/me": owner,
      "GET /api/v1/branches": { branches: [market], registrations: [registration], ...list },
      "POST /api/v1/branches": keep,
      "PATCH /api/v1/branches/b1": keep,
      "PATCH /api/v1/gst-registrations/g1": keep,
      "PUT /api/v1/branches/sharing": keep,
      ...answers,
    },
  });
  const click = (name: string | RegExp) => userEvent.click(page.screen.getByRole("button", { name }));
  return { ...page, sent, click };
}

test("the second branch settles what the branches share", async () => {
  const { screen, sent, click } = await openBranches();
  await click("Add branch");
  // Typed without clicking a field first: the dialog has to open with the name focused.
  await userEvent.keyboard("Kumbakonam");
  const code = screen.getByRole("textbox", { name: "Invoice code" });
  await userEvent.fill(code, "kb1x");
  await expect.element(code).toHaveValue("KB1");
  const prices = screen.getByRole("combobox", { name: "Selling prices" });
  await userEvent.selectOptions(prices, "A branch may set its own");
  // Separate items lock the price field, and the body expected below departs from the defaults in
  // `items` alone, whatever was picked for prices before.
  await userEvent.selectOptions(screen.getByRole("combobox", { name: "Items" }), "Each branch its own");
  await expect.element(prices).toBeDisabled();
  // Also where nobody sells: the code holds the save there, too.
  const office = screen.getByRole("checkbox", { name: /^Head office/ });
  await userEvent.click(office);
  await expect.element(screen.getByRole("alert")).toHaveTextContent(/^Invoice numbers here would reach/);
  await expect.element(screen.getByRole("button", { name: "Save" })).toBeDisabled();
  await userEvent.click(office);
  // With the code cleared the overflow no longer blocks the save, and the body has no invoiceCode
  // key.
  await userEvent.fill(code, "");
  await click("Save");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  expect(sent).toEqual([
    {
      name: "Kumbakonam",
      isTrading: true,
      registrationId: "g1",
      sharing: { ...DEFAULT_BRANCH_SHARING, items: "separate" },
    },
  ]);
});

test("a branch without its code, and a registration that ends", async () => {
  const { screen, sent, click } = await openBranches();
  // The first Edit button belongs to the branch, the last one to the registration.
  await userEvent.click(screen.getByRole("button", { name: "Edit" }).first());
  await userEvent.fill(screen.getByRole("textbox", { name: "Invoice code" }), "");
  await click("Save");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  await userEvent.click(screen.getByRole("button", { name: "Edit" }).last());
  // Giving up the registration takes a second step: the first Save brings up a warning, and the
  // write goes out after the confirming button.
  await userEvent.selectOptions(screen.getByRole("combobox", { name: "Scheme" }), "Unregistered");
  await click("Save");
  await expect.element(screen.getByText(/^Enter all papers of \w+ before/)).toBeVisible();
  await click("Change the scheme");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  await userEvent.click(screen.getByRole("button", { name: "Edit" }).last());
  // 29 is the code of Karnataka, so the state has to change along with the number.
  await userEvent.fill(screen.getByRole("textbox", { name: "GSTIN" }), "29AABCU9603R1ZJ");
  await click("Save");
  await expect.poll(() => sent).toHaveLength(3);
  expect(sent).toEqual([
    { invoiceCode: null },
    { scheme: "unregistered", gstin: null, gstFrom: null },
    // The state of the former one would make each local sale cross a border.
    { scheme: "regular", gstin: "29AABCU9603R1ZJ", state: "Karnataka" },
  ]);
});

test("closing a branch is asked first, and the last open one stays; also without the shop's settings", async () => {
  const kochi = { ...market, id: "b2", name: "Kochi", invoiceCode: "KO" };
  const { screen, sent, server, click } = await openBranches({ branches: [market, kochi] });
  // The page is open by now; from here on a fresh read of the settings is refused, and closing a
  // branch has to work regardless.
  server.change({ "GET /api/v1/settings": new Refused(403, "No") });
  await userEvent.click(screen.getByRole("button", { name: "Close branch" }).first());
  // A locator is looked up anew at each use, so this one also finds the dialog when it is opened a
  // second time.
  const question = screen.getByRole("dialog", { name: "Close Market Road?" });
  await userEvent.click(question.getByRole("button", { name: "Cancel" }));
  expect(sent).toEqual([]);
  await userEvent.click(screen.getByRole("button", { name: "Close branch" }).first());
  const branches = [{ ...market, isActive: false }, kochi];
  // Set before confirming, so that the read after the write finds the first branch closed.
  server.change({
    "GET /api/v1/branches": { branches, registrations: [registration] },
  });
  await userEvent.click(question.getByRole("button", { name: "Close branch" }));
  await expect.element(screen.getByRole("button", { name: "Reopen" })).toBeEnabled();
  await expect.element(screen.getByRole("button", { name: "Close branch" })).toBeDisabled();
  expect(sent).toEqual([{ isActive: false }]);
  await click("Reopen");
  await expect.poll(() => sent).toEqual([{ isActive: false }, { isActive: true }]);
});

test("whoever works at one branch settles nothing of the others, nor what they have in common", async () => {
  const kochi = { ...market, id: "b2", name: "Kochi", invoiceCode: "KO" };
  const { screen } = await openBranches(
    { branches: [market, kochi], sharing: DEFAULT_BRANCH_SHARING, sharingLocked: true },
    { "GET /api/v1/me": { ...owner, branchIds: ["b1"] } },
  );
  // Waited for first, because elements() below reads the page once and does not retry.
  await expect.element(screen.getByText("Kochi")).toBeVisible();
  const buttons = screen.getByRole("main").getByRole("button").elements();
  // An exact list: a button to add a branch, or to edit Kochi or the registration, would fail it.
  expect(buttons.map((button) => button.ariaLabel)).toEqual([
    "Edit - Market Road",
    "Close branch - Market Road",
  ]);
});

test("a code that no invoice may carry, or that gives two the same number, is refused where it is typed", async () => {
  // The existing branch has no code and a till uses A, so both ways of colliding can be tried.
  const { screen, sent, click } = await openBranches(
    { branches: [{ ...market, invoiceCode: null }] },
    { "GET /api/v1/devices": { items: [{ id: "d1", seriesCode: "A" }], nextCursor: null } },
  );
  await click("Add branch");
  await userEvent.keyboard("Kochi");
  await expect.element(screen.getByText(/^Give this branch a code\./)).toBeVisible();
  const code = screen.getByRole("textbox", { name: "Invoice code" });
  await userEvent.fill(code, "क");
  await expect.element(screen.getByText("A code may use A–Z and 0–9.")).toBeVisible();
  await userEvent.fill(code, "A");
  await expect.element(screen.getByText(/^A is a till’s letter: its invoices begin with I-A/)).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Save" })).toBeDisabled();
  // K collides with nothing here but makes credit note numbers too long; taking the shorter prefix
  // clears that and frees Save.
  await userEvent.fill(code, "K");
  await expect.element(screen.getByRole("alert")).toHaveTextContent(/^Credit note numbers here would reach/);
  await click("Use RE for credit note numbers");
  await click("Save");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  expect(sent).toMatchObject([{ name: "Kochi", invoiceCode: "K" }]);
});

test("a new code may not make the invoices of the branch's own series too long, an old one may stay", async () => {
  const series = { id: "s1", branchId: "b1", prefix: "EL", name: "Electricals" };
  const { screen, click } = await openBranches(
    {},
    {
      "GET /api/v1/invoice-series": { series: [{ ...series, isDefault: false, retired: false, used: true }] },
    },
  );
  await click("Edit - Market Road");
  const code = screen.getByRole("textbox", { name: "Invoice code" });
  await userEvent.fill(code, "MK");
  // EL-MK-A-26-999999 has 17 characters, one more than the 16 that GST allows.
  await expect.element(screen.getByRole("alert")).toHaveTextContent(/^Invoice numbers .*EL-MK-A-26-999999/);
  // Back on the saved code, the complaint about the invoice series is gone, though such a number
  // is just as long; the alert is now about credit notes.
  await userEvent.fill(code, "MR");
  await expect.element(screen.getByRole("alert")).toHaveTextContent(/^Credit note numbers/);
});

test("a branch whose answer was lost is not made a second time", async () => {
  const { screen, sent, server, click } = await openBranches();
  const made = { ...market, id: "b2", name: "Kochi", invoiceCode: null };
  // Plays a server that saved the branch while its answer got lost: the body is recorded, the list
  // already has the branch, and the request fails like a broken connection.
  server.change({
    "POST /api/v1/branches": (body: unknown) => {
      sent.push(body);
      server.change({
        "GET /api/v1/branches": { branches: [market, made], registrations: [registration] },
      });
      throw new TypeError("Failed to fetch");
    },
  });
  await click("Add branch");
  await userEvent.keyboard("Kochi");
  await click("Save");
  await expect.element(screen.getByRole("dialog").getByRole("alert")).toBeVisible();
  // Trying again has to close the dialog without a second POST.
  await click("Save");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  expect(sent).toHaveLength(1);
});

test("giving up the branches' own prices is asked first", async () => {
  const { screen, sent, click } = await openBranches({
    sharing: { ...DEFAULT_BRANCH_SHARING, itemPrice: "perBranch" },
    sharingLocked: true,
  });
  const prices = screen.getByRole("combobox", { name: "Selling prices" });
  await userEvent.selectOptions(prices, "One price everywhere");
  await click("Cancel");
  await expect.element(prices).toHaveValue("perBranch");
  expect(sent).toEqual([]);
  await userEvent.selectOptions(prices, "One price everywhere");
  await click("Use one price");
  // One changed field goes out, not the whole sharing.
  await expect.poll(() => sent).toEqual([{ itemPrice: "synced" }]);
});

test("what was read before a branch changed is read again", async () => {
  // Read by the users answer at the time of each request, so changing it later changes what the
  // server says.
  let name = "Market Road";
  const lakshmi = {
    ...{ id: "u2", kind: "member", name: "Lakshmi", email: null, phone: null, status: "active" },
    ...{ roleId: "r1", roleName: "Cashier", branchId: "b1", branchName: name, lastActiveAt: null },
    ...{ isOwner: false, platformAccess: { desktop: true, web: true, mobile: true } },
  };
  const { screen, router, click } = await openBranches(
    { branches: [{ ...market, invoiceCode: null }] },
    {
      "GET /api/v1/me": { ...signedIn, permissions: ["branches.manage", "settings.global", "users.view"] },
      "GET /api/v1/users": () => ({ items: [{ ...lakshmi, branchName: name }] }),
      "GET /api/v1/roles": { items: [] },
    },
  );
  // Visited first so that the users have been read under the old name; without this the last check
  // could pass on a first read.
  await router.navigate("/settings/users");
  await expect.element(screen.getByRole("cell", { name })).toBeVisible();
  await router.navigate("/settings/branches");
  await click("Edit - Market Road");
  // Changed before the save, so a read that the save sets off already gets the new name.
  name = "Car Street";
  await userEvent.fill(screen.getByRole("textbox", { name: "Branch name" }), name);
  await click("Save");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  await router.navigate("/settings/users");
  await expect.element(screen.getByRole("cell", { name })).toBeVisible();
});

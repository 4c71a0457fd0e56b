/*
 * Tests the counter's customer picker in a real browser page, from typing a number or name to the
 * customer on the open bill. `Counter` puts the picker on the front bill and copies that bill's
 * party and customer into variables, which the tests poll. The replaced fetch searches `mirrored`,
 * and tests delay its answers with `holdRequests` or cut it off with `isServerAway`. Open bills
 * live in a store outside React, so that store is cleared after each test.
 */
import "#ui/kit/theme/index.css";
import { createMemoryRouter, RouterProvider } from "react-router";
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import type { MeResponse } from "#shared/session/session.ts";
import { pulledCustomer } from "#shared/sync/pulled-rows.fixture.ts";
import { apiConfig } from "#ui/api/client.ts";
import { typedBuyer } from "#ui/billing/sale/buyer.ts";
import { openBills } from "#ui/billing/sale/store.ts";
import { useOpenBill } from "#ui/billing/sale/use-open-bill.ts";
import type { BillParty } from "#ui/data/buyer.ts";
import { customerFromMirror } from "#ui/data/customers-from-mirror.ts";
import { holdsUnfinished } from "#ui/kit/fields/unfinished.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { noteServerAnswers } from "#ui/lib/online.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { holdRequests, signedIn } from "#ui/testing/test-page.tsx";
import { PosCustomerPicker } from "./pos-customer-picker.tsx";

/**
 * Customers made here owe 250.00, the amount that the balance checks look for. The phone comes
 * after the spread so that it replaces the fixture's own.
 */
const row = (id: string, name: string, phone: string) => ({
  ...pulledCustomer({ id, name, duesBalance: "250.00" }),
  phone,
});
/**
 * The tests lean on these overlaps: c1 and c2 both begin with 98765, c1 and c2 both match "ani",
 * and c3 and c4 share a whole number.
 */
const mirrored = [
  row("c1", "Anil Kumar", "9876543210"),
  row("c2", "Anita Rao", "9876500000"),
  row("c3", "Sunil", "9000000001"),
  row("c4", "Sunil's shop", "9000000001"),
];

let isServerAway = false;
let me: MeResponse | undefined;
beforeEach(() => {
  isServerAway = false;
  me = undefined;
  apiConfig.fetch = async (input, init) => {
    const { pathname, searchParams } = new URL(String(input), location.origin);
    // An unreachable server makes `fetch` reject with a TypeError and gives no response at all, so
    // the outage is thrown and not answered with an error status.
    if (isServerAway) throw new TypeError("Failed to fetch");
    const search = (searchParams.get("search") ?? "").toLowerCase();
    const items = mirrored
      .filter(({ name, phone }) => name.toLowerCase().includes(search) || phone.includes(search))
      .map(customerFromMirror);
    const one = mirrored.find(({ id }) => pathname === `/api/v1/customers/${id}`);
    // A POST is answered with the same new customer, Ravi, whatever its body holds.
    const listed =
      init?.method === "POST"
        ? customerFromMirror(row("new", "Ravi", "9811122233"))
        : { items, nextCursor: null };
    const found = pathname === "/api/v1/customers" ? listed : one && customerFromMirror(one);
    const data = pathname === "/api/v1/me" ? me : found;
    // While `me` is undefined its address answers 404, so a test that needs permissions sets `me`
    // before it opens the page.
    return new Response(JSON.stringify({ success: data !== undefined, data }), { status: data ? 200 : 404 });
  };
});
// Without this the next test could begin with the party that the last one left on the front bill.
afterEach(() => {
  openBills.clear(openBills.frontOn("pos")?.id ?? "");
});

const nobody: BillParty = { customerId: null, name: "", phone: "" };
let party: BillParty;
let attached: CustomerWithBalanceResponse | null;
/**
 * The variables are written during render, so they show the bill as last drawn; that is why most
 * checks poll. The party is cut to three fields, which lets `toEqual` compare it with a plain
 * object.
 */
function Counter() {
  const bill = useOpenBill("pos");
  const { customerId, name, phone } = bill.party;
  party = { customerId, name, phone };
  attached = bill.customer;
  return <PosCustomerPicker bill={bill} guide="billing.pos" />;
}

/**
 * The catch-all route draws the counter at whatever address the router holds. Another counter or
 * platform can be passed in, for a dialog around the picker or a local database.
 */
function open(counter = <Counter />, platform = testPlatform()) {
  const Platform = onPlatform(platform);
  const router = createMemoryRouter([{ path: "*", element: counter }]);
  return render(
    <Platform>
      <ToastProvider>
        <RouterProvider router={router} />
      </ToastProvider>
    </Platform>,
  );
}

const phoneBox = page.getByRole("combobox", { name: "Phone number" });
const nameBox = page.getByRole("textbox", { name: "Customer name" });
const match = (name: string) => page.getByRole("option", { name });
const press = (keys: string) => userEvent.keyboard(keys);

test("a customer is found by number and attached by Enter", async () => {
  await open();
  await phoneBox.fill("98765");
  await expect.element(match("Anil Kumar")).toBeVisible();
  // Down twice and up once leaves the mark on the first match, Anil Kumar, so Enter attaches c1.
  await press("{ArrowDown}{ArrowDown}{ArrowUp}{Enter}");
  await expect
    .poll(() => [party, attached?.balanceDue])
    .toEqual([{ customerId: "c1", name: "Anil Kumar", phone: "9876543210" }, "250.00"]);
  await expect.element(nameBox).toHaveFocus();
  await expect.element(page.getByText("₹250.00")).toBeVisible();

  // Another number is another person, whose name nobody has said yet.
  await phoneBox.click();
  await press("{End}{Backspace}");
  await expect
    .poll(() => [party, attached])
    .toEqual([{ customerId: null, name: "", phone: "987654321" }, null]);
});

test("a GSTIN that was typed stays when the number is corrected, and is missed when its customer has none on file", async () => {
  await open();
  await expect.element(phoneBox).toBeVisible();
  const id = openBills.frontOn("pos")?.id ?? "";
  // The GSTIN is put straight into the store. The number beside it is only "98", which matches
  // several customers and attaches none.
  openBills.patch(id, { buyer: typedBuyer({ phone: "98", gstin: "27AAPFU0939F1ZV" }) });
  // Clear also leaves the cursor in the phone box, which is why the digits that follow can be
  // typed without a click.
  await page.getByRole("button", { name: "Clear" }).click();
  await expect.poll(() => party.phone).toBe("");
  await press("987654321");
  await expect.element(match("Anil Kumar")).toBeVisible();
  await press("0");
  await expect.element(page.getByText("GSTIN 27AAPFU0939F1ZV is not on this invoice")).toBeVisible();
  await page.getByRole("button", { name: "Clear" }).click();
  // With the customer attached, Clear brings back an empty buyer, GSTIN included. The first Clear,
  // on a bare number, had kept the GSTIN, as the message about it shows.
  await expect.poll(() => openBills.find(id)?.buyer).toEqual(typedBuyer());
});

test("the last digit attaches the one customer who has the number, and nobody when two share it", async () => {
  await open();
  await phoneBox.click();
  await press("987654321");
  // Nine digits must have their answer on screen before the tenth is typed, so that the last key
  // meets a list that is already there.
  await expect.element(match("Anil Kumar")).toBeVisible();
  await press("0");
  await expect.poll(() => attached?.id).toBe("c1");

  await page.getByRole("button", { name: "Clear" }).click();
  await expect.poll(() => [party, attached]).toEqual([nobody, null]);
  await press("900000000");
  await expect.element(match("Sunil's shop")).toBeVisible();
  await press("1");
  await expect
    .poll(() => [party, attached])
    .toEqual([{ customerId: null, name: "", phone: "9000000001" }, null]);
  // Both owners of the number, c3 and c4, stay on offer to be chosen by hand.
  await expect.poll(() => page.getByRole("option").elements().length).toBe(2);
});

test("a whole number typed before its answer came: Enter takes its owner", async () => {
  await open();
  await page.getByRole("combobox").fill("9876543210");
  await expect.element(page.getByText("Anil Kumar")).toBeVisible();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => attached?.id).toBe("c1");
});

test("a whole number brings its owner, though Enter was faster than the answer", async () => {
  await open();
  await phoneBox.fill("9876543210");
  // Enter is pressed without waiting for a match, so the owner has to be attached by the answer
  // that comes after it.
  await press("{Enter}");
  await expect.poll(() => attached?.id).toBe("c1");
});

test("a customer whose answer comes late takes no cursor from where it is by then", async () => {
  await open(
    <>
      <Counter />
      <input aria-label="Item" />
    </>,
  );
  await phoneBox.click();
  await press("Ani");
  await expect.element(match("Anil Kumar")).toBeVisible();
  // From here answers wait for `goOn()`, so the one for "Anil" comes when the cursor is already in
  // the item box. The customer must still be attached, but the focus must not move to the name box
  // as it does elsewhere.
  const goOn = holdRequests();
  await press("l{ArrowDown}{Enter}");
  const item = document.querySelector<HTMLElement>('[aria-label="Item"]');
  item?.focus();
  goOn();
  await expect.poll(() => attached?.id).toBe("c1");
  expect(document.activeElement).toBe(item);
});

test("a pasted +91 number keeps its own digits; Enter goes on to the name of a walk-in", async () => {
  await open();
  await phoneBox.fill("+91 98111-22233");
  // The country code, the spaces and the dash drop out, and ten digits are left.
  await expect.poll(() => party.phone).toBe("9811122233");
  await press("{Enter}Ravi");
  await expect.poll(() => party).toEqual({ customerId: null, name: "Ravi", phone: "9811122233" });
});

// Covers a dot, a slash, an en dash, invisible direction marks around a copied number, and a word
// with a leading 0 before it. They must come down to the same ten digits, in the bill and in the
// box once it is left.
test.each(["98111.22233", "98111/22233", "98111–22233", "\u202a+91 98111 22233\u202c", "Mob: 0 9811122233"])(
  "%j is a number",
  async (typed) => {
    await open();
    await phoneBox.fill(typed);
    await press("{Tab}");
    await expect.poll(() => party).toEqual({ customerId: null, name: "", phone: "9811122233" });
    await expect.element(phoneBox).toHaveValue("9811122233");
  },
);

test("a whole name that is left attaches its customer, and Enter the only match", async () => {
  await open();
  await phoneBox.fill("anil kumar");
  await press("{Tab}");
  await expect.poll(() => attached?.id).toBe("c1");
  await page.getByRole("button", { name: "Clear" }).click();
  // Just one name contains "rao", so Enter takes Anita without an arrow key. The name before it
  // was given whole, and its case did not matter.
  await press("rao{Enter}");
  await expect.poll(() => attached?.id).toBe("c2");
});

test("a name that chooses nobody stays where it was typed, says so, and holds the save", async () => {
  await open();
  // The letters make this a name although ten digits stand in it, so the bill gets neither a
  // number nor a customer.
  await phoneBox.fill("Ravi 98111 22233");
  await press("{Tab}");
  await expect.element(nameBox).toHaveFocus();
  await expect.element(page.getByText("Not chosen yet")).toBeVisible();
  // Asking has an effect too: the cursor, which Tab had moved to the name box, goes back to the
  // text that is unfinished. Emptying the box lifts the hold.
  expect(holdsUnfinished()).toBe(true);
  await expect.element(phoneBox).toHaveFocus();
  await phoneBox.fill("");
  expect(holdsUnfinished()).toBe(false);
  expect(party).toEqual(nobody);
});

test("the customer under the mark stays there when the answer to the last key comes after the arrow", async () => {
  await open();
  await phoneBox.click();
  await press("9876");
  await expect.element(match("Anita Rao")).toBeVisible();
  const find = holdRequests();
  // For "9876" the list shows Anil and then Anita, so two arrows mark Anita. The answer for
  // "98765" is let through after Enter and holds both again; the mark must neither be lost nor
  // fall back to Anil.
  await press("5{ArrowDown}{ArrowDown}{Enter}");
  find();
  await expect.poll(() => attached?.id).toBe("c2");
});

test("a name is looked for without becoming the bill's number", async () => {
  await open();
  await phoneBox.fill("ani");
  await expect.element(match("Anita Rao")).toBeVisible();
  // Text that is looked for as a name must not reach the bill, and the country code must not stand
  // beside it as it would for a number.
  expect(party).toEqual(nobody);
  await expect.element(page.getByText("+91")).not.toBeInTheDocument();
  await match("Anita Rao").click();
  await expect.poll(() => party.name).toBe("Anita Rao");
});

test("Escape in an open list leaves the dialog around it open", async () => {
  const close = vi.fn();
  await open(
    <Modal open onClose={close} title="Bill details">
      <Counter />
    </Modal>,
  );
  await phoneBox.fill("ani");
  await expect.element(match("Anil Kumar")).toBeVisible();
  await press("{ArrowDown}");
  await expect.element(match("Anil Kumar")).toHaveAttribute("aria-selected", "true");
  // The first Escape takes the mark away and stops there, so the dialog's `onClose` is not called.
  await press("{Escape}");
  await expect.element(match("Anil Kumar")).toHaveAttribute("aria-selected", "false");
  // Nothing is highlighted any more, so Enter attaches nobody.
  await press("{Enter}");
  await expect.element(nameBox).toHaveFocus();
  await expect.element(match("Anil Kumar")).not.toBeInTheDocument();
  // Checked before the next Escape, to show that neither the first Escape nor Enter closed the
  // dialog or attached anybody.
  expect([attached, close.mock.calls.length]).toEqual([null, 0]);

  // The list is closed by now, so this Escape reaches the dialog.
  await press("{Escape}");
  await expect.poll(() => close.mock.calls.length).toBe(1);
});

// The first number belongs to c1, whose form is reached through his profile. The second belongs to
// nobody in `mirrored`, so a new customer is made from the typed number and name.
test.each([
  ["corrected", "9876543210{Enter}", ["View customer", "Edit Customer"]],
  ["made", "9811122233{Enter}Ravi", ["+ New"]],
])("a customer who is %s while his bill is being saved is not the next one's", async (_, typed, buttons) => {
  me = { ...signedIn, permissions: ["customers.view", "customers.edit", "customers.create"] };
  await open();
  await phoneBox.click();
  await press(typed);
  for (const name of buttons) await page.getByRole("button", { name }).click();
  // Clearing the front bill while the form is open stands for the end of its save. The form's
  // customer is then saved for a bill that is gone, and must not land on the one that took its
  // place.
  openBills.clear(openBills.frontOn("pos")?.id ?? "");
  const form = page.getByRole("dialog");
  await form.getByRole("button", { name: "Save" }).click();
  await expect.element(form).not.toBeInTheDocument();
  expect(party).toEqual(nobody);
});

test("a profile that is read late does not open over what is typed by then", async () => {
  me = { ...signedIn, permissions: ["customers.view"] };
  await open();
  const view = page.getByRole("button", { name: "View customer" });
  await phoneBox.fill("anil kumar");
  await press("{Enter}");
  await view.click();
  await expect.element(page.getByRole("dialog", { name: "Anil Kumar" })).toBeVisible();
  await press("{Escape}");

  // Holds back the requests for c2's own record, while the search still answers and attaches her.
  // The click into the phone box then comes before the profile can open.
  const answer = holdRequests("/customers/c2");
  await phoneBox.fill("anita rao");
  await press("{Enter}");
  await expect.poll(() => attached?.id).toBe("c2");
  await view.click();
  await phoneBox.click();
  answer();
  await expect.poll(() => attached?.balanceDue).toBe("250.00");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
});

test("in an outage a typed name and number are saved on this counter", async () => {
  const { wait, letGo } = heldBack();
  // The number decides the outcome: 9000000003 waits for `letGo()`, 9000000001 is refused as
  // taken, and another is saved at once.
  const createCustomer = vi.fn(async ({ name, phone }: { name: string; phone: string }) => {
    if (phone === "9000000003") await wait;
    if (phone === "9000000001") throw new Error("Sunil already uses the number 9000000001");
    return row("new", name, phone);
  });
  me = { ...signedIn, permissions: ["customers.create"] };
  await open(
    <Counter />,
    testPlatform({ offlineBilling: { createCustomer }, db: { customers: async () => [] } }),
  );
  // The button depends on the permissions in `me`, so they must have been read before the server
  // goes away.
  await expect.element(page.getByRole("button", { name: "+ New" })).toBeVisible();
  isServerAway = true;
  noteServerAnswers(false);
  // The online state outlives the test, so it is put back even when an expectation fails.
  onTestFinished(() => noteServerAnswers(true));
  const saveHere = page.getByRole("button", { name: "+ Save here" });
  await expect.element(saveHere).toBeDisabled();
  await phoneBox.fill("9000000001");
  await nameBox.fill(" Meena ");
  await saveHere.click();
  await expect.element(page.getByText("Sunil already uses the number 9000000001")).toBeVisible();
  // A refused save leaves the party as it was typed, with the spaces around the name; they are
  // trimmed in the customer that is saved at the end.
  expect(party).toEqual({ customerId: null, name: " Meena ", phone: "9000000001" });

  // Another number, typed before the counter has answered, is another person.
  await phoneBox.fill("9000000003");
  await saveHere.click();
  // The number changes while the save for 9000000003 is still waiting. Its late answer must not be
  // attached, and the next save has to go out with 9000000002.
  await phoneBox.fill("9000000002");
  letGo();
  await saveHere.click();
  await expect.poll(() => attached?.id).toBe("new");
  await expect.poll(() => party).toEqual({ customerId: "new", name: "Meena", phone: "9000000002" });
});

test("in an outage the counter's own copy says what a customer owes", async () => {
  isServerAway = true;
  noteServerAnswers(false);
  onTestFinished(() => noteServerAnswers(true));
  // Gives null for an unknown id. With the server away from the start, the search and the balance
  // both have to come from this local copy.
  const customer = async (id: string) => mirrored.find((one) => one.id === id) ?? null;
  await open(<Counter />, testPlatform({ db: { customers: async () => mirrored, customer } }));
  await phoneBox.fill("98765");
  await match("Anil Kumar").click();
  await expect.element(page.getByText("₹250.00")).toBeVisible();
});

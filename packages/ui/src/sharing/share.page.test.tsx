/*
 * Runs the bill's share dialog in a browser against a made-up server. `beforeEach` puts in a
 * `fetch` that answers by path and notes each POST in `sent`, and replaces `window.open`, so no
 * chat is opened. A test that needs other settings sets `sharing` before `openDialog`, which
 * builds the page from them. The tests follow the link, the recipients, the expiry and both ways
 * of sending.
 */
import { MemoryRouter } from "react-router";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { BillResponse } from "#shared/commerce/bills.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import type { SharingSettings } from "#shared/settings/sharing.ts";
import { apiConfig } from "#ui/api/client.ts";
import { sampleBill } from "#ui/documents/sample-bill.ts";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { holdRequests } from "#ui/testing/test-page.tsx";
import { BillShareDialog } from "./bill-share-dialog.tsx";

/**
 * Kept for the whole file, so its calls are cleared before each test.
 */
const openedLinks = vi.spyOn(window, "open").mockReturnValue(null);
/** What was asked of the server, and what it knows. */
let sent: [path: string, body: unknown][];
/**
 * The shop's sharing settings, read when `openDialog` runs; a later change would not reach the
 * page.
 */
let sharing: SharingSettings;

beforeEach(() => {
  sent = [];
  sharing = {};
  openedLinks.mockClear();
  apiConfig.fetch = async (input, init) => {
    const path = String(input).replace("/api/v1", "");
    const reply = (data: unknown) => new Response(JSON.stringify({ success: true, data }));
    const body = init?.body ? JSON.parse(String(init.body)) : null;
    if (init?.method === "POST") sent.push([path, body]);
    if (path.startsWith("/sharing/bill")) {
      // The date tells the two expiries apart: 1w ends on 17 September, and any other on 10
      // October.
      const expiresAt = body.expiry === "1w" ? "2026-09-17T05:00:00Z" : "2026-10-10T05:00:00Z";
      return reply({
        billId: "b",
        billNumber: "7",
        shareUrl: "https://bills.practice.example/i/7Yp3",
        expiresAt,
      });
    }
    // A send has a body and is answered as failed for want of a recipient; reading the messages
    // has none and gets the empty list below.
    if (path.startsWith("/messages/invoice") && body) {
      return reply({ send: { channel: body.channel, status: "failed", failureCode: "no-recipient" } });
    }
    // Differs from the addresses that the tests type, so a field overwritten by this answer would
    // show.
    if (path.startsWith("/customers/")) return reply({ email: "old@shop.example" });
    return reply(path.startsWith("/messages") ? [] : null);
  };
});
/**
 * Opens the dialog for a sample bill, numbered INV-7 unless the test says otherwise. The toast
 * provider is needed because a refused expiry is told in a toast.
 */
async function openDialog(bill: Partial<BillResponse> = {}) {
  const Platform = onPlatform(
    testPlatform(),
    settingsBundleFrom({ company: { businessName: "Suvidha Kirana" }, sharing }, ""),
  );
  await render(
    <MemoryRouter>
      <Platform>
        <ToastProvider>
          <BillShareDialog bill={sampleBill({ billNumber: "INV-7", ...bill })} onClose={() => {}} />
        </ToastProvider>
      </Platform>
    </MemoryRouter>,
  );
  return page.getByRole("dialog", { name: "Share invoice" });
}

/**
 * What the default message gives with the link filled in, as `sharing` is empty in the test that
 * uses it.
 */
const MESSAGE =
  "Hello Kavisha Nerurkar,\nYour invoice INV-7 from Suvidha Kirana for ₹1,732.00 is ready.\nView it here: https://bills.practice.example/i/7Yp3\nThank you!";

test("once the link is there, Enter opens the chat with the message", async () => {
  const dialog = await openDialog();
  // Waits for the link, without which the button is disabled and cannot have the focus.
  await expect.element(dialog.getByLabelText("Message", { exact: true })).toHaveValue(MESSAGE);
  await expect.element(dialog.getByRole("button", { name: "Open WhatsApp" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  // The whole message is encoded, so the line breaks and the rupee sign are checked along with the
  // link.
  const url = `https://wa.me/916000200001?text=${encodeURIComponent(MESSAGE)}`;
  expect(openedLinks).toHaveBeenCalledExactlyOnceWith(url, "_blank", "noopener");
});

test("each channel keeps its own recipient", async () => {
  const dialog = await openDialog({ customerEmail: "typed@shop.example" });
  await dialog.getByLabelText("Recipient mobile").fill("6000200009");
  await dialog.getByRole("button", { name: "Email", exact: true }).click();
  // The address on the bill comes before the one the customer record would give.
  await expect.element(dialog.getByLabelText("Recipient email")).toHaveValue("typed@shop.example");
  await dialog.getByLabelText("Recipient email").fill("a@shop.example");
  await dialog.getByRole("button", { name: "SMS", exact: true }).click();
  // The number typed before the change to email is back, as SMS and WhatsApp share one phone
  // field.
  await expect.element(dialog.getByLabelText("Recipient mobile")).toHaveValue("6000200009");
});

test("an address that is being typed stays when the customer is read", async () => {
  // Set up before the dialog opens, because the customer is read as soon as it does. The answer
  // then waits for the call of `answer`.
  const answer = holdRequests("/customers/");
  const dialog = await openDialog({ customerId: "c1", customerEmail: null });
  await dialog.getByRole("button", { name: "Email", exact: true }).click();
  const recipient = dialog.getByLabelText("Recipient email");
  // Deliberately half an address: the answer arrives in the middle of typing.
  await recipient.fill("accounts@");
  answer();
  // Going to SMS and back fills the field again from what the dialog holds, which must be the
  // typed text and not the customer's address.
  await dialog.getByRole("button", { name: "SMS", exact: true }).click();
  await dialog.getByRole("button", { name: "Email", exact: true }).click();
  await expect.element(recipient).toHaveValue("accounts@");
});

test("a draft has no link and cannot be sent", async () => {
  const dialog = await openDialog({ status: "draft", billNumber: null });
  // The field itself is empty; the words are its placeholder.
  await expect.element(dialog.getByPlaceholder("No link yet")).toHaveValue("");
  await expect.element(dialog.getByRole("button", { name: "Open WhatsApp" })).toBeDisabled();
  // Opening a draft must not post anything, as asking for the link is itself a POST.
  expect(sent).toEqual([]);
});

test("another expiry gives the link a new date, and the shop's own sending keeps it", async () => {
  // Shows the expiry select, which the other tests do without, and hides the message.
  sharing = { window: { invoice: { showExpiry: true, showMessage: false, message: "Bill {number}" } } };
  const dialog = await openDialog({ customerPhone: null });
  await expect.element(dialog.getByText("· until 10 Oct 2026")).toBeVisible();
  await dialog.getByLabelText("Link expires in").selectOptions("1w");
  // The date comes from the server's reply, so this proves that the new link reached the dialog,
  // not just that the select changed.
  await expect.element(dialog.getByText("· until 17 Sep 2026")).toBeVisible();

  await dialog.getByRole("switch", { name: "Send automatically" }).click();
  await dialog.getByRole("button", { name: "Send on WhatsApp" }).click();
  await expect
    .element(dialog.getByRole("status"))
    .toHaveTextContent("Not sent - There is no phone or email on this document to send to.");
  // Skips the sharing requests, which are also in `sent`. With no message sent, `message` is
  // undefined and the next check fails plainly.
  const [, message] = sent.find(([path]) => path.startsWith("/messages")) ?? [];
  // The expiry must go along, or the send would put the link back to the shop's own expiry.
  expect(message).toEqual({ channel: "whatsapp", expiry: "1w" });
});

test("an expiry that the link did not get is told, and does not stay chosen", async () => {
  sharing = { window: { invoice: { showExpiry: true, showMessage: false, message: "Bill {number}" } } };
  const dialog = await openDialog();
  // The first link must be there before `fetch` is replaced, or reading it would be refused too.
  await expect.element(dialog.getByText("· until 10 Oct 2026")).toBeVisible();
  const error = { code: "CONFLICT", message: "The shop is busy" };
  // From here on the server refuses everything, with the text that the toast is to show.
  apiConfig.fetch = async () => Response.json({ success: false, error }, { status: 409 });
  const expiry = dialog.getByLabelText("Link expires in");
  await expiry.selectOptions("1w");
  await expect.element(page.getByText("The shop is busy")).toBeVisible();
  // The choice was shown at once and is taken back when the request fails.
  await expect.element(expiry).not.toHaveValue("1w");
});

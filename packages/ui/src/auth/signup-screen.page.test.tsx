/*
 * Runs the signup and create-shop pages in front of a test server that answers from a table of
 * methods and paths. The progress of the account is played by server.change, which swaps the
 * answer to "GET /api/v1/me" inside the handlers, so that the next read of the session finds the
 * new state. One test walks from the form to the dashboard, with and without an invitation; the
 * other loses answers on the way and expects the person to arrive all the same.
 */
import { expect, test } from "vitest";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";

/**
 * Signed in but in no shop yet, as somebody is between proving the number and joining or opening
 * one.
 */
const withoutShop = { ...signedIn, tenantId: null, organizationId: null, permissions: [] };
const invitation = {
  id: "i1",
  organizationId: "o1",
  organizationName: "Rao Stores",
  roleName: "Cashier",
  invitedByName: "Asha Rao",
  expiresAt: "2030-01-01T00:00:00.000Z",
};

// Each row holds the title, the invitations that the server lists, the button of the last step and
// the one request that must decide it.
test.each([
  ["with an invitation joins that shop", [invitation], "Join", "POST /api/v1/users/invitations/i1/accept"],
  ["without an invitation opens a shop", [], "Open my shop", "POST /api/auth/organization/create"],
])("a newcomer %s", async (_does, items, button, request) => {
  // The form below gets only the ten national digits; the requests must carry the country code
  // too.
  const number = "+919876543210";
  const server = testServer({
    "GET /api/v1/me": new Refused(401, "UNAUTHORIZED"),
    "POST /api/v1/auth/signup": { otpSent: true, phone: number, otpProvider: "msg91" },
    "POST /api/auth/msg91-otp/verify": (sent) => {
      expect(sent).toEqual({ phone: number, otp: "482913" });
      // Until the code is verified the session answers 401; from here on it has a user without a
      // shop.
      server.change({ "GET /api/v1/me": withoutShop });
      return { status: true };
    },
    "GET /api/v1/users/invitations/mine": { items },
    "POST /api/v1/users/invitations/i1/accept": () => enterShop({ organizationId: "o1", tenantId: "t1" }),
    "POST /api/auth/organization/create": { id: "o1" },
    "POST /api/auth/organization/set-active": () => enterShop({ id: "o1" }),
  });
  // Changes the session before the answer goes back, so a read that follows the answer already
  // finds the shop.
  function enterShop(answer: object) {
    server.change({ "GET /api/v1/me": signedIn });
    return answer;
  }
  const { screen, path } = await openPage("/signup");
  await screen.getByLabelText("Full name").fill("Ravi Kumar");
  await screen.getByLabelText("Business name").fill("Kumar Stores");
  await screen.getByLabelText("Phone number").fill("9876543210");
  await screen.getByRole("button", { name: "Continue" }).click();
  for (const [index, digit] of [..."482913"].entries()) {
    await screen.getByLabelText(`Enter the 6-digit code ${index + 1}`).fill(digit);
  }
  await screen.getByRole("button", { name: button, exact: true }).click();
  await expect.poll(path).toBe("/dashboard");
  // Requests such as set-active are left out. Comparing with a list of one shows that the other
  // way was not taken and that nothing was sent twice.
  const decided = server.asked.filter((asked) => /accept$|organization\/create$/.test(asked));
  expect(decided).toEqual([request]);
});

test("a shop whose answer was lost is not opened a second time, and a person who has joined goes on", async () => {
  // The slug of each create request in turn; its length also tells the handlers which try they are
  // answering.
  const opened: string[] = [];
  const server = testServer({
    "GET /api/v1/me": withoutShop,
    "GET /api/v1/users/invitations/mine": { items: [] },
    "POST /api/auth/organization/create": (sent) => {
      opened.push((sent as { slug: string }).slug);
      // The first try fails with 502 and the second with 400, so the page never learns the shop's
      // id from creating it.
      return new Refused(opened.length === 1 ? 502 : 400, "LOST");
    },
    "GET /api/auth/organization/list": () =>
      opened.length === 1 ? new Refused(502, "LOST") : [{ id: "o7", slug: opened[0] }],
    "POST /api/auth/organization/set-active": (sent) => {
      // This id can come only from the list of organizations, as both create requests were
      // refused.
      expect(sent).toEqual({ organizationId: "o7" });
      server.change({ "GET /api/v1/me": signedIn });
      return {};
    },
  });
  const first = await openPage("/create-shop");
  await first.screen.getByLabelText("Business name").fill("Kumar Stores");
  await first.screen.getByRole("button", { name: "Create shop" }).click();
  await expect.element(first.screen.getByText("LOST")).toBeVisible();
  await expect.element(first.screen.getByLabelText("Business name")).toHaveFocus();
  await first.screen.getByRole("button", { name: "Create shop" }).click();
  await expect.poll(first.path).toBe("/dashboard");
  // Both tries must send the same slug, since the list answers with the first one.
  expect(new Set(opened).size).toBe(1);
  await first.screen.unmount();

  server.change({
    "GET /api/v1/me": withoutShop,
    "GET /api/v1/users/invitations/mine": { items: [invitation] },
    "POST /api/v1/users/invitations/i1/accept": () => {
      server.change({ "GET /api/v1/me": signedIn });
      // The session already has the shop when this refusal arrives, so the page must go on to the
      // dashboard in spite of it.
      return new Refused(404, "That invitation was not found");
    },
  });
  const second = await openPage("/create-shop");
  await second.screen.getByRole("button", { name: "Join" }).click();
  await expect.poll(second.path).toBe("/dashboard");
});

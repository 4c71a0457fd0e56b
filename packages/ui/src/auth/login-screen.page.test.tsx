/*
 * Exercises, in a real browser, the screens a person meets before having a session: the password
 * form, the PIN pad and the reset by recovery code. Each test first gives testServer its answers
 * by method and path, then opens a path with openPage and acts by keys and clicks. What the
 * counter itself knows comes in through the `auth` and `discovery` objects instead. Where the
 * moment between a request and its answer matters, heldBack supplies a promise to wait on and
 * letGo, which ends the wait.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { LocalSession } from "#shared/staff/local-session.ts";
import { apiConfig } from "#ui/api/client.ts";
import { rest, typeAtOnce } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import {
  counterAuth,
  keepIn,
  openPage,
  pinSession,
  Refused,
  signedIn,
  testServer,
} from "#ui/testing/test-page.tsx";

/**
 * The answer to the session request in the tests that start with nobody signed in.
 */
const nobody = new Refused(401, "UNAUTHORIZED");

test("an identifier that no account has is told before the password is typed", async () => {
  const looked: unknown[] = [];
  testServer({
    "GET /api/v1/me": nobody,
    "POST /api/v1/auth/check-identifier": (body) => {
      looked.push(body);
      return { exists: false, kind: "username" };
    },
  });
  const { screen } = await openPage("/login");
  const identifier = screen.getByRole("textbox", { name: "Phone/Username/Email" });
  await identifier.fill("ash");
  // Longer than the 450 ms that the lookup waits, so a request for the unfinished name would have
  // been recorded by now. The field still has the focus, and a name is looked up only after it was
  // left.
  await new Promise((later) => setTimeout(later, 600));
  expect(looked).toEqual([]);
  await identifier.fill("asha");
  // Leaving the field settles "asha" as the whole name, and the lookup follows after its delay.
  await userEvent.tab();
  await expect.element(screen.getByText("No account uses this username yet")).toBeVisible();
  // Whoever types there already goes on, but cannot send it.
  await expect.element(screen.getByLabelText(/^Password/)).toHaveFocus();
  // With no submit button, Enter does not send the form either, because browsers do not submit a
  // form of several text fields without one.
  await expect.element(screen.getByRole("button", { name: "Sign in", exact: true })).not.toBeInTheDocument();
  expect(looked).toEqual([{ identifier: "asha" }]);

  // Ten digits make a whole phone number, so the second lookup has to come although the field is
  // not left again.
  await identifier.fill("98765 43210");
  await expect.poll(() => looked.length).toBe(2);
});

test("a refused password is typed over", async () => {
  const typed: unknown[] = [];
  testServer({
    "GET /api/v1/me": nobody,
    "POST /api/auth/sign-in/username": ({ password }: { password: string }) => {
      typed.push(password);
      return new Refused(401, "INVALID_USERNAME_OR_PASSWORD");
    },
  });
  const { screen } = await openPage("/login");
  await expect.element(screen.getByRole("textbox", { name: "Phone/Username/Email" })).toHaveFocus();
  // The first Enter finds the password empty and only moves the focus there, so "secret-1" lands
  // in the right field. The second sends the form, and the third must not send it again: the list
  // at the end holds each password once.
  await userEvent.keyboard("asha{Enter}secret-1{Enter}{Enter}");
  await expect.element(screen.getByText("Incorrect password")).toBeVisible();
  await expect.element(screen.getByLabelText(/^Password/)).toHaveFocus();
  // Nothing is cleared beforehand. The new keys have to replace the refused text, or the second
  // request would carry "secret-1secret-2".
  await userEvent.keyboard("secret-2{Enter}{Enter}");
  await expect.poll(() => typed).toEqual(["secret-1", "secret-2"]);
});

test("the next password that is typed before the last one is refused is kept", async () => {
  const { wait, letGo } = heldBack();
  const refused = new Refused(401, "INVALID_USERNAME_OR_PASSWORD");
  testServer({
    "GET /api/v1/me": nobody,
    "POST /api/auth/sign-in/username": () => wait.then(() => refused),
  });
  const { screen } = await openPage("/login");
  const password = screen.getByLabelText(/^Password/);
  await expect.element(screen.getByRole("textbox", { name: "Phone/Username/Email" })).toHaveFocus();
  await userEvent.keyboard("asha{Enter}secert{Enter}{Enter}");
  // The refusal is still held back here, so this is the start of a new password typed while the
  // old one is being checked.
  await password.fill("sec");
  letGo();
  // The button is enabled again once the refusal has been dealt with, so the next keys surely come
  // after it.
  await expect.element(screen.getByRole("button", { name: "Sign in", exact: true })).toBeEnabled();
  // If the refusal selected the text in the field once more, these keys would replace "sec" and
  // leave only "ret".
  await userEvent.keyboard("ret");
  await expect.element(password).toHaveValue("secret");
});

/**
 * Has a PIN and is not locked out, so the PIN screen offers a button with this name.
 */
const asha = { id: "u1", name: "Asha Rao", hasPin: true, lockedUntil: null, roleName: "Cashier" };
const withStaff = { ...counterAuth, listUsers: () => Promise.resolve([asha]) };
const discovery = {
  paired: () => Promise.resolve({ origin: "http://10.0.0.2:3001", serverId: "s1", pairedAt: "" }),
};

test("a server that was believed by its own word is named above the password for thirty days", async () => {
  testServer({ "GET /api/v1/me": nobody });
  const openAfter = async (days: number) => {
    // A day has 86,400,000 ms. The two calls, with 29 and 31 days, fall on either side of the
    // thirty-day limit.
    const believedSince = new Date(Date.now() - days * 86_400_000).toISOString();
    const paired = { origin: "http://10.0.0.2:3001", serverId: "s1", pairedAt: "", formerOrigin: "" };
    const found = { paired: async () => ({ ...paired, believedSince, believedBy: "Asha Rao" }) };
    return openPage("/login", { auth: withStaff, discovery: found });
  };
  const first = await openAfter(29);
  await expect.element(first.screen.getByText(/confirmed by Asha Rao. If you do not know/)).toBeVisible();
  // The first page has to go, or its notice could be found when the second page is searched.
  await first.screen.unmount();
  const later = await openAfter(31);
  // Waiting for the link proves that the page has been drawn. The query on the next line looks
  // once and does not wait, so on an unfinished page it would pass for the wrong reason.
  await expect.element(later.screen.getByRole("link", { name: "Sign in with your PIN" })).toBeVisible();
  expect(later.screen.getByText(/confirmed by Asha Rao/).query()).toBeNull();
});

test("after a long closure, with the server there, the PIN screen leads to the password", async () => {
  testServer({ "GET /api/v1/me": nobody, "POST /api/auth/sign-out": { success: true } });
  // The PIN is neither accepted nor called wrong: this reason makes the screen ask for one sign-in
  // by password.
  const verifyPin = async () => ({ ok: false, reason: "stale-device", lastSyncedAt: null }) as const;
  const auth = { ...withStaff, verifyPin, counterContext: () => Promise.resolve(null) };
  const { screen, path } = await openPage("/counter-signin", { auth: auth as never, discovery });
  await screen.getByText("Asha Rao").click();
  await expect.element(screen.getByText("Enter your PIN")).toBeVisible();
  await userEvent.keyboard("482913{Enter}");
  await expect.element(screen.getByText(/sign in there with your password once/)).toBeVisible();
  // Enter alone has to lead on from the message, with no click on a link.
  await userEvent.keyboard("{Enter}");
  await expect.poll(path).toBe("/login");
});

test("the sign-in screen leads to the PINs, and to a server that is not where it was", async () => {
  const server = testServer({ "GET /api/v1/me": nobody });
  const { screen, path } = await openPage("/login", { auth: withStaff, discovery });
  await expect.element(screen.getByRole("link", { name: "Sign in with your PIN" })).toBeVisible();
  const findServer = screen.getByRole("button", { name: "Find your shop’s server" });
  // As long as the server answers, there is no reason to offer a search for it.
  await expect.element(findServer).not.toBeInTheDocument();

  await screen.getByRole("textbox", { name: "Phone/Username/Email" }).fill("asha");
  await screen.getByLabelText(/^Password/).fill("secret-1");
  // From here on the server gives no answers, so the sign-in below fails and the search has to be
  // offered.
  server.answers = null;
  await screen.getByRole("button", { name: "Sign in", exact: true }).click();
  await expect.element(findServer).toBeVisible();
  await screen.getByRole("link", { name: "Sign in with your PIN" }).click();
  await expect.element(screen.getByRole("button", { name: /Asha Rao/ })).toBeVisible();
  // The offer outlasts the change of screen: it was made on the password form and still stands
  // beside the PINs.
  await expect.element(findServer).toBeVisible();
  expect(path()).toBe("/counter-signin");
});

test("the key for the PINs is heard before the counter has said who has one", async () => {
  testServer({ "GET /api/v1/me": nobody });
  const known = heldBack();
  const listUsers = () => known.wait.then(() => [asha]);
  const { screen } = await openPage("/login", { auth: { ...counterAuth, listUsers } });
  await expect.element(screen.getByText("Welcome back")).toBeVisible();
  // Pressed while the list of users is still held back. The key has to be remembered until the
  // list arrives, since only then is it known that anybody has a PIN.
  await userEvent.keyboard("{F2}");
  known.letGo();
  await expect.element(screen.getByRole("button", { name: /Asha Rao/ })).toBeVisible();
});

test("a server that takes long to say who is signed in keeps nobody from the PINs", async () => {
  testServer({});
  // A promise that never settles gives neither an answer nor an error, so the way to the PINs has
  // to be offered during the wait itself.
  apiConfig.fetch = () => new Promise(() => {});
  const { screen } = await openPage("/billing", { auth: withStaff });
  await screen.getByRole("button", { name: "Go on with your PIN" }).click();
  await expect.element(screen.getByRole("button", { name: /Asha Rao/ })).toBeVisible();
});

test("whoever has gone on by PIN keeps their work when the server says who was signed in before", async () => {
  const { wait, letGo } = heldBack();
  const owner = { ...signedIn, user: { ...signedIn.user, id: "owner" } };
  testServer({ "GET /api/v1/me": () => wait.then(() => owner) });
  // Shared by verifyPin and localSession: the counter reports no session until a PIN was accepted,
  // and that same session from then on.
  let session: LocalSession | null = null;
  const verifyPin = async () => {
    session = pinSession;
    return { ok: true, session } as const;
  };
  const auth = { ...withStaff, verifyPin, localSession: async () => session };
  const { screen, path } = await openPage("/profile", { auth });
  await screen.getByRole("button", { name: "Go on with your PIN" }).click();
  await screen.getByRole("button", { name: /Asha Rao/ }).click();
  // Six digits are a full PIN and are checked without Enter.
  await userEvent.keyboard("482913");
  await expect.poll(path).toBe("/my-dashboard");
  // The open search with "ri" in it is the work at stake. Building the page anew for another user
  // would close it or empty it.
  await userEvent.keyboard("{Control>}k{/Control}ri");
  const search = screen.getByRole("dialog").getByRole("combobox");
  await expect.element(search).toHaveValue("ri");
  // Only now does the server answer, and it names a user with another id than the PIN session was
  // opened for.
  letGo();
  // Without this pause the check below could pass before the late answer had any effect.
  await rest();
  await expect.element(search).toHaveValue("ri");
});

/** A counter at which every PIN is wrong. */
async function openPins() {
  testServer(null);
  const tried: string[] = [];
  const verifyPin = (_: string, pin: string) => {
    tried.push(pin);
    return Promise.resolve({ ok: false, reason: "wrong-pin", attemptsRemaining: 1 } as const);
  };
  const { screen } = await openPage("/counter-signin", { auth: { ...withStaff, verifyPin } });
  return { screen, tried };
}

test("the PIN pad takes digits from anywhere, and leaves Enter to a control that was gone to", async () => {
  const { screen, tried } = await openPins();
  // The button of the only user has the focus from the start, so Enter is enough to choose it.
  await expect.element(screen.getByRole("button", { name: /Asha Rao/ })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  // Here a screen reader leaves the digits to the pad, and says how many there are.
  await expect.element(screen.getByRole("application")).toHaveFocus();
  // The click moves the focus to this one button, yet the digits typed next still have to reach
  // the pad.
  await screen.getByRole("button", { name: "4", exact: true }).click();
  await expect.element(screen.getByText("1 of 6 digits typed")).toBeInTheDocument();
  // The sixth digit already completes "482913" and has it checked. The Enter after it must not
  // count as another attempt, so the PIN appears once in `tried`.
  await userEvent.keyboard("82913{Enter}");
  await expect.element(screen.getByText("That PIN is not correct")).toBeVisible();
  // An older PIN has four digits, and only Enter can tell that it is complete.
  dispatchEvent(new KeyboardEvent("keydown", { key: "४" }));
  // The key dispatched above is a Devanagari four, sent to the window and not to an element. The
  // pad reads it as 4, which together with 829 makes "4829".
  await userEvent.keyboard("829{Enter}");
  await expect.poll(() => tried).toEqual(["482913", "4829"]);

  // Starts from a control outside the pad, so that Tab reaches "Not you?" as it would for somebody
  // using the keyboard.
  screen.getByRole("button", { name: "Toggle theme" }).element().focus();
  await userEvent.tab();
  await expect.element(screen.getByRole("button", { name: "Not you?" })).toHaveFocus();
  // On a control that was reached on purpose, Enter has to press that control and not send the
  // PIN.
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByText("Who's at the counter?")).toBeVisible();
});

test("goods that are scanned over the PIN pad are no wrong PIN", async () => {
  const { screen, tried } = await openPins();
  await screen.getByRole("button", { name: /Asha Rao/ }).click();
  await expect.element(screen.getByText("0 of 6 digits typed")).toBeInTheDocument();
  // All digits share this one time, as if they came in the same instant. Such speed tells a
  // scanner from a hand.
  const scannedAt = performance.now();
  // There are thirteen digits. If they counted as typed, the first six, "890103", would be checked
  // at once as a PIN.
  for (const digit of "8901030865278") {
    typeAtOnce([digit], scannedAt);
    // The pad is drawn again with each.
    await Promise.resolve();
  }
  await rest();
  await expect.element(screen.getByText("0 of 6 digits typed")).toBeInTheDocument();
  // After the scan the pad has to be empty and listening: only the PIN typed by hand may show up
  // in `tried`.
  await userEvent.keyboard("482913");
  await expect.poll(() => tried).toEqual(["482913"]);
});

test("a counter that cannot check a PIN says so, and takes the next", async () => {
  testServer(null);
  // The rejection serves the first call alone; later calls get the answer set on the next line.
  const verifyPin = vi.fn().mockRejectedValueOnce(new Error("disk I/O error"));
  verifyPin.mockResolvedValue({ ok: false, reason: "wrong-pin", attemptsRemaining: 4 });
  const { screen } = await openPage("/counter-signin", { auth: { ...withStaff, verifyPin } });
  await screen.getByRole("button", { name: /Asha Rao/ }).click();
  await userEvent.keyboard("482913");
  const failure = screen.getByText("Something went wrong. Please try again.");
  await expect.element(failure).toBeVisible();
  // All six digits are typed afresh, so the failed check must have emptied the pad.
  await userEvent.keyboard("482913");
  await expect.element(screen.getByText("That PIN is not correct")).toBeVisible();
  await expect.element(failure).not.toBeInTheDocument();
});

test("at a shop's own server a username may be somebody's phone number", async () => {
  const sent: unknown[] = [];
  testServer({
    "GET /api/v1/me": nobody,
    "POST /api/auth/sign-in/username": keepIn(sent, new Refused(401, "INVALID_USERNAME_OR_PASSWORD")),
  });
  const { screen } = await openPage("/login", { edition: "standalone" });
  // By keys as fast as these, so many digits are a scan.
  await screen.getByRole("textbox", { name: "Username" }).fill("9876543210");
  await userEvent.keyboard("{Enter}secret-1{Enter}{Enter}");
  // The ten digits go out as a username, just as typed and with no country code, and the repeated
  // Enter adds no second request.
  await expect.poll(() => sent).toEqual([{ username: "9876543210", password: "secret-1" }]);
});

test("the owner of a shop with its own server sets a new password by recovery code", async () => {
  const { wait, letGo } = heldBack();
  testServer({
    "GET /api/v1/me": nobody,
    "POST /api/v1/first-run/recover": async (body) => {
      // Keeps the request pending until letGo, so that the disabled back button can be seen.
      await wait;
      // Comparing the whole text fixes the body exactly: the code without the spaces typed around
      // it, the password as it was typed, and no confirmation.
      return JSON.stringify(body) === '{"recoveryCode":"OLD-1","newPassword":"short"}'
        ? { username: "asha", recoveryCode: "NEW-2" }
        : new Refused(400, "INVALID");
    },
  });
  // The query opens the reset directly, and in this edition that is the form for the recovery
  // code.
  const { screen, path } = await openPage("/login?reset=1", { edition: "standalone" });
  await screen.getByLabelText("Recovery code").fill(" OLD-1 ");
  await screen.getByLabelText("New password").fill("short");
  await screen.getByLabelText("Confirm password").fill("short");
  await screen.getByRole("button", { name: "Reset password" }).click();
  // Nobody would see the new code.
  await expect.element(screen.getByRole("button", { name: "Back" })).toBeDisabled();
  letGo();
  await expect.element(screen.getByText("NEW-2")).toBeVisible();
  await screen.getByText("I have written it down").click();
  await screen.getByRole("button", { name: "Go to sign in" }).click();
  await expect.element(screen.getByRole("textbox", { name: "Username" })).toBeVisible();
  expect(path()).toBe("/login");
});

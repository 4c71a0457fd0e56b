import { expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";

const nobody = new Refused(401, "UNAUTHORIZED");

test("a version that the server no longer takes is replaced from the panel", async () => {
  testServer({ "GET /api/v1/me": new Refused(426, "UPGRADE_REQUIRED") });
  const known = { supported: true, readyVersion: null, lastCheckedAt: null, error: null, appVersion: "1" };
  let state: "checking" | "ready" = "checking";
  const install = vi.fn(() => Promise.resolve(true));
  const status = () => Promise.resolve({ ...known, state });
  const { screen } = await openPage("/login", { updates: { check: status, status, install } });
  await screen.getByRole("button", { name: "Update now" }).click();
  await expect.element(screen.getByText("Downloading the update.")).toBeVisible();
  expect(install).not.toHaveBeenCalled();
  state = "ready";
  await expect.poll(() => install.mock.calls.length).toBe(1);
});

test.each([
  ["nobody is signed in any more", nobody],
  ["somebody is", signedIn],
])(
  "who signs in with a version that has just become too old is led to the update, until it is taken again and %s",
  async (_, answer) => {
    const server = testServer({ "GET /api/v1/me": nobody });
    const { screen } = await openPage("/login");
    await screen.getByRole("textbox", { name: "Phone/Username/Email" }).fill("asha");
    await screen.getByLabelText(/^Password/).fill("secret-1");
    const tooOld = new Refused(426, "UPGRADE_REQUIRED");
    server.answers = { "GET /api/v1/me": tooOld, "POST /api/auth/sign-in/username": tooOld };
    await screen.getByRole("button", { name: "Sign in", exact: true }).click();
    await expect.element(screen.getByRole("alertdialog")).toHaveTextContent("This app is out of date");
    vi.useFakeTimers({ shouldAdvanceTime: true });
    onTestFinished(() => void vi.useRealTimers());
    await vi.advanceTimersByTimeAsync(20_000);
    await expect.element(screen.getByRole("alertdialog")).toBeVisible();
    server.answers = { "GET /api/v1/me": answer };
    await vi.advanceTimersByTimeAsync(20_000);
    await expect.element(screen.getByRole("alertdialog")).not.toBeInTheDocument();
  },
);

test("a save that is refused for the version's age leads to the update too", async () => {
  testServer({
    "GET /api/v1/me": signedIn,
    "GET /api/v1/account/pin": { hasPin: false, pinUpdatedAt: null, pinLength: 4, pinLoginEnabled: true },
    "PUT /api/v1/account/pin": new Refused(426, "UPGRADE_REQUIRED"),
  });
  const { screen } = await openPage("/profile");
  await expect.element(screen.getByText("Set your offline PIN")).toBeVisible();
  await userEvent.keyboard("4829{Enter}");
  await expect.element(screen.getByText("Enter it once more to confirm.")).toBeVisible();
  await userEvent.keyboard("4829{Enter}");
  await expect.element(screen.getByText("This app is out of date")).toBeVisible();
});

test("a counter opens once it has copied the shop's data, however long ago", async () => {
  testServer({ "GET /api/v1/me": signedIn });
  const state = (lastCompletedAt: string | null) =>
    ({
      enrolled: true,
      displayName: "Till 2",
      seriesCode: "B",
      branchId: "b1",
      sync: { lastCompletedAt, outbox: { pending: 0, quarantined: 0, oldestPendingAt: null } },
    }) as never;
  let push: (state: never) => void = () => {};
  const device = {
    state: () => Promise.resolve(state(null)),
    sync: () => new Promise<never>(() => {}),
    onStateChanged: (listener: typeof push) => {
      push = listener;
      return () => {};
    },
  };
  const { screen } = await openPage("/profile", { device });
  await expect.element(screen.getByText("Setting up this counter")).toBeVisible();
  push(state("2020-01-01T00:00:00.000Z"));
  await expect.element(screen.getByText("Sign-in & security")).toBeVisible();
});

test("a shop's own server is looked for until the counter has one", async () => {
  const server = testServer({ "GET /api/v1/me": nobody });
  const paired = vi.fn(() => Promise.resolve(null));
  const discovery = { paired, browse: () => Promise.resolve([]) };
  const { screen } = await openPage("/", { edition: "standalone", discovery });
  await expect.element(screen.getByText("No server found on this network.")).toBeVisible();
  expect(server.asked).toEqual([]);
});

test("the online service is asked at once; a counter without an address can look for a server", async () => {
  testServer({ "GET /api/v1/me": nobody });
  const discovery = { paired: () => Promise.resolve(null), browse: () => Promise.resolve([]) };
  const { screen } = await openPage("/", { discovery });
  await screen.getByRole("button", { name: "Find your shop’s server" }).click();
  await expect.element(screen.getByText("No server found on this network.")).toBeVisible();
  await screen.getByRole("button", { name: "Back" }).click();
  await expect.element(screen.getByText("Welcome back")).toBeVisible();
});

test("a counter waits for the shop to be set up", async () => {
  const server = testServer({
    "GET /api/v1/first-run/status": { stage: "owner", profile: null },
    "GET /api/v1/me": nobody,
  });
  const here = { origin: "http://10.0.0.2:3001", serverId: "s1", pairedAt: "" };
  const discovery = { paired: () => Promise.resolve(here) };
  const { screen } = await openPage("/", { edition: "standalone", discovery });
  await expect.element(screen.getByText("This shop is not set up yet")).toBeVisible();
  server.change({ "GET /api/v1/first-run/status": { stage: "done", profile: null } });
  await screen.getByRole("button", { name: "Check again" }).click();
  await expect.element(screen.getByText("Welcome back")).toBeVisible();

  // The server is set up anew under a counter that stays open.
  server.answers = {
    "GET /api/v1/first-run/status": { stage: "owner", profile: null },
    "POST /api/v1/auth/check-identifier": { exists: false, kind: "username" },
  };
  await screen.getByRole("textbox", { name: "Username" }).fill("asha");
  await userEvent.tab();
  await expect.element(screen.getByText("This shop is not set up yet")).toBeVisible();
});

test("on the server's own computer the owner gets an account and keeps the recovery code", async () => {
  const owners: unknown[] = [];
  const server = testServer({
    "GET /api/v1/first-run/status": { stage: "owner", profile: { shopName: "Rao Stores" } },
    "GET /api/v1/me": nobody,
    "POST /api/v1/first-run/owner": (owner) => {
      owners.push(owner);
      return { username: "asha.rao", recoveryCode: "AAAAA-BBBBB" };
    },
  });
  const here = {
    origin: "http://127.0.0.1:3001",
    serverId: "this-pc",
    pairedAt: "",
    serverHost: true as const,
  };
  const discovery = { paired: () => Promise.resolve(here) };
  const { screen } = await openPage("/", { edition: "standalone", discovery });
  const field = (name: string) => screen.getByRole("textbox", { name });
  await field("Your name").fill(" Asha Rao ");
  await field("Username").fill("Ash");
  await field("Username").fill("A!");
  await screen.getByLabelText(/^Password/).fill("secret-1");
  await screen.getByLabelText("Confirm password").fill("secret-1");
  const create = screen.getByRole("button", { name: "Create account" });
  await create.click();
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Use 3–30 letters");
  await field("Username").fill(" Asha.Rao ");
  await create.click();

  await expect.element(screen.getByText("AAAAA-BBBBB")).toBeVisible();
  expect(owners).toEqual([
    { shopName: "Rao Stores", ownerName: "Asha Rao", username: "asha.rao", password: "secret-1" },
  ]);
  const done = screen.getByRole("button", { name: "Go to sign in" });
  await expect.element(done).toBeDisabled();
  await screen.getByText("I have written it down").click();
  server.answers = {
    "GET /api/v1/first-run/status": { stage: "done", profile: null },
    "GET /api/v1/me": nobody,
  };
  await done.click();
  await expect.element(screen.getByText("Welcome back")).toBeVisible();
});

test("an owner whose account was made without an answer goes on, and hears that no code was kept", async () => {
  let stage = "owner";
  testServer({
    "GET /api/v1/first-run/status": () => ({ stage, profile: { shopName: "Rao Stores", ownerName: "Asha" } }),
    "GET /api/v1/me": nobody,
    "POST /api/v1/first-run/owner": () => {
      stage = "done";
      return new Refused(502, "BAD_GATEWAY");
    },
  });
  const here = { origin: "http://127.0.0.1:3001", serverId: "s1", pairedAt: "", serverHost: true as const };
  const discovery = { paired: () => Promise.resolve(here) };
  const { screen } = await openPage("/", { edition: "standalone", discovery });
  await screen.getByRole("textbox", { name: "Username" }).fill("asha");
  await screen.getByLabelText(/^Password/).fill("secret-1");
  await screen.getByLabelText("Confirm password").fill("secret-1");
  await screen.getByRole("button", { name: "Create account" }).click();
  await expect.element(screen.getByText("Welcome back")).toBeVisible();
  await expect.element(screen.getByText(/recovery code was lost on the way/)).toBeVisible();
});

test("a signed-in person passes all gates", async () => {
  testServer({ "GET /api/v1/me": signedIn });
  const { path } = await openPage("/");
  await expect.poll(path).toBe("/dashboard");
});

import "#ui/kit/theme/index.css";
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { LocalSession } from "#shared/staff/local-session.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import { setIdleLock } from "#ui/session/idle-lock.ts";
import { keepSession } from "#ui/session/unkept-session.ts";
import { counterAuth, openPage, pinSession, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { useOfflineNoticeStore } from "./offline-notice.ts";
import { useHideBanners } from "./page-header.tsx";
import { useCommandPalette } from "./search/palette-store.ts";
import { openFrame } from "./test-frame.tsx";

const MINUTE = 60_000;
const staff = [{ id: "u1", name: "Asha Rao", hasPin: true, lockedUntil: null, roleName: null }];

afterEach(() => {
  vi.useRealTimers();
  setIdleLock(false);
});

test.each(["/profile", "/settings"])("who walks away from %s is signed out", async (place) => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const security = { ...signedIn.security, idleTimeoutMinutes: 15 };
  const server = testServer({
    "GET /api/v1/me": { ...signedIn, security },
    "POST /api/auth/sign-out": { success: true },
  });
  const { screen, path } = await openPage(place, {});
  await expect.element(screen.getByText(/My Profile|Settings/).first()).toBeVisible();
  await vi.advanceTimersByTimeAsync(14 * MINUTE);
  await userEvent.keyboard("{Shift}");
  await vi.advanceTimersByTimeAsync(14 * MINUTE);
  await userEvent.hover(document.body);
  expect(server.asked).not.toContain("POST /api/auth/sign-out");
  await vi.advanceTimersByTimeAsync(MINUTE);
  await expect.poll(path).toBe("/login");
  await expect.element(screen.getByText(/nobody had used this counter/)).toBeVisible();
  expect(server.asked).toContain("POST /api/auth/sign-out");
});

test("what is half typed waits behind a cover for its person", async () => {
  // What is pressed bears the browser's own time.
  vi.useFakeTimers({
    shouldAdvanceTime: true,
    toFake: ["Date", "setTimeout", "clearTimeout", "setInterval"],
  });
  const permissions = ["accounting.view", "accounting.journal.create"];
  const security = { ...signedIn.security, idleTimeoutMinutes: 15 };
  const user = { ...signedIn.user, hasPassword: false };
  const me = { ...signedIn, user, permissions, security };
  let isSignedIn = true;
  keepSession(false);
  onTestFinished(() => keepSession(true));
  testServer({
    "GET /api/v1/me": () => (isSignedIn ? me : new Refused(401, "UNAUTHORIZED")),
    "GET /api/v1/account/pin": { hasPin: true, pinUpdatedAt: null, pinLength: 4, pinLoginEnabled: true },
    "GET /api/v1/accounting/accounts": { items: [] },
    "GET /api/v1/accounting/posting-rules": [],
    "POST /api/auth/sign-out": () => {
      isSignedIn = false;
      return { success: true };
    },
  });
  const { screen, path } = await openPage("/accounting/vouchers/new", {
    auth: {
      ...counterAuth,
      signOutLocal: async () => {},
      listUsers: async () => staff,
      verifyPin: async (_, pin) => {
        isSignedIn = pin === "4829";
        return isSignedIn
          ? { ok: true, session: {} as never }
          : { ok: false, reason: "wrong-pin", attemptsRemaining: 4 };
      },
    },
  });
  const narration = screen.getByRole("textbox", { name: "Narration" });
  await userEvent.fill(narration, "Rent of the upper floor");
  await vi.advanceTimersByTimeAsync(15 * MINUTE);
  const again = screen.getByRole("dialog", { name: "Sign in again" });
  await expect.element(again).toBeVisible();
  await userEvent.keyboard("{Control>}k{/Control}");
  await expect.element(screen.getByRole("dialog")).toHaveTextContent(/Sign in again/);
  getSelection()?.selectAllChildren(document.body);
  expect(String(getSelection())).toMatch(/^\s*Sign in again/);

  await userEvent.click(screen.getByText("Sign in as a different user"));
  await expect.element(screen.getByText(/Asha Rao has unfinished work/)).toBeVisible();
  await userEvent.click(screen.getByRole("button", { name: "Keep editing" }));
  await expect.poll(() => again.element().contains(document.activeElement)).toBe(true);
  await userEvent.keyboard("1111{Enter}");
  await expect.element(screen.getByText("That PIN is not correct")).toBeVisible();
  await userEvent.keyboard("4829{Enter}");
  await expect.element(again).not.toBeInTheDocument();
  await expect.element(narration).toHaveValue("Rent of the upper floor");
  await expect.element(narration).toHaveFocus();
  expect(path()).toBe("/accounting/vouchers/new");
  // They had not wanted to stay signed in.
  expect(localStorage.getItem("tobrenk.session.unkept")).toBe("1");
});

test("what was typed by somebody who came by PIN waits too, though the server knows nobody", async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  testServer({
    "GET /api/v1/me": new Refused(401, "UNAUTHORIZED"),
    "GET /api/v1/accounting/accounts": { items: [] },
    "GET /api/v1/accounting/posting-rules": [],
    "POST /api/auth/sign-out": { success: true },
  });
  const permissions = ["accounting.view", "accounting.journal.create"];
  let session: LocalSession | null = { ...pinSession, permissions };
  const { screen } = await openPage("/accounting/vouchers/new", {
    auth: {
      ...counterAuth,
      localSession: async () => session,
      signOutLocal: async () => {
        session = null;
      },
      listUsers: async () => staff,
    },
  });
  const narration = screen.getByRole("textbox", { name: "Narration" });
  await userEvent.fill(narration, "Rent of the upper floor");
  const field = narration.element();
  await vi.advanceTimersByTimeAsync(15 * MINUTE);
  const again = screen.getByRole("dialog", { name: "Sign in again" });
  await expect.element(again).toBeVisible();
  await vi.advanceTimersByTimeAsync(MINUTE);
  await expect.element(again).toBeVisible();
  expect(field.isConnected).toBe(true);
});

test("who cannot be signed out goes on working, and is not stopped at every key", async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const server = testServer({ "GET /api/v1/me": signedIn });
  const listUsers = vi.fn(async () => []);
  const { screen } = await openPage("/profile", { auth: { ...counterAuth, listUsers } });
  await expect.element(screen.getByText("My Profile").first()).toBeVisible();
  server.answers = null;
  await vi.advanceTimersByTimeAsync(15 * MINUTE);
  await expect.element(screen.getByText(/No one has an offline PIN/)).toBeVisible();
  listUsers.mockClear();
  await userEvent.keyboard("{Shift}");
  await vi.advanceTimersByTimeAsync(14 * MINUTE);
  expect(listUsers).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(MINUTE);
  await expect.poll(() => listUsers.mock.calls.length).toBeGreaterThan(0);
});

test("what stood open over the screens is neither read nor answered by the next person", async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  testServer({ "GET /api/v1/me": signedIn, "POST /api/auth/sign-out": { success: true } });
  const { screen, path } = await openPage("/profile", {});
  await expect.element(screen.getByText("My Profile").first()).toBeVisible();
  await userEvent.keyboard("{Control>}k{/Control}");
  const choices = [{ id: "issue", label: "Issue it" }] as const;
  const answer = ask({ title: "The invoice comes to ₹118.00", text: "", choices });
  await expect.element(screen.getByRole("button", { name: "Issue it" })).toBeVisible();
  await vi.advanceTimersByTimeAsync(15 * MINUTE);
  await expect.poll(path).toBe("/login");
  await expect.element(screen.getByRole("button", { name: "Issue it" })).not.toBeInTheDocument();
  expect([await answer, useCommandPalette.getState().open]).toEqual([null, false]);
});

test("who wakes a computer that has slept for longer is signed out as well", async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const security = { ...signedIn.security, idleTimeoutMinutes: 15 };
  testServer({ "GET /api/v1/me": { ...signedIn, security }, "POST /api/auth/sign-out": { success: true } });
  const { screen, path } = await openPage("/profile", {});
  await expect.element(screen.getByText("My Profile").first()).toBeVisible();
  vi.setSystemTime(Date.now() + 16 * MINUTE);
  await userEvent.keyboard("{Shift}");
  await expect.poll(path).toBe("/login");
});

test("a screen at rest follows the role that its person was given elsewhere", async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const server = testServer({ "GET /api/v1/me": signedIn });
  const { screen } = await openPage("/profile", {});
  const reports = screen.getByRole("link", { name: "Reports" });
  await expect.element(reports).toBeVisible();
  server.answers = { "GET /api/v1/me": { ...signedIn, permissions: [] } };
  await vi.advanceTimersByTimeAsync(MINUTE / 2);
  await expect.element(reports).not.toBeInTheDocument();
});

function Editor() {
  useHideBanners();
  return null;
}

test("a counter that has not heard from its server says so, where there is room", async () => {
  const state = (minutesAgo: number) => ({
    enrolled: true,
    displayName: "Till 2",
    seriesCode: "B",
    branchId: "b1",
    sync: {
      outbox: { pending: 0, quarantined: 0, oldestPendingAt: null },
      lastCompletedAt: new Date(Date.now() - minutesAgo * MINUTE).toISOString(),
    },
  });
  let push: (state: never) => void = () => {};
  const { screen, router } = await openFrame("/reports", {
    platform: {
      auth: counterAuth,
      db: {},
      device: {
        state: () => Promise.resolve(state(11) as never),
        onStateChanged: (listener) => {
          push = listener;
          return () => {};
        },
      },
    },
    screens: { "/editor": Editor },
  });
  const bar = screen.getByText("Till 2 (B) - offline since");
  await expect.element(bar).toBeVisible();
  await router.navigate("/editor");
  await expect.element(bar).not.toBeInTheDocument();
  await router.navigate("/reports");
  await expect.element(bar).toBeVisible();
  useOfflineNoticeStore.getState().set(false);
  await expect.element(bar).not.toBeInTheDocument();
  useOfflineNoticeStore.getState().set(true);
  await expect.element(bar).toBeVisible();
  push(state(9) as never);
  await expect.element(bar).not.toBeInTheDocument();
});

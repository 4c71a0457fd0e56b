import type { RouteObject } from "react-router";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { MeResponse } from "#shared/session/session.ts";
import { routeTable } from "#ui/app/routes.tsx";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import {
  counterAuth,
  openPage,
  openRoutes,
  pinSession,
  Refused,
  signedIn,
  testServer,
} from "#ui/testing/test-page.tsx";

const cashier: MeResponse = { ...signedIn, permissions: ["billing.invoice.create"] };
const withoutShop: MeResponse = { ...signedIn, tenantId: null, organizationId: null, permissions: [] };
const nobody = new Refused(401, "UNAUTHORIZED");
const hasPin = { hasPin: true, pinUpdatedAt: null, pinLength: 4, pinLoginEnabled: true };

/** The guards as they are, around nothing: what the screens do is tested with them. */
const withoutScreens = (routes: RouteObject[]): RouteObject[] =>
  routes.map(({ path, Component, children }) =>
    children
      ? { Component, children: withoutScreens(children) }
      : { path, Component: Component ?? (() => null) },
  );

test.each([
  ["nobody", "cloud", "/items", "/login", nobody],
  ["the owner", "cloud", "/login", "/dashboard", signedIn],
  ["a cashier", "cloud", "/nowhere", "/my-dashboard", cashier],
  ["an account without a shop", "cloud", "/dashboard", "/create-shop", withoutShop],
  ["an account without a shop", "cloud", "/login", "/login", withoutShop],
  ["nobody", "cloud", "/signup", "/signup", nobody],
  ["nobody", "standalone", "/signup", "/login", nobody],
  ["a server that is away", "cloud", "/billing", "/counter-signin", null],
  ["a server that is away", "standalone", "/billing", "/login", null],
] as const)("%s on the %s edition: %s leads to %s", async (_who, edition, from, to, me) => {
  testServer(me && { "GET /api/v1/me": me, "GET /api/v1/account/pin": hasPin });
  const { path } = await openRoutes(from, { auth: counterAuth, edition }, withoutScreens(routeTable));
  await expect.poll(path).toBe(to);
  // It stays there: no guard sends the visitor on.
  await new Promise((later) => setTimeout(later, 50));
  expect(path()).toBe(to);
});

test("an online account chooses a PIN before it goes on, and a session by PIN is never asked", async () => {
  const server = testServer({
    "GET /api/v1/me": signedIn,
    "GET /api/v1/account/pin": { ...hasPin, hasPin: false },
    "PUT /api/v1/account/pin": hasPin,
  });
  const { screen } = await openPage("/profile");
  await expect.element(screen.getByText("Set your offline PIN")).toBeVisible();
  await userEvent.keyboard("1234{Enter}");
  await expect.element(screen.getByText("Too easy to guess.")).toBeVisible();
  await userEvent.keyboard("4829{Enter}");
  await expect.element(screen.getByText("Enter it once more to confirm.")).toBeVisible();
  await userEvent.keyboard("4820{Enter}");
  await expect.element(screen.getByText("Those two did not match. Start again.")).toBeVisible();
  await userEvent.keyboard("4829{Enter}");
  await expect.element(screen.getByText("Enter it once more to confirm.")).toBeVisible();
  await userEvent.keyboard("4829{Enter}");
  await expect.element(screen.getByText("Sign-in & security")).toBeVisible();

  await screen.unmount();
  server.asked = [];
  const byPin = await openPage("/profile", {
    auth: { ...counterAuth, localSession: () => Promise.resolve(pinSession) },
  });
  await expect.element(byPin.screen.getByText("You signed in with your PIN.")).toBeVisible();
  expect(server.asked.filter((route) => /\/(me|pin)$/.test(route))).toEqual([]);
});

test("nobody can leave a counter that would then let nobody in", async () => {
  const server = testServer({ "GET /api/v1/me": signedIn, "GET /api/v1/account/pin": hasPin });
  const signOutLocal = vi.fn(() => Promise.resolve());
  const { screen, path } = await openPage("/profile", { auth: { ...counterAuth, signOutLocal } });
  await expect.element(screen.getByText("Sign-in & security")).toBeVisible();
  server.answers = null;
  await screen.getByRole("button", { name: "Sign out" }).last().click();
  await expect.element(screen.getByText("No one has an offline PIN on this counter.")).toBeVisible();
  expect(signOutLocal).not.toHaveBeenCalled();
  expect(path()).toBe("/profile");
});

test("whom the server no longer knows is signed out all the same, and nobody goes on as they meanwhile", async () => {
  testServer({
    "GET /api/v1/me": signedIn,
    "GET /api/v1/account/pin": hasPin,
    "POST /api/auth/sign-out": nobody,
  });
  const left = heldBack();
  const signOutLocal = () => left.wait;
  const listUsers = () =>
    Promise.resolve([{ id: "u1", name: "Asha", hasPin: true, lockedUntil: null, roleName: null }]);
  const { screen, path } = await openPage("/profile", { auth: { ...counterAuth, signOutLocal, listUsers } });
  await screen.getByRole("button", { name: "Sign out" }).last().click();
  await expect.element(screen.getByRole("dialog", { name: "Signing out…" })).toBeVisible();
  await userEvent.keyboard("{Escape}{Control>}k{/Control}");
  expect(screen.getByRole("dialog").elements()).toHaveLength(1);
  left.letGo();
  await expect.poll(path).toBe("/login");
});

test("the sign-in screen behind a sign-out stands still: nothing moves under the next person's hand", async () => {
  const later = heldBack();
  let isOut = false;
  testServer({
    "GET /api/v1/me": () => (isOut ? nobody : signedIn),
    "GET /api/v1/account/pin": hasPin,
    "POST /api/auth/sign-out": () => {
      isOut = true;
      return { success: true };
    },
  });
  const listUsers = () => (isOut ? later.wait.then(() => []) : Promise.resolve([]));
  const signOutLocal = () => Promise.resolve();
  const { screen } = await openPage("/profile", { auth: { ...counterAuth, signOutLocal, listUsers } });
  await screen.getByRole("button", { name: "Sign out" }).last().click();
  await expect.element(screen.getByText("Welcome back")).toBeVisible();
  expect(document.querySelector('a[href="/counter-signin"]')).toBeNull();
  later.letGo();
});

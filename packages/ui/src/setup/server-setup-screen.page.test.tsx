/*
 * Drives the server setup screen in a browser with a faked discovery, whose browse, pair and use
 * answers are scripted for each test. Together the tests follow a server from being found to being
 * used: by code, during a slow search, and with a manager's approval by PIN or by password. The
 * calls that reach use are checked as well as the texts on screen.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { ServerCandidate } from "#shared/server/candidates.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { counterAuth } from "#ui/testing/test-page.tsx";
import { ServerSetupScreen } from "./server-setup-screen.tsx";

/**
 * Unusable as it stands; tests that need a usable server override usable and reason together.
 */
const found: ServerCandidate = {
  origin: "http://10.0.0.2:3001",
  host: "10.0.0.2",
  port: 3001,
  serverId: "s1",
  appVersion: "0.24.0",
  usable: false,
  reason: "counter-too-old",
  via: "mdns",
};

test("a typed code leads to the server, or says why it does not", async () => {
  // One answer for each press of Connect, in this order: a rejected code, a server that cannot be
  // used, and the same server now usable.
  const answers = [
    "bad-code",
    { ...found, via: "pairing-code" },
    { ...found, usable: true, reason: null },
  ] as const;
  const pair = vi.fn();
  for (const answer of answers) pair.mockResolvedValueOnce(answer);
  // The first attempt to use the server fails and later ones succeed, so one test covers both the
  // error and the retry.
  const use = vi.fn().mockRejectedValueOnce(new Error("the disk is full")).mockResolvedValue(true);
  const onPaired = vi.fn();
  const discovery = { browse: () => Promise.resolve([found]), pair, use };
  const screen = await render(<ServerSetupScreen onPaired={onPaired} />, {
    wrapper: onPlatform(testPlatform({ discovery })),
  });
  await expect.element(screen.getByText("Found automatically")).toBeVisible();
  const code = screen.getByLabelText("Pairing code");
  const connect = screen.getByRole("button", { name: "Connect" });
  // Nothing has been typed yet, and an empty code cannot be sent.
  await expect.element(connect).toBeDisabled();

  await code.fill("pair-1");
  await connect.click();
  await expect.element(screen.getByText("That code does not look right.")).toBeVisible();

  await code.fill("pair-2");
  await connect.click();
  await expect.element(screen.getByText("From the code you typed")).toBeVisible();
  // The search and the code found the same origin, so the entry from the code replaces the other
  // and one row remains.
  expect(screen.getByRole("listitem").elements()).toHaveLength(1);
  // An unusable server is listed with its reason but not put to use.
  expect(use).not.toHaveBeenCalled();

  // The code is still in the field. This answer is usable, so use is called without a further
  // click and its rejection becomes the general error.
  await connect.click();
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Something went wrong");
  expect(onPaired).not.toHaveBeenCalled();

  // The server stayed in the list after the failure, so its own button can try again.
  await screen.getByRole("button", { name: "Use this server" }).click();
  await expect.poll(() => onPaired.mock.calls.length).toBe(1);
  expect(use).toHaveBeenCalledWith(found.origin);
});

test("a server that a code has found stays when the search of the network ends", async () => {
  // Holds the search open so that the code's answer arrives first.
  const { wait, letGo } = heldBack();
  const discovery = {
    browse: () => wait.then(() => []),
    pair: () => Promise.resolve({ ...found, via: "pairing-code" } as const),
  };
  const screen = await render(<ServerSetupScreen onPaired={() => {}} />, {
    wrapper: onPlatform(testPlatform({ discovery })),
  });
  await screen.getByLabelText("Pairing code").fill("pair-1");
  await screen.getByRole("button", { name: "Connect" }).click();
  const server = screen.getByText("From the code you typed");
  await expect.element(server).toBeVisible();
  letGo();
  await wait;
  // Leaves time for the finished search to be drawn; without the pause the check could pass before
  // a wrong removal showed.
  await new Promise((later) => setTimeout(later, 50));
  await expect.element(server).toBeVisible();
});

test("a counter of a shop takes another server only with the PIN of somebody who may manage the shop", async () => {
  const owner = { id: "asha", name: "Asha Rao", hasPin: true, lockedUntil: null, roleName: "Owner" };
  // Two approvers, so that the list of people appears instead of one person being chosen at once.
  const question = { approvers: [owner, { ...owner, id: "ravi", name: "Ravi Nair" }] };
  // A refusal is the same question again with the reason added.
  const wrong = { ...question, refusal: { ok: false, reason: "wrong-pin", attemptsRemaining: 1 } };
  const use = vi.fn();
  for (const answer of [question, wrong, true]) use.mockResolvedValueOnce(answer);
  const onPaired = vi.fn();
  const usable = { ...found, usable: true, reason: null };
  const discovery = { browse: () => Promise.resolve([usable]), use };
  const screen = await render(<ServerSetupScreen onPaired={onPaired} />, {
    wrapper: onPlatform(testPlatform({ discovery, auth: counterAuth })),
  });
  await screen.getByRole("button", { name: "Use this server" }).click();
  await expect.element(screen.getByText(/somebody who may manage the shop/)).toBeVisible();
  await screen.getByRole("button", { name: "Asha Rao" }).click();
  // Typed without clicking the pad first, so this also shows that the pad takes the focus by
  // itself.
  await userEvent.keyboard("111111{Enter}");
  await expect.element(screen.getByText("That PIN is not correct")).toBeVisible();
  // The pad is disabled during the check and must have the focus back afterwards, or the next
  // digits would go nowhere.
  await expect.element(screen.getByRole("application")).toHaveFocus();
  expect(onPaired).not.toHaveBeenCalled();

  await userEvent.keyboard("482913{Enter}");
  await expect.poll(() => onPaired.mock.calls.length).toBe(1);
  // The first call carries the origin alone; the approval is added only once somebody has given a
  // secret.
  expect(use.mock.calls).toEqual([
    [found.origin],
    [found.origin, { userId: "asha", secret: "111111" }],
    [found.origin, { userId: "asha", secret: "482913" }],
  ]);
});

test("where managers have no PIN, each of them can be chosen and gives their password", async () => {
  const owner = { id: "asha", name: "Asha Rao", hasPin: false, lockedUntil: null, roleName: "Owner" };
  // The one-time answer is used before the standing one, although it is set later: first the
  // question, then true.
  const use = vi
    .fn()
    .mockResolvedValue(true)
    .mockResolvedValueOnce({ approvers: [owner, { ...owner, id: "ravi", name: "Ravi Nair" }] });
  const usable = { ...found, usable: true, reason: null };
  const discovery = { browse: () => Promise.resolve([usable]), use };
  const screen = await render(<ServerSetupScreen onPaired={() => {}} />, {
    wrapper: onPlatform(testPlatform({ discovery, auth: counterAuth })),
  });
  await screen.getByRole("button", { name: "Use this server" }).click();
  await screen.getByRole("button", { name: "Ravi Nair" }).click();
  // Polled, because the field receives the focus only after the form has been drawn.
  await expect.poll(() => document.activeElement?.matches("[type=password]")).toBe(true);
  // Enter is pressed twice on purpose: the last call must still carry the full password and not an
  // emptied field.
  await userEvent.keyboard("secret{Enter}{Enter}");
  await expect.poll(() => use.mock.lastCall).toEqual([found.origin, { userId: "ravi", secret: "secret" }]);
});

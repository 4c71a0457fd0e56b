/*
 * Checks the panels about the server: what the owner sees, what a cloud server leaves out, when
 * reconnecting is offered, and that nobody without the right causes a request. The status below is
 * the common ground, and a test lays its own changes over it. Where something must be absent, the
 * test first waits for a sign that the panel has settled, because absence alone would also hold
 * before anything was drawn.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { PairedServer } from "#shared/server/candidates.ts";
import type { ServerStatus } from "#shared/server/status.ts";
import type { UpdateStatus } from "#shared/server/updates.ts";
import { openSettings } from "../test-settings.tsx";

/**
 * Made with trouble in it: the disk is not encrypted and the last backup failed its check, so both
 * warnings are due unless a test changes that.
 */
const status: ServerStatus = {
  serverId: "server-1",
  edition: "standalone",
  appVersion: "2.0.0",
  protocolVersion: 1,
  platform: "linux",
  uptimeSeconds: 1,
  pairingCode: "ABCD-EFGH",
  lanAddress: null,
  disk: { state: "off", mechanism: "LUKS" },
  backups: {
    state: "running",
    lastAttemptAt: null,
    lastLocalAt: null,
    lastSecondAt: null,
    lastSecondError: null,
    lastVerifiedAt: "2026-06-12T05:00:00Z",
    lastVerifyError: "corrupt",
    localCount: 3,
    directory: "/backups",
    secondDirectory: null,
    recoveryKey: "KEY-1",
  },
  hostedUpdateVersion: null,
};
const update: UpdateStatus = {
  state: "ready",
  readyVersion: "2.1.0",
  lastCheckedAt: null,
  error: null,
  appVersion: "2.0.0",
  supported: false,
};
/**
 * Has no serverHost, which makes this a till apart from the server's computer.
 */
const paired = { origin: "http://10.0.0.2", serverId: "server-1", pairedAt: "2026-01-01T00:00:00Z" };

/**
 * Replaces whole fields and does not merge inside them, so a change to one part of the backups has
 * to spread the others in.
 */
const answersOf = (changed: Partial<ServerStatus>) => ({
  "GET /api/v1/support/status": { ...status, ...changed },
});

test("the owner sees what is wrong with the server, and its key only when asked for", async () => {
  const { screen } = await openSettings("/settings/about", {
    answers: answersOf({}),
    platform: { updates: { status: async () => update } },
  });
  await expect.element(screen.getByText("ABCD-EFGH")).toBeVisible();
  await expect.element(screen.getByText(/^Version 2.1.0 installs when you close/)).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Restart now" })).toBeVisible();
  await expect.element(screen.getByText(/disk is not encrypted/)).toBeVisible();
  await expect
    .element(screen.getByText("The last backup could not be opened. Please call us."))
    .toBeVisible();
  // The status already carries the key at this point; the panel must hold it back until the button
  // is pressed.
  await expect.element(screen.getByText("KEY-1")).not.toBeInTheDocument();
  await userEvent.click(screen.getByRole("button", { name: "Show the key" }));
  await expect.element(screen.getByText("KEY-1")).toBeVisible();
});

test("a cloud server has no id, disk or backups of the shop's own", async () => {
  // The disk still reads "off" here, so it is the edition that has to silence the warning.
  const { screen } = await openSettings("/settings/about", {
    answers: answersOf({ edition: "cloud", backups: { ...status.backups, state: "not-standalone" } }),
  });
  await expect.element(screen.getByText("Backed up to the cloud, automatically.")).toBeVisible();
  for (const absent of ["Server ID", "App version", "Updates", /disk is not encrypted/]) {
    await expect.element(screen.getByText(absent)).not.toBeInTheDocument();
  }
});

// Each row gives a name for the test, what the platform says it is paired with, and whether the
// button is due.
test.each<[string, PairedServer | null, boolean]>([
  ["a till that was paired with it", paired, true],
  ["the server's own computer", { ...paired, serverHost: true }, false],
  ["a till of the online service", null, false],
])("%s: the server that has moved can be looked for", async (_, server, canReconnect) => {
  // A spy, so that the test can tell when the pairing has been read.
  const read = vi.fn(async () => server);
  const { screen } = await openSettings("/settings/support", { platform: { discovery: { paired: read } } });
  // No answer is given for the status, so its details are missing. Reconnecting must be offered
  // even then.
  await expect.element(screen.getByText("Could not load this server’s details.")).toBeVisible();
  // Until this read has settled the button is absent in all three cases, and the two that expect
  // no button would pass without proving anything.
  await expect.poll(() => read.mock.settledResults).toHaveLength(1);
  const reconnect = screen.getByRole("button", { name: "Reconnect to the server" });
  if (canReconnect) await expect.element(reconnect).toBeVisible();
  else await expect.element(reconnect).not.toBeInTheDocument();
});

test("without the right to the settings, the server is not asked", async () => {
  const { screen, server } = await openSettings("/settings/support", { permissions: [] });
  await expect.element(screen.getByText("Support details are managed by the shop owner.")).toBeVisible();
  // Read once the denial is on the screen, when the panel has already chosen not to mount the part
  // that asks.
  expect(server.asked).not.toContain("GET /api/v1/support/status");
});

import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { ServerStatus } from "#shared/server/status.ts";
import type { UpdateStatus } from "#shared/server/updates.ts";
import { openSettings } from "../test-settings.tsx";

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
const paired = { origin: "http://10.0.0.2", serverId: "server-1", pairedAt: "2026-01-01T00:00:00Z" };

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
  await expect.element(screen.getByText("KEY-1")).not.toBeInTheDocument();
  await userEvent.click(screen.getByRole("button", { name: "Show the key" }));
  await expect.element(screen.getByText("KEY-1")).toBeVisible();
});

test("a cloud server has no id, disk or backups of the shop's own", async () => {
  const { screen } = await openSettings("/settings/about", {
    answers: answersOf({ edition: "cloud", backups: { ...status.backups, state: "not-standalone" } }),
  });
  await expect.element(screen.getByText("Backed up to the cloud, automatically.")).toBeVisible();
  for (const absent of ["Server ID", "App version", "Updates", /disk is not encrypted/]) {
    await expect.element(screen.getByText(absent)).not.toBeInTheDocument();
  }
});

test("only a till of a shop with its own server can be pointed at it again", async () => {
  async function openSupport(edition: ServerStatus["edition"], isServerHost: boolean) {
    const read = vi.fn(async () => ({ ...paired, ...(isServerHost && { serverHost: true as const }) }));
    const { screen } = await openSettings("/settings/support", {
      answers: answersOf({ edition }),
      platform: { discovery: { paired: read } },
    });
    await expect.element(screen.getByRole("link", { name: "Save diagnostics file" })).toBeVisible();
    await expect.poll(() => read.mock.settledResults).toHaveLength(1);
    return screen;
  }
  const reconnect = { name: "Reconnect to the server" };
  const till = await openSupport("standalone", false);
  await expect.element(till.getByRole("button", reconnect)).toBeVisible();
  await till.unmount();
  for (const [edition, isServerHost] of [["standalone", true] as const, ["cloud", false] as const]) {
    const screen = await openSupport(edition, isServerHost);
    await expect.element(screen.getByRole("button", reconnect)).not.toBeInTheDocument();
    await screen.unmount();
  }
});

test("without the right to the settings, the server is not asked", async () => {
  const { screen, server } = await openSettings("/settings/support", { permissions: [] });
  await expect.element(screen.getByText("Support details are managed by the shop owner.")).toBeVisible();
  expect(server.asked).not.toContain("GET /api/v1/support/status");
});

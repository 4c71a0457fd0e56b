/*
 * Runs the devices page in a browser against scripted server answers. The first test walks through
 * a refused rename, a cancelled revoke and a confirmed one, in that order, on shared answers. The
 * second shows that the list is not even requested without the permission.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { DeviceResponse } from "#shared/server/devices.ts";
import { keepIn, Refused } from "#ui/testing/test-page.tsx";
import { openSettings } from "../test-settings.tsx";

/**
 * Has a counter code, so revoking it must show the extra note about that code.
 */
const counter: DeviceResponse = {
  id: "d1",
  deviceType: "desktop",
  displayName: "Front counter",
  seriesCode: "A",
  platform: null,
  appVersion: null,
  status: "active",
  enrolledAt: "2026-04-01T05:00:00Z",
  lastSeenAt: null,
  revokedAt: null,
};
/**
 * Has no counter code, which is the case where the note must stay away.
 */
const phone: DeviceResponse = {
  ...counter,
  id: "d2",
  deviceType: "mobile",
  displayName: "Ravi's phone",
  seriesCode: null,
};

test("a device is renamed, and revoked for good only after a warning", async () => {
  // Replaced by the revoke answer below; the list answer reads it anew on each request, so a
  // reload shows the revoked status.
  let devices = [counter, phone];
  const sent: unknown[] = [];
  const { screen, server } = await openSettings("/settings/devices", {
    permissions: ["devices.manage"],
    answers: {
      "GET /api/v1/devices": () => ({ items: devices }),
      "PATCH /api/v1/devices/d1": keepIn(sent, new Refused(409, "Another device has this name")),
      "POST /api/v1/devices/d1/revoke": () => {
        devices = [{ ...counter, status: "revoked" }, phone];
        return devices[0] ?? null;
      },
    },
  });
  const row = screen.getByRole("row", { name: /Front counter/ });
  await userEvent.click(row.getByRole("button", { name: "Rename" }));
  const name = screen.getByRole("textbox", { name: "Device name" });
  // A lone space trims to nothing, so saving stays disabled.
  await userEvent.fill(name, " ");
  await expect.element(screen.getByRole("button", { name: "Save" })).toBeDisabled();
  await userEvent.fill(name, " Till 1 ");
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByText("Another device has this name")).toBeVisible();
  // After a refusal the dialog stays open with the raw text, spaces included, although the trimmed
  // name was sent.
  await expect.element(name).toHaveValue(" Till 1 ");
  // Also proves that the blank name was never sent.
  expect(sent).toEqual([{ displayName: "Till 1" }]);
  await userEvent.click(screen.getByRole("button", { name: "Cancel" }));

  await userEvent.click(
    screen.getByRole("row", { name: /Ravi's phone/ }).getByRole("button", { name: "Revoke" }),
  );
  await expect.element(screen.getByText(/Issued invoices stay on record/)).toBeVisible();
  await expect.element(screen.getByText(/^Counter code/)).not.toBeInTheDocument();
  await userEvent.click(screen.getByRole("button", { name: "Cancel" }));

  await userEvent.click(row.getByRole("button", { name: "Revoke" }));
  await expect.element(screen.getByText(/^Counter code A will be retired/)).toBeVisible();
  await userEvent.click(screen.getByRole("button", { name: "Revoke device" }));
  await expect.element(row.getByText("Revoked")).toBeVisible();
  // A revoked row offers no action, so no button may be left in it.
  await expect.element(row.getByRole("button")).not.toBeInTheDocument();
  expect(server.asked).toContain("POST /api/v1/devices/d1/revoke");
});

test("without the right, the devices are not read", async () => {
  const { screen, server } = await openSettings("/settings/devices", { permissions: [] });
  await expect
    .element(screen.getByText("You do not have permission to view this shop’s devices."))
    .toBeVisible();
  expect(server.asked).not.toContain("GET /api/v1/devices");
});

import { afterAll, expect, test, vi } from "vitest";
import type { TobrenkBridge } from "#bridge/types.ts";
import { cleanBridgeError, getBridge } from "./bridge.ts";
import { DesktopPlatform } from "./desktop.ts";

const refuse = (message: string) => () => Promise.reject(new Error(message));
const page = vi.fn((_payload: object) => Promise.resolve());

/** A main process that refuses most things. */
const bridge = {
  kind: "desktop",
  billing: {
    finalizeOffline: refuse(
      "Error invoking remote method 'tobrenk:billing:finalize-offline': Error: A bill needs at least one line",
    ),
  },
  print: { openDrawer: refuse("Error: not-configured|This counter has no receipt printer set up."), page },
  auth: { onSessionChanged: () => () => "stopped" },
};
afterAll(() => Reflect.deleteProperty(window, "tobrenk"));

test("without the bridge a call says so, and a later one looks again", async () => {
  await expect(DesktopPlatform.db.priceTiers()).rejects.toThrow("bridge script is missing");
  expect(() => DesktopPlatform.print.openDrawer()).toThrow("bridge script is missing");
  window.tobrenk = bridge as unknown as TobrenkBridge;
  expect(getBridge()).toBe(getBridge());
});

test("a refusal arrives in the main process's own words", async () => {
  const saved = DesktopPlatform.offlineBilling.finalize({} as never);
  await expect(saved).rejects.toMatchObject({ message: "A bill needs at least one line", cause: {} });
  await expect(DesktopPlatform.print.openDrawer()).rejects.toThrow(
    /^not-configured\|This counter has no receipt printer set up\.$/,
  );
  expect(cleanBridgeError("Saved: 2 Errors: none")).toBe("Saved: 2 Errors: none");
  expect(DesktopPlatform.auth.onSessionChanged(() => {})()).toBe("stopped");
});

test("what is not given is not sent", async () => {
  await DesktopPlatform.print.printPage("<p>", { deviceName: "Desk" });
  await DesktopPlatform.print.printPage("<p>", { copies: 2 });
  expect(page.mock.calls).toEqual([[{ html: "<p>", deviceName: "Desk" }], [{ html: "<p>", copies: 2 }]]);
});

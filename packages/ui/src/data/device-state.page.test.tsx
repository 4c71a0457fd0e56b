import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { businessToday, setShopClock } from "#shared/rules/business-date.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { DeviceStateWatcher, deviceStateKey, useDeviceState } from "./device-state.ts";

const named = (displayName: string) => ({ displayName }) as never;

const Screen = () => useDeviceState().data?.displayName;

/** Something read it once, and shows nothing of it. */
function ReadBefore() {
  const queryClient = useQueryClient();
  useEffect(() => void queryClient.setQueryData(deviceStateKey, named("as it was")), [queryClient]);
  return null;
}

test("a screen that opens later knows what the counter said while no screen showed it", async () => {
  let push: (state: never) => void = () => {};
  const onStateChanged = (listener: typeof push) => {
    push = listener;
    return () => {};
  };
  const device = { state: () => Promise.resolve(named("as it was")), onStateChanged };
  const Platform = onPlatform(testPlatform({ device }));
  const app = (isOpen: boolean) => (
    <Platform>
      <DeviceStateWatcher />
      <ReadBefore />
      {isOpen && <Screen />}
    </Platform>
  );
  const screen = await render(app(false));
  push(named("as it is"));
  await screen.rerender(app(true));
  await expect.element(screen.getByText("as it is")).toBeVisible();
});

test("the page keeps the shop's day when somebody sets the computer's clock", async () => {
  const today = businessToday();
  const readClock = Date.now;
  let setBy = 0;
  const clock = vi.spyOn(Date, "now").mockImplementation(() => readClock() + setBy);
  onTestFinished(() => {
    clock.mockRestore();
    setShopClock(0);
  });
  const device = {
    state: () => Promise.resolve({ clockAheadMs: -setBy } as never),
    onStateChanged: () => () => {},
  };
  await render(<DeviceStateWatcher />, { wrapper: onPlatform(testPlatform({ device })) });
  setBy = 3 * 86_400_000;
  expect(businessToday()).not.toBe(today);
  await expect.poll(businessToday, { timeout: 5_000 }).toBe(today);
});

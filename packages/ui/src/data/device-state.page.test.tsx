import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { businessToday, shopTime } from "#shared/rules/business-date.ts";
import { itIsNoon } from "#shared/rules/noon.fixture.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { DeviceStateWatcher, deviceStateKey, useDevice } from "./device-state.ts";
import type { Moves } from "./read-again.ts";
import { useWrite } from "./writes.ts";

const named = (displayName: string, pending = 0) => ({ displayName, sync: { outbox: { pending } } }) as never;

/** A counter that says how it stands whenever the test lets it. */
function talkingCounter(state: never) {
  const listeners: ((state: never) => void)[] = [];
  const onStateChanged = (listener: (state: never) => void) => {
    listeners.push(listener);
    return () => {};
  };
  return {
    device: { state: () => Promise.resolve(state), onStateChanged },
    push(changed: never) {
      for (const tell of listeners) tell(changed);
    },
  };
}

const Screen = () => useDevice(({ displayName }) => displayName);

/** Something read it once, and shows nothing of it. */
function ReadBefore() {
  const queryClient = useQueryClient();
  useEffect(() => void queryClient.setQueryData(deviceStateKey, named("as it was")), [queryClient]);
  return null;
}

test("a screen that opens later knows what the counter said while no screen showed it", async () => {
  const { device, push } = talkingCounter(named("as it was"));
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

function Name({ onDrawn }: { onDrawn: () => void }) {
  onDrawn();
  return useDevice(({ displayName }) => displayName);
}

const Waiting = () => `${useDevice(({ sync }) => sync.outbox.pending)} waiting`;

test("a sync draws again only what shows something of it", async () => {
  const { device, push } = talkingCounter(named("Till 2"));
  const drawn = vi.fn();
  const screen = await render(
    <>
      <DeviceStateWatcher />
      <Name onDrawn={drawn} />
      <Waiting />
    </>,
    { wrapper: onPlatform(testPlatform({ device })) },
  );
  await expect.element(screen.getByText("0 waiting")).toBeVisible();
  drawn.mockClear();
  push(named("Till 2", 5));
  await expect.element(screen.getByText("5 waiting")).toBeVisible();
  expect(drawn).not.toHaveBeenCalled();
});

function Bills({ read }: { read: () => Promise<string> }) {
  const { data } = useQuery({ queryKey: ["bills"], queryFn: read });
  return `${useDevice(({ displayName }) => displayName)} sold ${data}`;
}

test("bills that were made without the server are read once it has received them", async () => {
  const { device, push } = talkingCounter(named("Till 2", 3));
  let inShop = "nothing";
  const screen = await render(
    <>
      <DeviceStateWatcher />
      <Bills read={async () => inShop} />
    </>,
    { wrapper: onPlatform(testPlatform({ device })) },
  );
  await expect.element(screen.getByText("Till 2 sold nothing")).toBeVisible();
  inShop = "three things";
  push(named("Till 2", 0));
  await expect.element(screen.getByText("Till 2 sold three things")).toBeVisible();
});

function Write({ moves }: { moves: Moves }) {
  const { mutate, data } = useWrite(async () => `${moves} written`, moves);
  return (
    <button type="button" onClick={() => mutate()}>
      {data ?? moves}
    </button>
  );
}

test("who may work here and what holds offline is copied to the counter at once", async () => {
  const sync = vi.fn(async () => named("Till 2"));
  const { device } = talkingCounter(named("Till 2"));
  const screen = await render(
    <>
      <Write moves="trade" />
      <Write moves="settings" />
    </>,
    { wrapper: onPlatform(testPlatform({ device: { ...device, sync } })) },
  );
  await screen.getByRole("button", { name: "trade" }).click();
  await expect.element(screen.getByText("trade written")).toBeVisible();
  expect(sync).not.toHaveBeenCalled();
  await screen.getByRole("button", { name: "settings" }).click();
  await expect.poll(() => sync.mock.calls.length).toBe(1);
});

test("the page keeps the shop's day when somebody sets the computer's clock", async () => {
  const today = itIsNoon();
  const aheadMs = shopTime().getTime() - Date.now();
  const readClock = Date.now;
  let setBy = 0;
  const clock = vi.spyOn(Date, "now").mockImplementation(() => readClock() + setBy);
  onTestFinished(() => clock.mockRestore());
  const device = {
    state: () => Promise.resolve({ clockAheadMs: aheadMs - setBy } as never),
    onStateChanged: () => () => {},
  };
  await render(<DeviceStateWatcher />, { wrapper: onPlatform(testPlatform({ device })) });
  setBy = 3 * 86_400_000;
  expect(businessToday()).not.toBe(today);
  await expect.poll(businessToday).toBe(today);
});

import { join } from "node:path";
import { expect, test } from "vitest";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { SIGN_OUT_PATH } from "#main/server/proxy.ts";
import { mirrorWriting } from "#main/server/shop.fixture.ts";
import { openShopClock } from "#main/server/shop-clock.ts";
import { createStaffOnDuty } from "#main/staff/session.ts";
import { APP_ORIGIN } from "#shell/private-origin.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { createPageTraffic } from "./page-traffic.ts";

test("a sign-out whose answer comes late leaves whoever has signed in since their rights", async () => {
  const staff = createStaffOnDuty();
  const nothing = async () => {};
  const traffic = createPageTraffic({
    db: temporaryMirror(),
    api: { callApi: nothing },
    clock: openShopClock({ file: join(testFolder(), "server-time.json") }),
    tellTime: () => {},
    secrets: mirrorWriting,
    staff,
    ownShop: { hearWhoIsThere: () => {} },
    isServerConfirmed: () => true,
    resumeIfOffline: async () => true,
    pushOutboxNow: () => {},
    catchUp: nothing,
    pullNumbering: nothing,
    pullSeries: nothing,
    tryAgain: nothing,
  });
  const { signal } = new AbortController();
  const signOut = { method: "POST", url: APP_ORIGIN + SIGN_OUT_PATH, headers: {}, body: null, signal };

  staff.recordOnlineUser("asha");
  await traffic.admit?.(SIGN_OUT_PATH, signOut);
  expect(staff.actingUserId()).toBeNull();
  staff.recordOnlineUser("ravi");
  traffic.onWrite?.(SIGN_OUT_PATH, "lost", signOut);
  expect(staff.actingUserId()).toBe("ravi");
});

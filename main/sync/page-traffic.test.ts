/*
 * Checks how page traffic admits requests, against a temporary mirror of a small shop and with
 * stubs in place of the server and the sync passes. Each test opens its own traffic, so that
 * neither queue nor staff on duty carries over. One follows a locally made sale through the outbox
 * check, the other the order of sign-out, new sign-in and late outcome.
 */
import { join } from "node:path";
import { expect, test } from "vitest";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { finalizeOffline } from "#main/offline/bill.ts";
import { openSmallShop, TEA } from "#main/offline/small-shop.fixture.ts";
import { SIGN_OUT_PATH } from "#main/server/proxy.ts";
import { mirrorWriting } from "#main/server/shop.fixture.ts";
import { openShopClock } from "#main/server/shop-clock.ts";
import { createStaffOnDuty } from "#main/staff/session.ts";
import { APP_ORIGIN } from "#shell/private-origin.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { createPageTraffic } from "./page-traffic.ts";

function openTraffic() {
  const db = openSmallShop(temporaryMirror());
  const staff = createStaffOnDuty();
  // Resolves at once and delivers nothing, so a catch-up leaves the outbox as it was.
  const nothing = async () => {};
  const traffic = createPageTraffic({
    db,
    api: { callApi: nothing },
    clock: openShopClock({ file: join(testFolder(), "server-time.json") }),
    tellTime: () => {},
    tellBehind: () => {},
    notices: { say: () => {} },
    secrets: mirrorWriting,
    staff,
    ownShop: { hearWhoIsThere: () => {}, askWhoIsThere: nothing },
    // If false, admit would decide by method and acting user, before it looks at the outbox.
    isServerConfirmed: () => true,
    resumeIfOffline: async () => true,
    pushOutboxNow: () => {},
    catchUp: nothing,
    pullNumbering: nothing,
    pullSeries: nothing,
    knowsBooks: () => true,
    allowsOffline: () => true,
    pullBills: nothing,
    pullRights: nothing,
    tryAgain: nothing,
  });
  return { db, staff, traffic };
}

const request = (method: string, path: string) => {
  const { signal } = new AbortController();
  return { method, url: APP_ORIGIN + path, headers: {}, body: null, signal };
};

test("a sale that waits here is looked at here: the server would say that there is none", async () => {
  const { db, traffic } = openTraffic();
  const { id } = finalizeOffline(db, { lines: [{ itemId: TEA, quantity: "1" }] });
  const ask = (path: string) => traffic.admit?.(path, request("GET", path));
  // The first address contains the waiting id, still undelivered after the catch-up; the second
  // names no record and passes.
  expect([await ask(`/api/v1/bills/${id}`), await ask("/api/v1/bills")]).toEqual([false, true]);
});

test("a sign-out whose answer comes late leaves whoever has signed in since their rights", async () => {
  const { staff, traffic } = openTraffic();
  const signOut = request("POST", SIGN_OUT_PATH);

  staff.recordOnlineUser("asha");
  await traffic.admit?.(SIGN_OUT_PATH, signOut);
  expect(staff.actingUserId()).toBeNull();
  staff.recordOnlineUser("ravi");
  // The rights were cleared in admit; clearing them here again would hit ravi.
  traffic.onWrite?.(SIGN_OUT_PATH, "lost", signOut);
  expect(staff.actingUserId()).toBe("ravi");
});

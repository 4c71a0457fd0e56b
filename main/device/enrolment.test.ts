/*
 * Checks which counter a machine is after lost replies, lost files, copied folders, refusals and
 * moves between shops. Each test takes a machine with a folder of its own and hands it one or more
 * mirrors, while a function in place of the server answers or throws. The enrolment key lies both
 * in the mirror and in a file beside it, and several tests damage or remove one to see which of
 * the two counts. The recorded keys tell the outcome: the same key repeats an enrolment, another
 * key makes another counter.
 */
import { readFileSync, rmSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import type { Database } from "better-sqlite3";
import { expect, test } from "vitest";
import { META_KEYS, readMeta, writeMeta } from "#main/mirror/meta.ts";
import { readBills } from "#main/mirror/tables/bills.ts";
import { readLocalEstimates } from "#main/mirror/tables/estimates.ts";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { applyPage } from "#main/mirror/writers.ts";
import { finalizeOffline } from "#main/offline/bill.ts";
import { createOfflineEstimate } from "#main/offline/estimate.ts";
import { openSmallShop, TEA } from "#main/offline/small-shop.fixture.ts";
import type { EnrolDevice } from "#shared/server/devices.ts";
import { pulledItem } from "#shared/sync/pulled-rows.fixture.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import {
  type EnrolOptions,
  enrolAgainReason,
  enrolThisDevice,
  keepToOneComputer,
  noteKnown,
  noteRefusal,
  readEnrolment,
} from "./enrolment.ts";
import { ENROLMENT_KEY_FILENAME, enrolmentKeyFile } from "./enrolment-key-file.ts";

/**
 * Complete, so that a test changes only the field it is about. It has no status, which register
 * takes as not revoked.
 */
const reply = {
  id: "device-1",
  tenantId: "shop-1",
  seriesCode: "B",
  branchId: "branch-1",
  displayName: "Front till",
  enrolledAt: "2026-07-14T09:30:00.000Z",
};

/** One machine: its folder stays while its mirror may be lost. */
function machine() {
  // The folder is made once for each machine, but the mirror is passed with each call: a second
  // mirror on the same machine stands for one that was lost.
  const folder = testFolder();
  const requests: EnrolDevice[] = [];
  // The further options are spread last, so a test may put its own server in place of this one;
  // requests are then recorded only if that one does it.
  const enrol = (db: Database, answer: unknown = reply, more: Partial<EnrolOptions> = {}) =>
    enrolThisDevice({
      db,
      displayName: "Front till",
      platform: "win32",
      enrolmentKeySidecar: enrolmentKeyFile(folder),
      enrol: async (request) => {
        // Recorded before the error is thrown: with a lost reply, the request may well have
        // reached the server.
        requests.push(request);
        if (answer instanceof Error) throw answer;
        return answer;
      },
      ...more,
    });
  return { file: join(folder, ENROLMENT_KEY_FILENAME), requests, enrol };
}

test("a lost reply, a lost mirror and a lost file all repeat the same enrolment", async () => {
  const { file, requests, enrol } = machine();
  const db = temporaryMirror();
  await expect(enrol(db, new Error("no answer"))).rejects.toThrow("no answer");
  const key = requests[0]?.idempotencyKey;
  // The key is stored in both places before the request goes out, so a failed call leaves it
  // behind for the next.
  expect([readMeta(db, META_KEYS.enrolmentKey), JSON.parse(readFileSync(file, "utf8")).enrolmentKey]).toEqual(
    [key, key],
  );

  // First the file is gone and the mirror's key restores it; then the mirror is new and takes its
  // key from that file. All three requests carry the same one.
  rmSync(file);
  await expect(enrol(db, new Error("no answer"))).rejects.toThrow();
  const rebuilt = temporaryMirror();
  const enrolment = await enrol(rebuilt);
  expect(requests.map(({ idempotencyKey }) => idempotencyKey)).toEqual([key, key, key]);
  expect(requests[0]).toMatchObject({
    deviceType: "desktop",
    platform: "windows",
    displayName: "Front till",
  });
  const { id: deviceId, ...facts } = reply;
  expect(enrolment).toEqual({ deviceId, ...facts });

  // Enrolled and with no reason to be again: the stored enrolment comes back without a request, so
  // the count stays at three.
  expect(await enrol(rebuilt)).toEqual(enrolment);
  expect(requests.length).toBe(3);
});

test("a counter that is not enrolled follows the file; a damaged file is written anew", async () => {
  const { file, requests, enrol } = machine();
  const db = temporaryMirror();
  writeMeta(db, META_KEYS.enrolmentKey, "key-a");
  // Cut off in the middle, it yields no key. The mirror's key-a is sent and the file written
  // again.
  writeFileSync(file, '{"enrolmentKey": 7');
  await expect(enrol(db, new Error("no answer"))).rejects.toThrow();
  // Nothing is enrolled yet, so the file goes before the mirror: key-b is sent, and replaces key-a
  // in the mirror.
  writeFileSync(file, '{"enrolmentKey": "key-b"}');
  await enrol(db);
  expect(requests.map(({ idempotencyKey }) => idempotencyKey)).toEqual(["key-a", "key-b"]);
  expect(readMeta(db, META_KEYS.enrolmentKey)).toBe("key-b");
});

test("a reply that this counter cannot bill with changes nothing", async () => {
  const { enrol } = machine();
  const db = temporaryMirror();
  await expect(enrol(db, { ...reply, seriesCode: null })).rejects.toThrow("no counter code");
  // The missing code is noticed before the transaction begins, so not even the shop's id is
  // stored.
  expect(readMeta(db, META_KEYS.tenantId)).toBeNull();
  expect([readEnrolment(db), readMeta(db, META_KEYS.deviceId)]).toEqual([null, null]);
});

test("a server without branches leaves the branch open", async () => {
  const { branchId: _branch, ...older } = reply;
  expect(await machine().enrol(temporaryMirror(), older)).toMatchObject({ branchId: null, seriesCode: "B" });
});

test("a data folder on another computer becomes a counter of its own, with a key of its own", async () => {
  const { file, requests, enrol } = machine();
  const db = temporaryMirror();
  const sidecar = enrolmentKeyFile(dirname(file));
  // Does what openCounter does at each start once the mirror is open.
  const start = (computer: string | null) => keepToOneComputer(db, computer, sidecar);
  // The first start finds no mark and merely leaves one; nothing is given up.
  start("till");
  await enrol(db);
  // The same computer, or one whose id cannot be read, changes nothing.
  for (const computer of ["till", null, "till"]) start(computer);
  expect(readEnrolment(db)?.seriesCode).toBe("B");

  start("copy");
  expect([readEnrolment(db), enrolAgainReason(db)]).toEqual([null, "copied"]);
  // The mark of the new computer is stored by now, so a second start returns early and does not
  // draw yet another key.
  start("copy");
  const copy = await enrol(db, { ...reply, id: "device-2", seriesCode: "C" });
  expect([copy.seriesCode, enrolAgainReason(db)]).toEqual(["C", null]);
  const [first, second] = requests.map(({ idempotencyKey }) => idempotencyKey);
  expect(second).not.toBe(first);
  expect(sidecar.read()).toBe(second);
});

test("a counter that was switched off becomes another one when it is activated again, also after a lost reply", async () => {
  const { file, requests, enrol } = machine();
  const db = temporaryMirror();
  await enrol(db);
  noteRefusal(db, "DEVICE_REVOKED");
  // The server's data was put back from a copy in which it is still switched on.
  noteKnown(db);
  // noteKnown clears the refusal, so the counter is in order until the server refuses it once
  // more.
  expect(enrolAgainReason(db)).toBeNull();
  noteRefusal(db, "DEVICE_REVOKED");
  expect(enrolAgainReason(db)).toBe("revoked");
  db.exec(
    `INSERT INTO device_tokens (user_id, token, expires_at, updated_at) VALUES ('asha', 'old', '', '');
     INSERT INTO users (id, name, updated_at, pin_hash) VALUES ('asha', 'Asha', '', 'hash');
     INSERT INTO password_proofs VALUES ('asha', 'sealed')`,
  );

  const [revokedKey] = requests.map(({ idempotencyKey }) => idempotencyKey);
  // This server holds the first key as switched off for good. Any other key is either left without
  // a reply or enrolled as device-2.
  const shop = (wasReached: boolean) => async (request: EnrolDevice) => {
    requests.push(request);
    if (request.idempotencyKey === revokedKey) return { ...reply, status: "revoked" };
    if (!wasReached) throw new Error("no answer");
    return { ...reply, id: "device-2", seriesCode: "C", branchId: "branch-2", status: "active" };
  };
  // The old key is answered with "revoked", a new one is drawn and stored, and only then does the
  // reply get lost.
  await expect(enrol(db, reply, { enrol: shop(false) })).rejects.toThrow("no answer");
  expect(await enrol(db, reply, { enrol: shop(true) })).toMatchObject({
    seriesCode: "C",
    branchId: "branch-2",
  });
  const keys = requests.map(({ idempotencyKey }) => idempotencyKey);
  // The first enrolment and the first try after the refusal send the old key, and that try goes on
  // to the new one. The last try starts with the new key, already stored, which makes four
  // requests and not five.
  expect(keys).toEqual([revokedKey, revokedKey, keys[2], keys[2]]);
  expect(enrolmentKeyFile(dirname(file)).read()).toBe(keys[2]);
  expect(enrolAgainReason(db)).toBeNull();
  // Refused at the other counter, it would cost her the PIN.
  expect(db.prepare("SELECT user_id FROM device_tokens").all()).toEqual([]);
  // The server names those alone to it who work there: whoever is dismissed and does not would keep the PIN.
  const known = "SELECT (SELECT count(*) FROM users), (SELECT count(*) FROM password_proofs)";
  expect(db.prepare(known).raw().get()).toEqual([0, 1]);
});

test("what waits for one shop does not show in the next, and is there again when the counter is back", async () => {
  const { enrol } = machine();
  const db = openSmallShop(temporaryMirror());
  const cart = { lines: [{ itemId: TEA, quantity: "1" }] };
  finalizeOffline(db, cart);
  createOfflineEstimate(db, cart);
  const shown = () => [readBills(db, { limit: 9 }).length, readLocalEstimates(db, { limit: 9 }).length];
  // Without leavesShop an enrolled counter would get its stored enrolment back, and the server
  // would not be asked.
  const moveTo = (tenantId: string) => enrol(db, { ...reply, tenantId }, { leavesShop: true });
  await moveTo("next shop");
  expect(shown()).toEqual([0, 0]);
  await moveTo("shop");
  // The bill and the estimate were set aside under their shop and not deleted, so one of each
  // shows again.
  expect(shown()).toEqual([1, 1]);
});

test("at another branch a counter has none of the goods that it copied at the one before", async () => {
  const { enrol } = machine();
  const db = temporaryMirror();
  await enrol(db);
  applyPage(db, "items", { rows: [pulledItem({ id: "tea" })], deletedIds: [], cursor: "1" });
  const goodsAfter = async (branchId: string) => {
    // Gives a reason to enrol again; otherwise the second call would return early and the branch
    // would stay as it was.
    noteRefusal(db, "DEVICE_REVOKED");
    await enrol(db, { ...reply, branchId });
    return db.prepare("SELECT id FROM items").pluck().all();
  };
  // The two run in order on one mirror. From branch-1 to branch-1 the tea stays; from there to
  // branch-2 the copied goods are deleted for the next pull to bring anew.
  expect([await goodsAfter("branch-1"), await goodsAfter("branch-2")]).toEqual([["tea"], []]);
});

test("what a restored server has lost is sent again, also from another branch", async () => {
  const { enrol } = machine();
  const db = openSmallShop(temporaryMirror());
  finalizeOffline(db, { lines: [{ itemId: TEA, quantity: "1" }] });
  // Makes the bill look as if the server had taken it, which a server restored from an older copy
  // no longer knows.
  db.exec("UPDATE outbox SET status = 'done'; UPDATE bills SET synced_at = '2026-07-14'");
  // This refusal gives the reason "unknown", and with it changeDevice is told that the server had
  // forgotten the counter.
  noteRefusal(db, "DEVICE_NOT_ENROLLED");
  await enrol(db, { ...reply, tenantId: "shop", seriesCode: "A" });
  expect(db.prepare("SELECT status, body IS NOT NULL AS isWhole FROM outbox").all()).toEqual([
    { status: "pending", isWhole: 1 },
  ]);
});

test("a double click makes one new counter of one that was switched off", async () => {
  const { requests, enrol } = machine();
  const db = temporaryMirror();
  await enrol(db);
  noteRefusal(db, "DEVICE_REVOKED");
  const revokedKey = requests[0]?.idempotencyKey;
  // The new device takes the key as its id, so two clicks with different keys would show as two
  // devices.
  const shop = async ({ idempotencyKey }: EnrolDevice) =>
    idempotencyKey === revokedKey ? { ...reply, status: "revoked" } : { ...reply, id: idempotencyKey };
  const click = () => enrol(db, reply, { enrol: shop });
  // Both clicks first ask with the old key. Whichever goes on first stores a new key; the other
  // finds that the mirror's key is no longer the one it sent, and asks with that.
  const [first, second] = await Promise.all([click(), click()]);
  expect(second.deviceId).toBe(first.deviceId);
  expect(first.deviceId).not.toBe(reply.id);
});

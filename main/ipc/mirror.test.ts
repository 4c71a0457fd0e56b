/*
 * Runs the mirror's page handlers without a window. Each test opens a temporary database,
 * registers the handlers on the map that `openCalls` keeps, and asks them by channel name as the
 * page would. What the person may do is decided by the `assertPermission` that each test passes
 * in, so a refusal can be told apart from an empty answer. The tests cover the permission asked
 * per channel, what is held back from a waiting bill, arguments of the wrong shape, and a damaged
 * database file.
 */
import { expect, onTestFinished, test } from "vitest";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { isNotedDamaged } from "#main/mirror/build-anew.ts";
import { openLocalDb } from "#main/mirror/open.ts";
import { damageStart, temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { applyPage } from "#main/mirror/writers.ts";
import { finalizeOffline } from "#main/offline/bill.ts";
import { openSmallShop, TEA } from "#main/offline/small-shop.fixture.ts";
import { pulledBill, pulledItem } from "#shared/sync/pulled-rows.fixture.ts";
import { registerMirrorIpc } from "./mirror.ts";
import { openCalls } from "./page.fixture.ts";

/**
 * Seeds two items and two bills, then allows just the listed keys. A null key is spelled "work
 * here", so `pageWith()` refuses even the channels that ask for no particular right, and the
 * refusal's text shows which key was asked.
 */
function pageWith(...permissions: string[]) {
  const db = temporaryMirror();
  const page = (table: string, rows: unknown[]) =>
    applyPage(db, table, { rows, deletedIds: [], cursor: "c" });
  page("items", [pulledItem({ id: "a" }), pulledItem({ id: "b" })]);
  page("bills", [pulledBill({ id: "b1" }), pulledBill({ id: "b2" })]);

  const { calls, call } = openCalls();
  registerMirrorIpc({
    db,
    calls,
    assertPermission: (key) => {
      if (!permissions.includes(key ?? "work here")) throw new Error(`may not ${key ?? "work here"}`);
    },
  });
  return call;
}

test("every question asks for the permission of its table first, and the shop's rules for none", async () => {
  const ask = pageWith();
  // Taken from the channel table by prefix, so a new mirror channel that refuses with a message
  // not listed below makes the comparison fail.
  const channels = Object.values(IPC_CHANNELS).filter((channel) => channel.startsWith("tobrenk:mirror:"));
  const refusals = channels.map(async (channel) => [
    channel,
    await ask(channel).catch((error: Error) => error.message),
  ]);
  expect(Object.fromEntries(await Promise.all(refusals))).toEqual({
    [IPC_CHANNELS.mirrorItems]: "may not inventory.view",
    [IPC_CHANNELS.mirrorItemsByIds]: "may not inventory.view",
    [IPC_CHANNELS.mirrorCustomers]: "may not customers.view",
    [IPC_CHANNELS.mirrorCustomer]: "may not customers.view",
    [IPC_CHANNELS.mirrorPriceTiers]: "may not inventory.view",
    [IPC_CHANNELS.mirrorSettings]: "may not work here",
    [IPC_CHANNELS.mirrorBills]: "may not billing.view",
    [IPC_CHANNELS.mirrorBill]: "may not billing.view",
    [IPC_CHANNELS.mirrorEstimates]: "may not estimates.view",
    [IPC_CHANNELS.mirrorTemplates]: "may not work here",
    [IPC_CHANNELS.mirrorSavedAddresses]: "may not settings.view",
    [IPC_CHANNELS.mirrorInvoiceSeries]: "may not work here",
    [IPC_CHANNELS.mirrorMoneyAccounts]: "may not work here",
    [IPC_CHANNELS.mirrorWaiting]: "may not work here",
  });
});

test("who may not see bills reads of a waiting one what it comes to, and not whose it is", async () => {
  const db = openSmallShop(temporaryMirror());
  finalizeOffline(db, { lines: [{ itemId: TEA, quantity: "1" }], customerName: "Asha", customerPhone: "98" });
  // Registers anew for each reader over the same database. A null key passes here, because the
  // waiting list opens to anyone who works here and then tries `billing.view` by itself; that
  // second refusal shortens the answer and must not reach the caller.
  const readAs = async (...held: string[]) => {
    const { calls, call } = openCalls();
    registerMirrorIpc({
      db,
      calls,
      assertPermission(key) {
        if (key !== null && !held.includes(key)) throw new Error("may not");
      },
    });
    return JSON.stringify(await call(IPC_CHANNELS.mirrorWaiting));
  };
  const [whole, partial] = [await readAs("billing.view"), await readAs()];
  // The quotes are part of the search: `"98"` matches a whole JSON string and not the digits 98
  // inside an amount or an id.
  for (const secret of ["Asha", "98", "Tea"]) {
    expect([whole.includes(`"${secret}"`), partial.includes(`"${secret}"`)]).toEqual([true, false]);
  }
  // The amount has to survive the removal of the contents, or the person could not see what the
  // waiting bill comes to.
  expect(partial).toContain("105.00");
});

test("senseless arguments get small answers, never an error or a whole table", async () => {
  const ask = pageWith("inventory.view", "customers.view", "billing.view");
  const questions: [channel: string, argument?: unknown][] = [
    [IPC_CHANNELS.mirrorItems],
    [IPC_CHANNELS.mirrorItems, { search: null, limit: 10 }],
    [IPC_CHANNELS.mirrorItemsByIds, "a"],
    [IPC_CHANNELS.mirrorItemsByIds, ["a", "b"]],
    [IPC_CHANNELS.mirrorCustomer],
    [IPC_CHANNELS.mirrorBills, {}],
    [IPC_CHANNELS.mirrorBill, { id: "", number: "" }],
    [IPC_CHANNELS.mirrorBill],
  ];
  const answers = await Promise.all(questions.map((question) => ask(...question)));
  // Lists are compared by length. Without a limit one of the two seeded rows comes back; with
  // `limit: 10` both do, although the null search beside it was dropped. The bare string "a" is no
  // list of ids and counts as an empty one.
  expect(answers.map((answer) => (Array.isArray(answer) ? answer.length : answer))).toEqual([
    1,
    2,
    0,
    2,
    null,
    1,
    null,
    null,
  ]);
});

test("damage that a search comes upon is mended at the next start", async () => {
  const before = temporaryMirror();
  damageStart(before, "customers");

  // Opening the damaged file by its name must still succeed: the damage lies where only a read of
  // the customers meets it.
  const db = openLocalDb({ filename: before.name });
  onTestFinished(() => void db.close());
  const { calls, call } = openCalls();
  registerMirrorIpc({ db, calls, assertPermission: () => {} });
  // The error still reaches the page after it was noted; the note is what the next start goes by.
  await expect(call(IPC_CHANNELS.mirrorCustomers)).rejects.toThrow("malformed");
  expect(isNotedDamaged(db)).toBe(true);
});

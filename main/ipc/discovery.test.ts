/*
 * Drives the discovery calls against a make-believe network, a map from host to hello that a test
 * may change midway to put another server at a known address. A counter keeps its folder and
 * mirror while its start function may run again, which plays a restart. The shop variant adds an
 * owner, a cashier and the real manager approval, and most of its tests read the pair of "was the
 * choice kept" and "is the server confirmed". A server has to answer a browse or a pairing code
 * before it can be chosen, so the helpers browse first. The last two tests leave the map for a
 * real listener and real multicast.
 */
import type { EventEmitter } from "node:events";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import argon2 from "argon2";
import { Bonjour } from "bonjour-service";
import { expect, onTestFinished, test } from "vitest";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { readDeviceToken, writeDeviceToken } from "#main/device/tokens.ts";
import { wipeMirrorData } from "#main/mirror/retention.ts";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { openSmallShop, pull } from "#main/offline/small-shop.fixture.ts";
import { openCookieJar } from "#main/server/cookies.ts";
import { browseForServers, type Probe, probeServer } from "#main/server/discovery.ts";
import { createApiOrigins } from "#main/server/origin.ts";
import { restorePairedServer } from "#main/server/pairing.ts";
import { listen, mirrorWriting } from "#main/server/shop.fixture.ts";
import { type Approve, createManagerApproval } from "#main/staff/manager-approval.ts";
import { dropFormerManagers, noteManager } from "#main/staff/managers.ts";
import { dropFormerProofs, keepPasswordProof, readPasswordProof } from "#main/staff/password-proof.ts";
import { createStaffOnDuty } from "#main/staff/session.ts";
import type { DiscoveryHello } from "#shared/server/hello.ts";
import { encodePairingCode } from "#shared/server/pairing-code.ts";
import { pulledUser } from "#shared/sync/pulled-rows.fixture.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { registerDiscoveryIpc } from "./discovery.ts";
import { openCalls } from "./page.fixture.ts";

/**
 * Stands still, so the pairing file can be compared as a whole text, time included.
 */
const clock = () => new Date("2026-03-01T10:00:00Z");
/**
 * A usable server. A host in the network map overrides single fields of it: {} is this hello
 * unchanged, null is a host that is announced but does not answer.
 */
const hello: DiscoveryHello = {
  serverId: "shop",
  edition: "standalone",
  protocolVersion: 1,
  appVersion: "2.0.0",
  provisioned: true,
};

/**
 * By default each change of server is approved, so tests of the pairing alone meet no question.
 */
function openCounter(
  network: Record<string, Partial<DiscoveryHello> | null> = {},
  approve: Approve = async () => "approved",
  staff = createStaffOnDuty(),
  db = temporaryMirror(),
) {
  const userDataDir = testFolder();
  const file = join(userDataDir, "server.json");
  const probe: Probe = async (origin) => {
    // Looked up by host name at each probe: the port plays no part, and a change to the map counts
    // from the next probe on.
    const answer = network[new URL(origin).hostname];
    return answer ? { ...hello, ...answer } : null;
  };
  const browse = async () => Object.keys(network).map((host) => ({ host, port: 3001 }));

  // Each call builds new origins, pairing and cookies over the same folder and mirror, so only
  // what was written down survives from one to the next.
  function start(serverHostOrigin?: string) {
    const origins = createApiOrigins("https://hosted.example");
    // Both folders below are the same one, so a marker file that a test writes there is found.
    const pairing = restorePairedServer({
      userDataDir,
      resourcesDir: userDataDir,
      serverHostOrigin,
      origins,
      probe,
    });
    const { calls, call } = openCalls();
    const cookies = openCookieJar({ file: join(userDataDir, "server-sessions"), secrets: mirrorWriting });
    // idAt knows no server here. A choice therefore rests on what a browse or a pairing code has
    // remembered, or on a probe of the former server.
    const stop = registerDiscoveryIpc({
      calls,
      db,
      cookies,
      clock,
      pairing,
      approve,
      staff,
      ownServer: { idAt: () => undefined, tellChange: () => {} },
      browse,
      probe,
    });
    // Ends the timer that looks for the former server, which would otherwise outlive the test.
    onTestFinished(stop);
    return { call, cookies, pairing, origin: origins.resolveApiOrigin, isConfirmed: pairing.isConfirmed };
  }
  return { file, start, folder: userDataDir };
}

test("finds the servers of the network, the usable ones first, and says what is wrong with the others", async () => {
  const { start } = openCounter({
    "10.0.0.9": {},
    "10.0.0.1": { edition: "cloud", protocolVersion: 2 },
    "10.0.0.2": { protocolVersion: 2, provisioned: false },
    "10.0.0.3": { protocolVersion: 0 },
    "10.0.0.4": { provisioned: false },
    "10.0.0.5": null,
    "10.0.0.8": {},
  });
  const found = await start().call(IPC_CHANNELS.discoveryBrowse);
  expect(found).toMatchObject([
    { origin: "http://10.0.0.8:3001", usable: true, reason: null, via: "mdns", serverId: "shop" },
    { origin: "http://10.0.0.9:3001", usable: true },
    { origin: "http://10.0.0.1:3001", usable: false, reason: "cloud-server" },
    { origin: "http://10.0.0.2:3001", reason: "counter-too-old" },
    { origin: "http://10.0.0.3:3001", reason: "server-too-old" },
    { origin: "http://10.0.0.4:3001", reason: "not-provisioned" },
  ]);
});

test("a pairing holds at once and after a restart, until it is forgotten", async () => {
  const { start, file } = openCounter({ "192.168.1.20": {} });
  const { call, origin } = start();
  const shop = "http://192.168.1.20:3001";
  expect([await call(IPC_CHANNELS.discoveryPaired), origin()]).toEqual([null, "https://hosted.example"]);
  // Nothing has answered in this run yet, so even the right address is turned down.
  expect(await call(IPC_CHANNELS.discoveryUse, shop)).toBe(false);

  // A value that is no string gets the same answer as a string that is no code.
  expect(await call(IPC_CHANNELS.discoveryPair, 7)).toBe("bad-code");
  expect(await call(IPC_CHANNELS.discoveryPair, "PAIR-1")).toBe("bad-code");
  // A well-formed code for a host outside the network: the code is fine, the probe finds nobody.
  const nobody = encodePairingCode({ host: "192.168.1.21", port: 3001 });
  expect(await call(IPC_CHANNELS.discoveryPair, nobody)).toBe("no-answer");
  expect(await call(IPC_CHANNELS.discoveryPair, "PAIR-R2M02-50BQ4-1D")).toMatchObject({
    origin: shop,
    via: "pairing-code",
  });
  // The code alone moved nothing; it made the address known, and this call commits it.
  expect([await call(IPC_CHANNELS.discoveryUse, shop), origin()]).toEqual([true, shop]);
  // No former server is written, because the change was approved outright.
  expect(readFileSync(file, "utf8")).toBe(
    `{\n  "origin": "${shop}",\n  "serverId": "shop",\n  "pairedAt": "2026-03-01T10:00:00.000Z"\n}\n`,
  );

  const restarted = start();
  expect(restarted.origin()).toBe(shop);
  // The pairing outlives the restart, but the list of servers that answered does not, and nobody
  // has browsed since.
  expect(await restarted.call(IPC_CHANNELS.discoveryUse, shop)).toBe(false);
  await restarted.call(IPC_CHANNELS.discoveryForget);
  expect([existsSync(file), restarted.origin()]).toEqual([false, "https://hosted.example"]);
});

/** A counter of a shop, whose server stands at 10.0.0.1. Asha owns the shop, Ravi is a cashier. */
async function openShopCounter({ ownerPin }: { ownerPin?: string }) {
  const db = openSmallShop(temporaryMirror());
  // Low costs keep the hashing quick. Argon2 writes its settings into the hash, so the check needs
  // no matching ones.
  const hash = (pin: string) => argon2.hash(pin, { memoryCost: 1024, timeCost: 2, parallelism: 1 });
  // Without a PIN the owner is still in the staff list, but with nothing that could be checked
  // against it.
  const pinHash = ownerPin ? await hash(ownerPin) : null;
  // The cashier has a PIN of his own, so his being turned away shows a missing right and not a
  // wrong PIN.
  const cashier = { ...pulledUser("ravi", ["billing.invoice.create"]), pinHash: await hash("111222") };
  pull(db, "users", { ...pulledUser("asha", ["settings.global"]), pinHash }, cashier);
  const staff = createStaffOnDuty();
  // No server can be asked about the staff unless a test puts another callApi on this same object.
  const api = { callApi: (): Promise<unknown> => Promise.reject(new Error("no cable")) };
  const network: Record<string, Partial<DiscoveryHello>> = {
    "10.0.0.1": {},
    "10.0.0.66": {},
    "10.0.0.67": {},
  };
  // Secrets are stored as they are, so no key store is needed.
  const store = { db, secrets: { encrypt: (text: string) => text, decrypt: (text: string) => text } };
  // The approval needs answers from the pairing, and the pairing is made by start, which already
  // needs the approval. These stand-by answers break the circle: the closures below read them at
  // each call, and they are replaced once the counter has started.
  let isServerConfirmed = () => true;
  let isFormerServerThere = async () => false;
  const approve = createManagerApproval({
    ...store,
    api,
    staff,
    clock: { steady: clock },
    isServerConfirmed: () => isServerConfirmed(),
    isFormerServerThere: () => isFormerServerThere(),
  });
  const { start, file } = openCounter(network, approve, staff, db);
  // Written before the start, which is when the pairing is read.
  writeFileSync(file, '{"origin":"http://10.0.0.1:3001","serverId":"shop"}');
  const counter = start();
  isServerConfirmed = counter.isConfirmed;
  isFormerServerThere = counter.pairing.isFormerThere;
  // Makes all three hosts known, so that a test can choose any of them straight away.
  await counter.call(IPC_CHANNELS.discoveryBrowse);
  // Without a user no approval is sent, which is how the page first learns whom it can ask.
  const use = (host: string, userId?: string, secret?: string) =>
    counter.call(IPC_CHANNELS.discoveryUse, `http://${host}:3001`, userId && { userId, secret });
  return { ...counter, api, store, start, staff, use, network };
}

test("from the locked counter of a shop, only the PIN of somebody who may manage it leads to another server", async () => {
  const { use, origin, isConfirmed, staff } = await openShopCounter({ ownerPin: "482913" });
  const approvers = [expect.objectContaining({ id: "asha" })];
  expect(await use("10.0.0.66")).toEqual({ approvers });
  // His PIN is right, yet the answer is the plain question again, with no refusal: he is not among
  // those who may approve.
  expect(await use("10.0.0.66", "ravi", "111222")).toEqual({ approvers });
  const refusal = expect.objectContaining({ reason: "wrong-pin" });
  expect(await use("10.0.0.66", "asha", "111222")).toEqual({ approvers, refusal });
  // A cashier who is signed in changes nothing either.
  staff.recordOnlineUser("ravi");
  expect(await use("10.0.0.66")).toEqual({ approvers });
  // None of the four attempts has moved the counter.
  expect(origin()).toBe("http://10.0.0.1:3001");

  expect(await use("10.0.0.66", "asha", "482913")).toBe(true);
  expect([origin(), isConfirmed()]).toEqual(["http://10.0.0.66:3001", true]);
  // The move cleared who was signed in, so the owner is recorded anew. With her signed in, no PIN
  // is asked for.
  staff.recordOnlineUser("asha");
  expect(await use("10.0.0.1")).toBe(true);
});

test("another server at the old address needs the same approval, and the way back to the old one none", async () => {
  const { use, isConfirmed, network, call, store } = await openShopCounter({ ownerPin: "482913" });
  const answersAs = async (serverId: string) => {
    network["10.0.0.1"] = { serverId };
    // Browsing again replaces the id remembered for this address. Without it the choice would
    // still be made for the earlier server.
    await call(IPC_CHANNELS.discoveryBrowse);
  };
  await answersAs("restored on a new PC");
  const approvers = [expect.objectContaining({ id: "asha" })];
  // The address is the paired one but the id is not, and both must match for a change to need no
  // approval.
  expect(await use("10.0.0.1")).toEqual({ approvers });
  expect([await use("10.0.0.1", "asha", "482913"), isConfirmed()]).toEqual([true, true]);
  // The new id is now the paired one, so the same call passes without a question.
  expect(await use("10.0.0.1")).toBe(true);

  // With the last manager's PIN gone, nobody can approve. The next choice is kept but not
  // confirmed.
  store.db.exec("UPDATE users SET pin_hash = NULL");
  await answersAs("the neighbour's");
  expect([await use("10.0.0.1"), isConfirmed()]).toEqual([true, false]);
  await answersAs("restored on a new PC");
  // The former server and the one on trial share an address here, so the id from a fresh probe is
  // what tells that this is the way back.
  expect([await use("10.0.0.1"), isConfirmed()]).toEqual([true, true]);
});

test("where no manager has a PIN, another server stays on trial until one has signed in there and confirmed it", async () => {
  const { use, staff, isConfirmed, start, store } = await openShopCounter({});
  const now = clock();
  const expiresAt = "2026-06-01T00:00:00Z";
  // Stored before the move, so that its absence afterwards is the work of the move.
  writeDeviceToken(store, { userId: "asha", deviceId: "d1", token: "signs in as the owner", expiresAt }, now);
  expect([await use("10.0.0.66"), isConfirmed()]).toEqual([true, false]);
  // It could name itself whoever it likes, and sign in with this at the shop's own server.
  expect(readDeviceToken(store, "asha", now)).toBeNull();
  // The trial is in the file: a restart does not turn it into a confirmed pairing.
  expect(start().isConfirmed()).toBe(false);
  staff.recordOnlineUser("ravi");
  // Somebody is signed in there now, but a cashier cannot confirm the server.
  expect([await use("10.0.0.66"), isConfirmed()]).toEqual([true, false]);
  // The way back to the former server needs nobody and ends the trial.
  expect([await use("10.0.0.1"), isConfirmed()]).toEqual([true, true]);
});

test("a server on trial does not say itself who confirms it while the former one answers, nor once that is back", async () => {
  const { use, call, staff, isConfirmed, start, network, api, store } = await openShopCounter({});
  await use("10.0.0.66");
  // Whoever set it up calls himself the owner there.
  const user = {
    id: "asha",
    name: "Asha Rao",
    phone: null,
    email: null,
    username: "asha",
    hasPassword: true,
  };
  // From here on the server on trial vouches for its own user as a manager of the shop.
  api.callApi = async () => ({ tenantId: "shop", permissions: ["settings.global"], user });
  staff.recordOnlineUser("asha");
  expect([await use("10.0.0.66"), isConfirmed()]).toEqual([true, false]);
  // The page is told as well that the former server still answers.
  expect(await call(IPC_CHANNELS.discoveryPaired)).toMatchObject({ formerAnswers: true });

  const former = network["10.0.0.1"] ?? {};
  // Something answers at the old address, but under another id, so it does not count as the former
  // server and the new one's word is accepted.
  network["10.0.0.1"] = { serverId: "another shop's" };
  expect([await use("10.0.0.66"), isConfirmed()]).toEqual([true, true]);
  const believed = { believedBy: "Asha Rao", believedSince: expect.any(String) };
  expect(await call(IPC_CHANNELS.discoveryPaired)).toMatchObject(believed);
  // From there it is as far to a third one as from the shop's own.
  expect([await use("10.0.0.67"), isConfirmed()]).toEqual([true, false]);
  // The first call only moves the counter back and asks nobody. The second is made for the server
  // it is already at, and so can confirm it.
  expect([await use("10.0.0.66"), await use("10.0.0.66"), isConfirmed()]).toEqual([true, true, true]);

  // Kept while the new server is believed, to show below that such a proof does not outlast the
  // belief.
  await keepPasswordProof(store, "asha", "chosen by the server on trial");
  network["10.0.0.1"] = former;
  const restarted = start();
  // The look for the former server starts with the registration and not after the first interval,
  // but it runs on its own, so the result has to be waited for.
  await expect.poll(restarted.isConfirmed).toBe(false);
  expect(readPasswordProof(store, "asha")).toBeNull();
  // Back there, nobody is asked.
  expect(await restarted.call(IPC_CHANNELS.discoveryUse, "http://10.0.0.1:3001")).toBe(true);
  // An approved choice is written without a former server, so nothing of the trial remains.
  expect([restarted.isConfirmed(), restarted.pairing.paired()?.formerOrigin]).toEqual([true, undefined]);
});

test("whoever manages a shop that allows no copy of its staff list is known by the password that was typed here", async () => {
  const { use, isConfirmed, store } = await openShopCounter({});
  const { db } = store;
  const user = { id: "asha", name: "Asha Rao" };
  // Noted apart from the staff list, which is about to be wiped.
  noteManager(db, { tenantId: "shop", permissions: ["settings.global"], user });
  await keepPasswordProof(store, "asha", "the shop opens at nine");
  await keepPasswordProof(store, "ravi", "a cashier's");
  // The wipe and both clean-ups must leave the owner's note and her password in place. The cashier
  // was not noted as a manager, so his goes.
  wipeMirrorData(db);
  dropFormerManagers(db, []);
  dropFormerProofs(db);
  expect(readPasswordProof(store, "ravi")).toBeNull();

  await use("10.0.0.66");
  // The owner is offered as an approver without a PIN: what is checked for her is the password.
  const approvers = [expect.objectContaining({ ...user, hasPin: false })];
  expect(await use("10.0.0.66")).toEqual({ approvers });
  const wrong = () => use("10.0.0.66", "asha", "guessed");
  // The calls run one after the other, and the third wrong guess locks her out.
  expect([await wrong(), await wrong(), await wrong()].at(-1)).toMatchObject({
    refusal: { reason: "locked" },
  });
  // With the staff list wiped, the lock is kept with the noted manager and not in the users table.
  db.exec("UPDATE managers SET locked_until = NULL");
  expect([await use("10.0.0.66", "asha", "the shop opens at nine"), isConfirmed()]).toEqual([true, true]);
});

test("a change of server ends the sessions there and here, so that nobody comes back as the owner", async () => {
  const { use, cookies } = await openShopCounter({ ownerPin: "482913" });
  // A long life, so that an empty jar at the end cannot come from expiry.
  const session = ["session=the owner's; Max-Age=9999"];
  const origins = ["http://10.0.0.1:3001", "http://10.0.0.66:3001"];
  for (const origin of origins) cookies.persistApiCookies(session, origin);
  await use("10.0.0.66", "asha", "482913");
  // The jar of the server that is entered is emptied along with that of the one that is left, or
  // an old session there would come back to life.
  expect(origins.flatMap(cookies.read)).toEqual([]);
});

test("a server that says the owner has signed in there is confirmed only with the password that the counter knows", async () => {
  const { use, staff, isConfirmed, store } = await openShopCounter({});
  await keepPasswordProof(store, "asha", "the shop opens at nine");
  await keepPasswordProof(store, "ravi", "a cashier's");
  await use("10.0.0.66");
  staff.recordOnlineUser("asha");
  const approvers = [expect.objectContaining({ id: "asha", hasPin: false })];
  const confirm = (userId?: string, secret?: string) => use("10.0.0.66", userId, secret);
  // The owner counts as signed in, but on the word of the very server in question, so her password
  // is still asked for.
  expect(await confirm()).toEqual({ approvers });
  expect(await confirm("ravi", "a cashier's")).toEqual({ approvers });
  // Nor does it help to go on to a second one from there, or to the shop's own and back.
  expect([await use("10.0.0.67"), isConfirmed()]).toEqual([true, false]);
  staff.recordOnlineUser("asha");
  await use("10.0.0.1");
  // Being known by password alone does not hold up the move: it succeeds without a question, but
  // starts as a trial.
  expect([await use("10.0.0.66"), isConfirmed()]).toEqual([true, false]);
  for (const reason of ["wrong-pin", "wrong-pin", "locked"]) {
    const refusal = expect.objectContaining({ reason });
    expect(await confirm("asha", "guessed")).toEqual({ approvers, refusal });
  }
  const refusal = expect.objectContaining({ reason: "locked" });
  // While the lock holds, even the right password is refused, and as locked rather than wrong.
  expect(await confirm("asha", "the shop opens at nine")).toEqual({ approvers, refusal });
  expect(isConfirmed()).toBe(false);

  // Here the staff list is in the mirror, so the lock sits in the users table.
  store.db.exec("UPDATE users SET locked_until = NULL");
  expect([await confirm("asha", "the shop opens at nine"), isConfirmed()]).toEqual([true, true]);
});

// The override loses its blanks and its closing slash. One of blanks alone counts as none, so the
// marker decides, and an empty marker means port 3001 on this PC.
test.each([
  ["an override", " http://127.0.0.1:4000/ ", undefined, "http://127.0.0.1:4000"],
  ["a marker", "  ", "{}", "http://127.0.0.1:3001"],
  ["a marker with an origin", undefined, '{"origin":"http://127.0.0.1:5000"}', "http://127.0.0.1:5000"],
])(
  "on the PC that runs the server, named by %s, nothing changes the pairing",
  async (_, override, marker, origin) => {
    const { start, file, folder } = openCounter({ "10.0.0.9": {} });
    // A pairing with some other server is already on disk; it must neither be followed nor
    // removed.
    writeFileSync(file, '{"origin":"http://10.0.0.1:1","serverId":"other"}');
    if (marker) writeFileSync(join(folder, "server-host.json"), marker);
    const counter = start(override);
    await counter.call(IPC_CHANNELS.discoveryBrowse);
    expect(await counter.call(IPC_CHANNELS.discoveryUse, "http://10.0.0.9:3001")).toBe(false);
    await counter.call(IPC_CHANNELS.discoveryForget);
    expect(existsSync(file)).toBe(true);
    expect(counter.origin()).toBe(origin);
    expect(await counter.call(IPC_CHANNELS.discoveryPaired)).toMatchObject({
      serverId: "this-pc",
      serverHost: true,
    });
  },
);

// In turn: broken JSON, JSON that is no object, an empty origin and a missing server id. The file
// is read at the start, so none of them may throw there.
test.each(["{", "null", '{"origin":"","serverId":"x"}', '{"origin":"http://10.0.0.1:1"}'])(
  "%s in the pairing's file reads as not paired",
  async (text) => {
    const { start, file } = openCounter();
    writeFileSync(file, text);
    expect(await start().call(IPC_CHANNELS.discoveryPaired)).toBeNull();
  },
);

test("only a valid hello counts as an answer", async () => {
  // The first three carry the same valid hello, so status and success flag alone make the
  // difference. The odd one has a protocol version that is no whole number.
  const replies: Record<string, [number, string]> = {
    good: [200, JSON.stringify({ success: true, data: hello })],
    refused: [500, JSON.stringify({ success: true, data: hello })],
    failed: [200, JSON.stringify({ success: false, data: hello })],
    odd: [200, JSON.stringify({ success: true, data: { ...hello, protocolVersion: 1.5 } })],
    html: [200, "<p>"],
  };
  let next = "good";
  const { origin, close } = await listen((_, reply) => {
    const [status, body] = replies[next] ?? [404, ""];
    reply.writeHead(status).end(body);
  });
  const answers: unknown[] = [];
  // The loop assigns the outer variable, which the listener reads at each request, so each probe
  // meets the next reply.
  for (next of Object.keys(replies)) answers.push(await probeServer(origin));
  await close();
  // With the listener closed nobody answers at that address, and the last one is no URL. Both must
  // give null instead of throwing, which makes seven answers with one hello.
  answers.push(await probeServer(origin), await probeServer("nonsense"));
  expect(answers).toEqual([hello, null, null, null, null, null, null]);
});

test("a server that advertises itself is found over the network", async ({ skip }) => {
  const server = new Bonjour();
  onTestFinished(() => server.destroy());
  // Tells a network that carries no multicast from a search that fails: it turns true once the
  // advertiser hears a query.
  let asked = false;
  // biome-ignore lint/complexity/useLiteralKeys: the package tells nobody else what it hears.
  const multicast: EventEmitter = server["server"].mdns;
  // An emitter throws on an error event that nobody listens to, and that would fail the test
  // before it could be skipped.
  multicast
    .on("error", () => {})
    .on("query", () => {
      asked = true;
    });
  // Between 20000 and 39999, taken from the process id so that runs side by side rarely meet:
  // process 41234 gets 21234.
  const port = 20_000 + (process.pid % 20_000);
  server.publish({ name: `shop ${port}`, type: "tobrenk", port, txt: { sid: "shop" }, probe: false });
  const found = await browseForServers();
  skip(!asked, "this network carries no multicast");
  // Other servers may be advertised on the same network, so the port is looked for among all that
  // were found.
  expect(found.map((address) => address.port)).toContain(port);
});

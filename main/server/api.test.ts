/*
 * Drives requests from a page through the proxy and the server API to a small HTTP server, and
 * checks what each side gets to see: replies, cookies, traffic hooks and log lines. openCounter
 * builds this chain afresh for a test, whose `answer` function plays the server while `seen`
 * records what arrived. The cookie jar is shared by the proxy and the API, so a cookie set by one
 * answer goes out with later calls and the order of calls within a test matters. Several tests
 * hold replies back to let a sign-in or sign-out overtake them.
 */
import { readFileSync } from "node:fs";
import type { IncomingHttpHeaders, ServerResponse } from "node:http";
import { join } from "node:path";
import { gzipSync } from "node:zlib";
import { expect, onTestFinished, test, vi } from "vitest";
import { NEVER_SENT_HEADER } from "#shared/server/headers.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { NETWORK_ERROR, type PageRequest } from "#shell/types.ts";
import { ApiCallError, createServerApi } from "./api.ts";
import { openCookieJar } from "./cookies.ts";
import { probeServer } from "./discovery.ts";
import { AWAY, type Presence } from "./presence.ts";
import { createApiProxy, type PageTraffic } from "./proxy.ts";
import { listen, mirrorWriting, textOf } from "./shop.fixture.ts";

/**
 * One request as the server received it. `call` joins method and URL, as in "GET /api/v1/me", so a
 * test can match on either part.
 */
interface Seen {
  call: string;
  headers: IncomingHttpHeaders;
  body: string;
}

async function openCounter(answer: (reply: ServerResponse, seen: Seen) => void, presence?: Presence) {
  const seen: Seen[] = [];
  const shop = await listen(async (request, reply) => {
    const call = {
      call: `${request.method} ${request.url}`,
      headers: request.headers,
      body: await textOf(request),
    };
    // Recorded before answering, so an `answer` function that looks into `seen` finds the current
    // call there already.
    seen.push(call);
    answer(reply, call);
  });
  const file = join(testFolder(), "cookies");
  const cookies = openCookieJar({ file, secrets: mirrorWriting });
  onTestFinished(cookies.settled);
  // The origin is looked up through a function, which lets a test move the counter to another
  // server while a request is under way.
  const api = createServerApi({ cookies, resolveApiOrigin: () => shop.origin, appVersion: "1.2.3" });
  const log = vi.fn();
  // The proxy keeps this same object, so hooks that a test sets on it later still take effect.
  const traffic: PageTraffic = {};
  const proxyToApi = createApiProxy({ api, deviceId: () => "device-1", presence, traffic, log });
  const ask = (method: string, path: string, more: Partial<PageRequest> = {}) =>
    proxyToApi({
      method,
      url: `tobrenk://app${path}`,
      headers: {},
      body: null,
      signal: new AbortController().signal,
      ...more,
    });
  return { shop, seen, api, cookies, file, ask, log, traffic };
}

/**
 * The session value holds an equals sign of its own, which must survive the way into the jar and
 * back out. It is marked Secure, yet the tests expect it to be sent to this plain http server.
 */
const signIn = ["session=a=b; Path=/api; HttpOnly; Secure; Max-Age=3600", "theme=dark; Max-Age=60"];

test("what a server answers counts for nothing once the counter works with another", async () => {
  const counter = await openCounter((reply) => {
    // Changes the server before the answer leaves, so the answer comes from one the counter has
    // already left. `counter` can be used here because the callback first runs after openCounter
    // has returned.
    counter.shop.origin = "http://127.0.0.1:9";
    reply.setHeader("set-cookie", signIn).end('{"user":{"id":"the owner"}}');
  });
  const { ask, cookies, traffic, shop } = counter;
  // Kept from before the request, since shop.origin names the new server by the time the cookies
  // are read.
  const former = shop.origin;
  traffic.onAnswer = vi.fn();
  expect(await ask("POST", "/api/auth/sign-in/username")).toBe(NETWORK_ERROR);
  expect(cookies.read(former)).toEqual([]);
  expect(traffic.onAnswer).not.toHaveBeenCalled();
});

test("a page request reaches the server as this counter's, and the session stays in the main process", async () => {
  const { seen, ask, file, cookies } = await openCounter((reply) => {
    reply.setHeader("set-cookie", signIn);
    reply.setHeader("content-encoding", "gzip");
    reply.setHeader("x-shop", ["one", "two"]);
    reply.end(gzipSync('{"success":true}'));
  });
  // The origin and device id must be replaced by the counter's own, whatever the case of their
  // names, while the branch is passed on.
  const headers = {
    Origin: "https://elsewhere.example",
    "X-Tobrenk-Branch": "all",
    "X-Tobrenk-Device-Id": "forged",
  };

  // The fragment and the body of a GET are both expected to be gone when the request arrives.
  const reply = await ask("GET", "/api/v1/items?search=tea%20bag#top", {
    headers,
    body: Buffer.from("dropped"),
  });
  await ask("POST", "/api/v1/items", {
    headers: { "Content-Type": "application/json" },
    body: Buffer.from("{}"),
  });

  // An exact match: a set-cookie header reaching the page would fail it, and so would a
  // content-encoding left on a body that is already unpacked. The repeated x-shop header arrives
  // joined.
  expect(reply).toEqual({
    status: 200,
    headers: { "x-shop": "one, two", date: expect.any(String) },
    body: Buffer.from('{"success":true}'),
  });
  const identity = {
    origin: "tobrenk://app",
    "x-tobrenk-app-version": "1.2.3",
    "x-tobrenk-client": "desktop",
    "x-tobrenk-device-id": "device-1",
  };
  expect(seen).toMatchObject([
    {
      call: "GET /api/v1/items?search=tea%20bag",
      body: "",
      headers: { ...identity, "x-tobrenk-branch": "all" },
    },
    { call: "POST /api/v1/items", body: "{}", headers: { ...identity, cookie: "session=a=b; theme=dark" } },
  ]);
  // toMatchObject overlooks extra headers, so the missing cookie on the first call needs a check
  // of its own.
  expect(seen[0]?.headers.cookie).toBeUndefined();

  await cookies.settled();
  expect(readFileSync(file, "utf8")).not.toContain("session");
  // A second jar on the same file stands for a restart. It finds both cookies under the origin
  // that set them and none under another.
  const afterRestart = openCookieJar({ file, secrets: mirrorWriting });
  expect(afterRestart.read(new URL(`http://${seen[0]?.headers.host}`).origin)).toHaveLength(2);
  expect(afterRestart.read("http://another-shop.example")).toEqual([]);
});

test("a question that the server leaves unanswered is asked once more, and a write is not", async () => {
  const { ask, seen } = await openCounter((reply, { call }) => {
    // The current call is counted too, so a length of 1 means the first attempt. The GET is cut
    // off once and answered the second time; a repeated POST would get a 200 here instead of the
    // expected network error.
    if (seen.filter((earlier) => earlier.call === call).length === 1) reply.destroy();
    else reply.end('{"success":true}');
  });
  expect(await ask("GET", "/api/v1/me")).toMatchObject({ status: 200 });
  expect(await ask("POST", "/api/v1/bills")).toBe(NETWORK_ERROR);
});

// The Fetch standard allows no body with these statuses, so null is expected and not an empty
// buffer.
test.each([204, 205, 304])("status %i reaches the page without a body", async (status) => {
  const { ask } = await openCounter((reply) => reply.writeHead(status).end());
  expect(await ask("GET", "/api/v1/me")).toMatchObject({ status, body: null });
});

test("a server that is gone fails the page's request and leaves one line in the log", async () => {
  const { ask, log, shop } = await openCounter((reply) => reply.end());
  await shop.close();
  expect(await ask("GET", "/api/v1/me?secret=1")).toMatchObject({ headers: { [NEVER_SENT_HEADER]: "1" } });
  // The pattern wants the dash right after the path, which keeps the query with its secret out of
  // the log.
  expect(log).toHaveBeenCalledExactlyOnceWith(
    "api-unreachable",
    expect.stringMatching(/^GET \/api\/v1\/me — .*ECONNREFUSED/),
  );
});

test("the offline counter learns what became of each write, and the page whether it may have been done", async () => {
  const replies: Record<string, [number, string]> = {
    "/api/v1/accepted": [201, '{"success":true,"data":{}}'],
    "/api/v1/refused": [409, '{"success":false,"error":{"code":"TAKEN"}}'],
    "/api/v1/failed": [500, '{"success":false,"error":{"code":"INTERNAL"}}'],
    "/api/v1/gateway": [504, "<h1>Gateway time-out</h1>"],
    "/api/v1/portal": [200, "<h1>Sign in to the network</h1>"],
    "/api/v1/elsewhere": [307, ""],
    "/api/auth/sign-in/username": [200, '{"user":{}}'],
  };
  const { ask, traffic, shop } = await openCounter((reply, { call }) => {
    // A path without an entry, such as /api/v1/cut, has its connection destroyed after the request
    // was read.
    const answer = replies[call.replace("POST ", "")];
    if (answer) reply.writeHead(answer[0], { location: "https://portal.example" }).end(answer[1]);
    else reply.destroy();
  });
  const outcomes: Record<string, string> = {};
  traffic.onWrite = (path, outcome) => {
    outcomes[path] = outcome;
  };
  const answered = vi.fn();
  traffic.onAnswer = answered;
  for (const path of Object.keys(replies)) await ask("POST", path);
  // A redirect is not followed for the page: it counts as a network error, though the server did
  // answer.
  expect(await ask("POST", "/api/v1/elsewhere")).toBe(NETWORK_ERROR);
  expect(await ask("POST", "/api/v1/cut")).toBe(NETWORK_ERROR);
  traffic.admit = async (path) => !path.includes("held");
  expect(await ask("POST", "/api/v1/held")).toMatchObject({ status: 503 });
  await shop.close();
  expect(await ask("POST", "/api/v1/away")).toMatchObject({ status: 503 });
  // Neither the 500 nor the gateway, portal and redirect answers are passed to onAnswer. The
  // sign-in counts as accepted although its JSON has no success field.
  expect(answered.mock.calls.map(([path, , isAccepted]) => [path, isAccepted])).toEqual([
    ["/api/v1/accepted", true],
    ["/api/v1/refused", false],
    ["/api/auth/sign-in/username", true],
  ]);
  // "not done" is for writes that surely had no effect: refused by the server, held back by
  // `admit`, or sent to a server that is gone. "lost" covers those that may have been carried out,
  // such as the 500 or the cut connection.
  expect(outcomes).toEqual({
    "/api/v1/accepted": "accepted",
    "/api/v1/refused": "not done",
    "/api/v1/failed": "lost",
    "/api/v1/gateway": "lost",
    "/api/v1/portal": "lost",
    "/api/v1/elsewhere": "lost",
    "/api/auth/sign-in/username": "accepted",
    "/api/v1/cut": "lost",
    "/api/v1/held": "not done",
    "/api/v1/away": "not done",
  });
});

// The last column is the cookie header left after signing out. Without a believable answer from
// the server both cookies go, hence null; a JSON refusal keeps them, and an answer that expires
// the session takes just that one.
test.each<[string, (reply: ServerResponse) => unknown, string | null]>([
  ["no answer at all", (reply) => reply.destroy(), null],
  ["a gateway's answer", (reply) => reply.writeHead(502).end("<h1>Bad gateway</h1>"), null],
  ["a router's page", (reply) => reply.end("<h1>Sign in to the Wi-Fi</h1>"), null],
  [
    "the server's refusal",
    (reply) => reply.writeHead(403).end('{"code":"FORBIDDEN"}'),
    "session=a=b; theme=dark",
  ],
  [
    "an answer that ends the session",
    (reply) => reply.setHeader("set-cookie", ["session=; Max-Age=0"]).end(),
    "theme=dark",
  ],
])("signing out with %s", async (_, answer, left) => {
  const { ask, api, seen } = await openCounter((reply, { call }) => {
    if (call.includes("sign-out")) answer(reply);
    else reply.setHeader("set-cookie", signIn).end();
  });
  await ask("POST", "/api/auth/sign-in");
  await ask("POST", "/api/auth/sign-out");
  // The sign-out itself must still carry the cookies, or the server could not tell whose session
  // to end.
  expect(seen[1]?.headers.cookie).toBe("session=a=b; theme=dark");
  expect(api.apiCookieHeader()).toBe(left);
});

test("who signs in while a sign-out hangs stays signed in", async () => {
  let answerSignOut: (() => void) | undefined;
  const { ask, api } = await openCounter((reply, { call }) => {
    // Holds the reply back, to be sent once the second sign-in is complete.
    if (call.includes("sign-out"))
      answerSignOut = () => reply.writeHead(200, { "set-cookie": "session=; Max-Age=0" }).end();
    else reply.setHeader("set-cookie", `session=${call.endsWith("first") ? "first" : "second"}`).end();
  });
  await ask("POST", "/api/auth/first");
  const signingOut = ask("POST", "/api/auth/sign-out");
  await ask("POST", "/api/auth/second");
  // The sign-out may still be on its way when the second sign-in returns, so this waits until the
  // server has it.
  await vi.waitUntil(() => answerSignOut, 10_000);
  answerSignOut?.();
  await signingOut;
  expect(api.apiCookieHeader()).toBe("session=second");
});

// The last column is either the data that callApi returns or the code, message and status of the
// error it throws.
test.each<[string, number, string, unknown]>([
  ["data, whatever the status", 500, '{"success":true,"data":{"id":1}}', { id: 1 }],
  ["null data", 200, '{"success":true,"data":null}', null],
  ["missing data", 201, '{"success":true}', ["UNKNOWN", "Request failed", 201]],
  ["a refusal", 409, '{"success":false,"error":{"code":"TAKEN","message":"Taken"}}', ["TAKEN", "Taken", 409]],
  ["HTML", 502, "<h1>Bad gateway</h1>", ["BAD_RESPONSE", "Server returned a non-JSON response (502)", 502]],
])("callApi with %s", async (_, status, body, outcome) => {
  const { api } = await openCounter((reply) => reply.writeHead(status).end(body));
  // An error of another class turns into false, which matches no row.
  const answer = await api
    .callApi("GET", "/api/v1/x")
    .catch((error) => error instanceof ApiCallError && [error.code, error.message, error.status]);
  expect(answer).toEqual(outcome);
});

test("an answer that comes after the sign-out brings back neither the session nor the person", async () => {
  const late: ServerResponse[] = [];
  const { ask, api, traffic } = await openCounter((reply, { call }) => {
    // The cookie is set but the reply stays open, so both reads are unanswered while the sign-out
    // goes through.
    if (call.startsWith("GET")) late.push(reply.setHeader("set-cookie", "session=renewed"));
    else
      reply
        .setHeader("set-cookie", call.includes("sign-out") ? "session=; Max-Age=0" : "session=first")
        .end();
  });
  const heard: string[] = [];
  traffic.onAnswer = (path) => void heard.push(path);
  await ask("POST", "/api/auth/first");
  const asking = ask("GET", "/api/v1/me");
  // The catch is attached at once, because the call rejects while the test is waiting for
  // something else.
  const askingOwn = api.callApi("GET", "/api/v1/me").catch(String);
  // Two replies are awaited, the page's and the API's own; a read that started after the sign-out
  // would not show anything.
  await vi.waitUntil(() => late.length > 1, 10_000);
  await ask("POST", "/api/auth/sign-out");
  for (const reply of late) reply.end('{"success":true,"data":{"user":{"id":"the owner"}}}');
  // The page still gets its answer, but the renewed cookie is not stored and onAnswer does not
  // hear of it. The API's own call rejects instead.
  expect(await asking).toMatchObject({ status: 200 });
  expect(await askingOwn).toContain("signed out");
  expect(api.apiCookieHeader()).toBeNull();
  expect(heard).toEqual(["/api/auth/first", "/api/auth/sign-out"]);
});

test("a sign-in that was given up signs nobody in when the answer comes after all", async () => {
  const late: ServerResponse[] = [];
  let leave = (_: typeof AWAY) => {};
  const leaving = new Promise<typeof AWAY>((resolve) => {
    leave = resolve;
  });
  const presence: Presence = {
    isAway: () => false,
    // The one member that steers this test: the request loses the race as soon as `leave` is
    // called, while its work goes on in the background.
    unlessAway: (work) => Promise.race([work, leaving]),
    hear: async () => {},
    isOwn: async () => true,
    silences: () => 0,
    stop: () => {},
  };
  const { ask, api, traffic } = await openCounter((reply) => void late.push(reply), presence);
  const written = vi.fn();
  traffic.onWrite = written;
  const asking = ask("POST", "/api/auth/sign-in/username");
  await vi.waitUntil(() => late.length > 0, 10_000);
  leave(AWAY);
  expect(await asking).toBe(NETWORK_ERROR);
  late[0]?.setHeader("set-cookie", signIn).end('{"user":{"id":"the owner"}}');
  // Waits for the outcome of the write to be reported. An empty cookie header checked at once
  // would prove little, as the late answer might still be under way.
  await vi.waitUntil(() => written.mock.calls.length > 0, 10_000);
  expect(api.apiCookieHeader()).toBeNull();
});

test("the calls that report never throw for what the server says", async () => {
  const { api, seen } = await openCounter((reply, { call }) => {
    if (call.includes("html")) reply.writeHead(500).end("<p>");
    else reply.writeHead(422).end('{"success":false,"userId":"u1","error":{"code":"STALE","message":"Old"}}');
  });
  expect(await api.callAuthApi("POST", "/api/auth/x", { token: "t" })).toMatchObject({
    status: 422,
    body: { userId: "u1" },
  });
  expect(await api.callApiReporting("POST", "/api/v1/x", '{"a":1}')).toEqual({
    status: 422,
    code: "STALE",
    message: "Old",
    data: null,
  });
  // A body that isn't JSON is reported as null beside its status, without an error.
  expect(await api.callAuthApi("POST", "/html", {})).toEqual({ status: 500, body: null });
  expect(await api.callApiReporting("POST", "/html", null)).toEqual({
    status: 500,
    code: null,
    message: null,
    data: null,
  });
  // callAuthApi turns its object into JSON, while callApiReporting sends a string as it stands and
  // null as an empty body.
  expect(seen.map(({ body }) => body)).toEqual(['{"token":"t"}', '{"a":1}', "{}", ""]);
  expect(seen[0]?.headers).toMatchObject({ "content-type": "application/json" });
  // The device id is given to the proxy and not to the API, so a call made directly goes out
  // without it.
  expect(seen[0]?.headers["x-tobrenk-device-id"]).toBeUndefined();
});

test("an answer that unpacks to more than any shop has is none, and a server's greeting is short", async () => {
  // 300 MiB of blanks pack into a tiny fraction of that, so a limit on the bytes received would
  // not catch it; the unpacked size has to be watched.
  const blanks = Buffer.alloc(300 * 1024 * 1024, " ");
  const packed = gzipSync(blanks);
  const { ask, api, shop } = await openCounter((reply) => {
    reply.setHeader("content-encoding", "gzip").end(packed);
  });
  expect(await ask("GET", "/api/v1/items")).toBe(NETWORK_ERROR);
  await expect(api.callApi("GET", "/api/v1/me")).rejects.toThrow();
  expect(await probeServer(shop.origin)).toBeNull();
});

/*
 * Runs the page's request handler against real files in a temporary folder. Each URL goes through
 * ask, which builds a new handler and reduces its reply to status, body text and content type for
 * the table to compare. The two mocked handlers answer with statuses of their own, 299 and 298, so
 * a row also shows which route its request took.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import type { PageRequestHandler } from "#shell/types.ts";
import { CONTENT_SECURITY_POLICY, handleAppScheme, servePageFiles } from "./scheme.ts";

const folder = mkdtempSync(join(tmpdir(), "tobrenk-page-"));
const proxyToApi = vi.fn<PageRequestHandler>(async () => ({ status: 299, headers: {}, body: null }));
const fetchOutside = vi.fn<PageRequestHandler>(async () => ({ status: 298, headers: {}, body: null }));

beforeAll(() => {
  mkdirSync(join(folder, "page/assets"), { recursive: true });
  writeFileSync(join(folder, "secret"), "secret");
  // Outside the page's folder, though its path begins with the same characters: a prefix check
  // without a closing separator would let it through.
  writeFileSync(join(folder, "page-two"), "secret");
  writeFileSync(join(folder, "page/index.html"), "<main>");
  writeFileSync(join(folder, "page/assets/app.js"), "start()");
});
afterAll(() => rmSync(folder, { recursive: true, maxRetries: 10 }));

async function ask(url: string) {
  const answer = handleAppScheme({
    servePage: servePageFiles(join(folder, "page")),
    proxyToApi,
    fetchOutside,
  });
  const { signal } = new AbortController();
  const reply = await answer({ method: "GET", url, headers: {}, body: null, signal });
  return typeof reply === "string"
    ? reply
    : [reply.status, reply.body && Buffer.from(reply.body).toString(), reply.headers["content-type"]];
}

const page = [200, "<main>", "text/html; charset=utf-8"];
const text = "text/plain; charset=utf-8";

// The parser leaves %2f encoded, so the climb in ..%2fsecret shows only after decoding and gives
// 403. It does resolve %2e%2e as a dot segment, which leaves /secret: no such file in the page's
// folder and no dot in the path, so the page answers. %61pi stays encoded and misses the API
// prefix.
test.each<[string, unknown]>([
  ["tobrenk://app", page],
  ["tobrenk://app/", page],
  ["tobrenk://app/items/42?tab=stock", page],
  ["tobrenk://app/assets/app.js", [200, "start()", "text/javascript; charset=utf-8"]],
  ["tobrenk://app/assets/absent.png", [404, "Not found", text]],
  ["tobrenk://app/..%2fsecret", [403, "Forbidden", text]],
  ["tobrenk://app/..%2fpage-two", [403, "Forbidden", text]],
  ["tobrenk://app/%2e%2e/secret", page],
  ["tobrenk://app/%E0%A4%A", [403, "Forbidden", text]],
  ["tobrenk://app/%00", page],
  ["tobrenk://other/index.html", [404, "Not found", text]],
  ["tobrenk://app/api/v1/me", [299, null, undefined]],
  ["tobrenk://app/%61pi/v1/me", page],
  ["https://photos.example/tea.png", [298, null, undefined]],
])("%s", async (url, answer) => {
  expect(await ask(url)).toEqual(answer);
});

test("every file carries the page's policy", async () => {
  const reply = await servePageFiles(join(folder, "page"))({
    method: "GET",
    url: "tobrenk://app/assets/app.js",
    headers: {},
    body: null,
    signal: new AbortController().signal,
  });
  expect(reply).toMatchObject({ headers: { "content-security-policy": CONTENT_SECURITY_POLICY } });
});

import { expect, test, vi } from "vitest";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { listen, textOf } from "#main/server/shop.fixture.ts";
import { registerMediaIpc } from "./media.ts";
import { openCalls } from "./page.fixture.ts";
import { registerShellIpc } from "./shell.ts";

test("the page's errors reach the log, cut to a readable length", async () => {
  const { calls, call } = openCalls();
  const log = vi.fn();
  const setTitle = vi.fn(async () => {});
  registerShellIpc({ calls, log, setTitle });
  await call(IPC_CHANNELS.shellReportError, { kind: "k".repeat(100), detail: "d".repeat(10_000) });
  // Reports of the wrong shape are dropped without an error: each call resolves, and the log still
  // counts one entry.
  for (const payload of [null, "text", { kind: "k" }, { kind: "k", detail: 7 }]) {
    await call(IPC_CHANNELS.shellReportError, payload);
  }
  expect(log).toHaveBeenCalledExactlyOnceWith("k".repeat(40), "d".repeat(4_000));
  await call(IPC_CHANNELS.shellSetTitle, "Bill 7");
  expect(setTitle).toHaveBeenCalledWith("Bill 7");
  await expect(call(IPC_CHANNELS.shellSetTitle, 7)).rejects.toThrow("shell:setTitle expects a string title");
});

test("a photo is sent as it is, and only to an address that may have it", async () => {
  const seen: unknown[] = [];
  const { origin, port } = await listen(async (request, reply) => {
    seen.push([request.method, request.url, request.headers["content-type"], await textOf(request)]);
    // The path "/full" plays a storage service that refuses the file.
    reply.writeHead(request.url === "/full" ? 403 : 204).end();
  });
  const { calls, call } = openCalls();
  // The shop's server, by another name of this computer.
  registerMediaIpc({ calls, apiOrigin: () => "http://0.0.0.0:3001" });
  const upload = (...args: unknown[]) => call(IPC_CHANNELS.mediaUpload, ...args);
  const photo = new TextEncoder().encode("photo");

  await upload(`${origin}/tea.png?key=1`, "image/png", photo);
  // Allowed because the host name equals that of `apiOrigin`; the port differs from 3001 and is
  // not compared.
  await upload(`http://0.0.0.0:${port}/rice.png`, "image/png", photo);
  await expect(upload(`${origin}/full`, "image/png", photo)).rejects.toThrow("photo upload failed: 403");
  // Refused before a connection is tried, so nothing has to answer at this address.
  await expect(upload("http://192.168.1.20:9/x", "image/png", photo)).rejects.toThrow(
    "media:upload refuses http://192.168.1.20",
  );
  await expect(upload("file:///tmp/x", "image/png", photo)).rejects.toThrow("media:upload refuses file://");
  await expect(upload(origin, 7, photo)).rejects.toThrow("media:upload expects a URL and a content type");
  await expect(upload(origin, "image/png", [1, 2])).rejects.toThrow("media:upload expects the file as bytes");
  // Three uploads arrived, the one answered with 403 among them. The type, bytes, host and
  // protocol refusals left no trace here.
  expect(seen).toEqual([
    ["PUT", "/tea.png?key=1", "image/png", "photo"],
    ["PUT", "/rice.png", "image/png", "photo"],
    ["PUT", "/full", "image/png", "photo"],
  ]);
});

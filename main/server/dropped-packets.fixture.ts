// Runs in a network of its own, where it can lose every packet: prints how a request ends when the server's computer
// loses power, on a connection that was open and on a new one; what somebody at the counter waits for then, and how it
// ends when the power is back.
import { execFileSync } from "node:child_process";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { setTimeout } from "node:timers/promises";
import { sendHttp } from "./http.ts";
import { AWAY, watchPresence } from "./presence.ts";

const patience = { quietMs: 600, probeMs: 600, retryMs: 600, limitMs: Number.POSITIVE_INFINITY };

execFileSync("ip", ["link", "set", "lo", "up"]);
const server = createServer(({ method }, reply) =>
  reply.end(method === "POST" ? "saved" : '{"success":true}'),
);
await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
const url = new URL(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
const save = () =>
  sendHttp({ method: "POST", url, headers: {}, body: Buffer.from("bill"), patience }).then(
    ({ body }) => body.toString(),
    (error) => error.message,
  );

const before = await save();
execFileSync("tc", ["qdisc", "add", "dev", "lo", "root", "pfifo", "limit", "0"]);
const kept = await save();
const fresh = await save();
const presence = watchPresence(() => url.origin, {
  askMs: 200,
  quietMs: 300,
  lateMs: 60_000,
  askAgainMs: 100,
});
const atCounter = (await presence.unlessAway(save())) === AWAY ? "the counter goes on" : "the cashier waits";
execFileSync("tc", ["qdisc", "del", "dev", "lo", "root"]);
const after = await save();
while (presence.isAway()) await setTimeout(50);
console.log(JSON.stringify([before, kept, fresh, atCounter, after, "back"]));
process.exit(0);

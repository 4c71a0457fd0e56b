/*
 * Finds shop servers on the local network, or the one a pairing code names, and tells whether this
 * counter can use them. Addresses come from multicast browsing or from the code; either way each
 * is asked for a hello, and the answer becomes a candidate with a reason when it is unusable.
 * Browsing and probing are passed in as functions, so the search itself does not depend on a real
 * network.
 */
import type { EventEmitter } from "node:events";
import { z } from "zod";
import type { ServerCandidate, UnusableReason } from "#shared/server/candidates.ts";
import {
  compatibilityOf,
  type DiscoveryHello,
  DiscoveryHelloSchema,
  originFor,
} from "#shared/server/hello.ts";
import { parseIpv4, parsePairingCode, type ServerAddress } from "#shared/server/pairing-code.ts";
import { PATIENCE } from "./dead-server.ts";
import { MAX_HELLO_BYTES, sendHttp } from "./http.ts";

export const DISCOVERY_SERVICE_TYPE_NAME = "tobrenk";
export const DISCOVERY_BROWSE_MS = 4_000;
/**
 * Shorter than the 10 s of quiet in PATIENCE, so this timeout ends a silent probe before the watch
 * asks for a sign of life.
 */
export const DISCOVERY_PROBE_TIMEOUT_MS = 3_000;
export const DISCOVERY_HELLO_PATH = "/api/v1/discovery/hello";

export type Browse = () => Promise<ServerAddress[]>;
export type Probe = (origin: string) => Promise<DiscoveryHello | null>;

/** What the network advertises. Nothing of it is believed before the server has answered a hello. */
export const browseForServers: Browse = async () => {
  // Keyed by host and port, because the same service can be reported more than once.
  const found = new Map<string, ServerAddress>();
  const { Bonjour } = await import("bonjour-service");
  const bonjour = new Bonjour();
  // biome-ignore lint/complexity/useLiteralKeys: the package tells nobody else that the network refuses multicast.
  const multicast: EventEmitter = bonjour["server"].mdns;
  // The listener is needed in any case: an "error" event that nobody listens for would be thrown.
  const refused = new Promise((resolve) => multicast.on("error", resolve));
  const browser = bonjour.find({ type: DISCOVERY_SERVICE_TYPE_NAME, protocol: "tcp" }, (service) => {
    for (const host of service.addresses ?? []) {
      // Only IPv4 addresses are kept; a computer with two of them gives two entries.
      if (parseIpv4(host)) found.set(`${host}:${service.port}`, { host, port: service.port });
    }
  });
  // Wireless networks lose multicast packets: one question is not enough.
  const askAgain = setInterval(() => browser.update(), DISCOVERY_BROWSE_MS / 4);
  // Without multicast there is still the pairing code.
  await Promise.race([refused, new Promise((resolve) => setTimeout(resolve, DISCOVERY_BROWSE_MS))]);
  // Reached after 4 s, or at once when multicast is refused; what was found until then is still
  // returned.
  clearInterval(askAgain);
  browser.stop();
  bonjour.destroy();
  return [...found.values()];
};

export const HelloReplySchema = z.object({ success: z.literal(true), data: DiscoveryHelloSchema });

/**
 * Never rejects: a timeout, another status, an oversized body or one that does not fit the schema
 * all give null. One bad host therefore cannot fail the Promise.all over the others.
 */
export const probeServer: Probe = async (origin) => {
  try {
    const { status, body } = await sendHttp({
      method: "GET",
      url: new URL(origin + DISCOVERY_HELLO_PATH),
      headers: {},
      body: null,
      signal: AbortSignal.timeout(DISCOVERY_PROBE_TIMEOUT_MS),
      patience: PATIENCE,
      isAlone: true,
      maxBytes: MAX_HELLO_BYTES,
    });
    return status === 200 ? HelloReplySchema.parse(JSON.parse(body.toString())).data : null;
  } catch {
    return null;
  }
};

/**
 * The first reason that applies wins: a cloud server with an incompatible protocol is reported as
 * "cloud-server". Null means usable.
 */
function unusableReasonOf(hello: DiscoveryHello): UnusableReason | null {
  if (hello.edition !== "standalone") return "cloud-server";
  const compatibility = compatibilityOf(hello.protocolVersion);
  if (compatibility !== "ok") return compatibility;
  return hello.provisioned ? null : "not-provisioned";
}

/**
 * Null only when no valid hello came; a server that answers but cannot be used is still returned,
 * with its reason.
 */
async function probeAddress(
  { host, port }: ServerAddress,
  probe: Probe,
  via: ServerCandidate["via"],
): Promise<ServerCandidate | null> {
  const origin = originFor({ host, port });
  const hello = await probe(origin);
  if (!hello) return null;
  const reason = unusableReasonOf(hello);
  const { serverId, appVersion } = hello;
  return { origin, host, port, serverId, appVersion, usable: reason === null, reason, via };
}

/** Every server of the network that answers, the usable ones first. */
export async function discoverServers(browse: Browse, probe: Probe): Promise<ServerCandidate[]> {
  // A failed browse counts as an empty network.
  const addresses = await browse().catch(() => []);
  const answers = await Promise.all(addresses.map((address) => probeAddress(address, probe, "mdns")));
  // Usable counts as 1 and unusable as 0, so the difference puts usable ones first; equals are
  // ordered by the text of their origin, which keeps the list stable between searches.
  return answers
    .filter((candidate) => candidate !== null)
    .sort((a, b) => Number(b.usable) - Number(a.usable) || a.origin.localeCompare(b.origin));
}

/**
 * A code that cannot be parsed is turned down without touching the network. A returned candidate
 * may still be unusable, so callers have to look at its usable flag.
 */
export async function pairWithCode(
  text: string,
  probe: Probe,
): Promise<ServerCandidate | "bad-code" | "no-answer"> {
  const address = parsePairingCode(text);
  if (!address) return "bad-code";
  return (await probeAddress(address, probe, "pairing-code")) ?? "no-answer";
}

import { z } from "zod";
import { EditionSchema } from "./build-settings.ts";

/** The protocol this counter speaks with its server. */
export const SERVER_PROTOCOL_VERSION = 1;

export const DiscoveryHelloSchema = z.object({
  /** Random, and the same for the life of the installation. */
  serverId: z.string(),
  edition: EditionSchema,
  protocolVersion: z.int(),
  /** For display; it never decides anything. */
  appVersion: z.string(),
  provisioned: z.boolean(),
});
export type DiscoveryHello = z.infer<typeof DiscoveryHelloSchema>;

export type Compatibility = "ok" | "server-too-old" | "counter-too-old";

export function compatibilityOf(
  serverProtocol: number,
  counterProtocol: number = SERVER_PROTOCOL_VERSION,
): Compatibility {
  if (serverProtocol === counterProtocol) return "ok";
  return serverProtocol < counterProtocol ? "server-too-old" : "counter-too-old";
}

export function originFor(address: { host: string; port: number }): string {
  return `http://${address.host}:${address.port}`;
}

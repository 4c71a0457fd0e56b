import { networkInterfaces } from "node:os";
import { Bonjour } from "bonjour-service";

/** Where other computers of the shop reach this one. */
export const lanAddress = (): string | undefined =>
  Object.values(networkInterfaces())
    .flatMap((addresses) => addresses ?? [])
    .find(({ family, internal }) => family === "IPv4" && !internal)?.address;

/** Makes the server known on the local network, as counters look for it. */
export function announce(port: number, serverId: string): { end: () => Promise<void> } {
  const bonjour = new Bonjour();
  const name = `Practice shop ${port}`;
  bonjour.publish({
    name,
    type: "tobrenk",
    protocol: "tcp",
    port,
    disableIPv6: true,
    txt: { sid: serverId },
  });
  return {
    end: () => new Promise((resolve) => bonjour.unpublishAll(() => bonjour.destroy(resolve))),
  };
}

import { IPC_CHANNELS } from "#bridge/channels.ts";
import {
  type Browse,
  browseForServers,
  discoverServers,
  type Probe,
  pairWithCode,
  probeServer,
} from "#main/server/discovery.ts";
import type { Pairing } from "#main/server/pairing.ts";
import type { PairedServer, ServerCandidate } from "#shared/server/candidates.ts";
import type { FamilyServices } from "./services.ts";

export interface DiscoveryFamily extends Pick<FamilyServices, "calls"> {
  clock: () => Date;
  pairing: Pairing;
  browse?: Browse;
  probe?: Probe;
}

export function registerDiscoveryIpc(options: DiscoveryFamily) {
  const { calls, clock, pairing, browse = browseForServers, probe = probeServer } = options;
  /** Every server that answered in this run. The page can commit no other. */
  const verified = new Map<string, PairedServer>();

  function remember({ origin, serverId }: ServerCandidate) {
    verified.set(origin, { origin, serverId, pairedAt: clock().toISOString() });
  }

  calls.handle(IPC_CHANNELS.discoveryBrowse, async () => {
    const candidates = await discoverServers(browse, probe);
    candidates.forEach(remember);
    return candidates;
  });
  calls.handle(IPC_CHANNELS.discoveryPair, async (code) => {
    const answer = typeof code === "string" ? await pairWithCode(code, probe) : "bad-code";
    if (typeof answer !== "string") remember(answer);
    return answer;
  });
  calls.handle(IPC_CHANNELS.discoveryPaired, () => pairing.paired());
  calls.handle(IPC_CHANNELS.discoveryUse, (origin) => {
    const server = typeof origin === "string" ? verified.get(origin) : undefined;
    return server ? pairing.commit(server) : false;
  });
  calls.handle(IPC_CHANNELS.discoveryForget, () => pairing.forget());
}

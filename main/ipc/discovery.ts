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
import type { Approve } from "#main/staff/manager-approval.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import type { PairedServer, ServerCandidate, ServerChoice } from "#shared/server/candidates.ts";
import type { FamilyServices } from "./services.ts";

interface DiscoveryFamily extends Pick<FamilyServices, "calls"> {
  clock: () => Date;
  pairing: Pairing;
  approve: Approve;
  staff: Pick<StaffOnDuty, "recordOnlineUser">;
  browse?: Browse;
  probe?: Probe;
}

export function registerDiscoveryIpc(options: DiscoveryFamily) {
  const { calls, clock, pairing, approve, staff, browse = browseForServers, probe = probeServer } = options;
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
  calls.handle(IPC_CHANNELS.discoveryUse, async (origin, approval): Promise<ServerChoice> => {
    if (typeof origin !== "string" || pairing.isServerHost()) return false;
    const paired = pairing.paired();
    const trusted = paired?.formerOrigin ?? paired?.origin ?? "";
    const isOnTrial = !pairing.isConfirmed();
    const confirms = isOnTrial && origin === paired?.origin;
    const server = confirms ? paired : verified.get(origin);
    if (!server) return false;
    const ask = () => (isOnTrial && !confirms ? "nobody" : approve(approval));
    const answer = origin === trusted ? "approved" : await ask();
    if (typeof answer === "object") return answer;
    // Whom one server calls signed in is nobody at the next.
    if (origin !== paired?.origin) staff.recordOnlineUser(null);
    return pairing.commit({ ...server, formerOrigin: answer === "approved" ? undefined : trusted });
  });
  calls.handle(IPC_CHANNELS.discoveryForget, () => {
    staff.recordOnlineUser(null);
    pairing.forget();
  });
}

import { IPC_CHANNELS } from "#bridge/channels.ts";
import {
  type Browse,
  browseForServers,
  discoverServers,
  type Probe,
  pairWithCode,
  probeServer,
} from "#main/server/discovery.ts";
import type { OwnServer } from "#main/server/own-server.ts";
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
  ownServer: Pick<OwnServer, "idAt" | "tellChange">;
  browse?: Browse;
  probe?: Probe;
}

export function registerDiscoveryIpc(options: DiscoveryFamily) {
  const { calls, clock, pairing, approve, staff, ownServer } = options;
  const { browse = browseForServers, probe = probeServer } = options;
  /** Every server that answered in this run. The page can commit no other. */
  const verified = new Map<string, PairedServer>();

  function remember({ origin, serverId }: Pick<ServerCandidate, "origin" | "serverId">) {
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
    const isOnTrial = !pairing.isConfirmed();
    const trusted = isOnTrial
      ? { origin: paired?.formerOrigin ?? "", serverId: paired?.formerServerId }
      : { origin: paired?.origin ?? "", serverId: paired?.serverId };
    const serverId = ownServer.idAt(origin);
    if (serverId) remember({ origin, serverId });
    const met = verified.get(origin);
    const confirms =
      isOnTrial && origin === paired?.origin && [undefined, paired.serverId].includes(met?.serverId);
    const server = confirms ? paired : met;
    if (!server) return false;
    // At its old address may stand another one by now.
    const isTrusted = origin === trusted.origin && [undefined, server.serverId].includes(trusted.serverId);
    const ask = () => (isOnTrial && !confirms ? "nobody" : approve(approval));
    const answer = isTrusted ? "approved" : await ask();
    if (typeof answer === "object") return answer;
    const isSame = origin === paired?.origin && server.serverId === paired.serverId;
    // Whom one server calls signed in is nobody at the next.
    if (!isSame) staff.recordOnlineUser(null);
    const isApproved = answer === "approved";
    const isKept = await pairing.commit({
      ...server,
      formerOrigin: isApproved ? undefined : trusted.origin,
      formerServerId: isApproved ? undefined : trusted.serverId,
    });
    ownServer.tellChange();
    return isKept;
  });
  calls.handle(IPC_CHANNELS.discoveryForget, () => {
    staff.recordOnlineUser(null);
    pairing.forget();
  });
}

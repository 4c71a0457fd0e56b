import { IPC_CHANNELS } from "#bridge/channels.ts";
import { forgetDeviceTokens } from "#main/device/tokens.ts";
import type { CookieJar } from "#main/server/cookies.ts";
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
import { type Approve, isQuestion } from "#main/staff/manager-approval.ts";
import { forgetManagers } from "#main/staff/managers.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import type { PairedServer, ServerCandidate, ServerChoice } from "#shared/server/candidates.ts";
import type { FamilyServices } from "./services.ts";

/** So often the former server is looked for, while nobody but the new one says that it is the shop's. */
export const FORMER_SERVER_MS = 30_000;

interface DiscoveryFamily extends Pick<FamilyServices, "calls" | "db"> {
  clock: () => Date;
  pairing: Pairing;
  approve: Approve;
  staff: Pick<StaffOnDuty, "recordOnlineUser">;
  cookies: Pick<CookieJar, "takeOut">;
  ownServer: Pick<OwnServer, "idAt" | "tellChange">;
  browse?: Browse;
  probe?: Probe;
}

export function registerDiscoveryIpc(options: DiscoveryFamily) {
  const { calls, db, clock, pairing, approve, staff, cookies, ownServer } = options;
  const { browse = browseForServers, probe = probeServer } = options;
  /** Every server that answered in this run. The page can commit no other. */
  const verified = new Map<string, PairedServer>();

  function remember({ origin, serverId }: Pick<ServerCandidate, "origin" | "serverId">) {
    verified.set(origin, { origin, serverId, pairedAt: clock().toISOString() });
  }

  /** Whom one server calls signed in is nobody at the next, nor at one that was left before. */
  function endSessions(...origins: (string | undefined)[]) {
    staff.recordOnlineUser(null);
    for (const origin of origins) if (origin) cookies.takeOut(origin);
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
  calls.handle(IPC_CHANNELS.discoveryPaired, pairing.paired);
  calls.handle(IPC_CHANNELS.discoveryUse, async (origin, approval): Promise<ServerChoice> => {
    if (typeof origin !== "string" || pairing.isServerHost()) return false;
    const paired = pairing.paired();
    const hasFormer = paired?.formerOrigin !== undefined;
    const trusted = hasFormer
      ? { origin: paired.formerOrigin ?? "", serverId: paired.formerServerId }
      : { origin: paired?.origin ?? "", serverId: paired?.serverId };
    const isFormer = hasFormer && origin === trusted.origin;
    const serverId = isFormer ? (await probe(origin))?.serverId : ownServer.idAt(origin);
    if (serverId) remember({ origin, serverId });
    const met = verified.get(origin);
    const confirms =
      hasFormer && origin === paired.origin && [undefined, paired.serverId].includes(met?.serverId);
    if (confirms && pairing.isConfirmed()) return true;
    const server = confirms ? paired : met;
    if (!server) return false;
    // At its old address may stand another one by now.
    const isTrusted = origin === trusted.origin && [undefined, server.serverId].includes(trusted.serverId);
    const ask = () => (hasFormer && !confirms ? "nobody" : approve(approval));
    const answer = isTrusted ? "approved" : await ask();
    if (isQuestion(answer)) return answer;
    const isSame = origin === paired?.origin && server.serverId === paired.serverId;
    if (!isSame) endSessions(paired?.origin, origin);
    // What the one in between has said of the staff is not the shop's word.
    if (isTrusted && paired?.believedSince) forgetManagers(db);
    const isKept = await pairing.commit({
      origin,
      serverId: server.serverId,
      pairedAt: server.pairedAt,
      ...(answer !== "approved" && { formerOrigin: trusted.origin, formerServerId: trusted.serverId }),
    });
    if (typeof answer === "object") await pairing.confirm(answer.believedBy);
    ownServer.tellChange();
    return isKept;
  });
  calls.handle(IPC_CHANNELS.discoveryForget, () => {
    endSessions(pairing.paired()?.origin);
    pairing.forget();
  });

  /** A server that was believed by its own word is on trial again as soon as the former one answers. */
  async function lookForFormer() {
    if (!pairing.paired()?.believedSince || !(await pairing.isFormerThere())) return;
    await pairing.doubt();
    forgetManagers(db);
    forgetDeviceTokens(db);
    ownServer.tellChange();
    calls.push(IPC_CHANNELS.authSessionChanged);
  }
  void lookForFormer();
  const watch = setInterval(lookForFormer, FORMER_SERVER_MS).unref();
  return () => clearInterval(watch);
}

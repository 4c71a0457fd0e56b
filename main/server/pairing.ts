import { rmSync } from "node:fs";
import { join } from "node:path";
import { z } from "zod";
import { readJson } from "#main/read-json.ts";
import { isOnTrial, type PairedServer } from "#shared/server/candidates.ts";
import { replaceFile } from "#shell/replace-file.ts";
import { type Probe, probeServer } from "./discovery.ts";
import type { ApiOrigins } from "./origin.ts";

export const SERVER_ORIGIN_FILENAME = "server.json";
export const SERVER_HOST_MARKER_FILENAME = "server-host.json";
const SERVER_HOST_DEFAULT_ORIGIN = "http://127.0.0.1:3001";

const PairedServerFileSchema = z.object({
  origin: z.string().min(1),
  serverId: z.string().min(1),
  pairedAt: z.string().optional().catch(undefined),
  formerOrigin: z.string().optional(),
  formerServerId: z.string().optional(),
  believedSince: z.string().optional(),
  believedBy: z.string().optional(),
});

export function readPairedServer(userDataDir: string): PairedServer | null {
  const stored = readJson(join(userDataDir, SERVER_ORIGIN_FILENAME), PairedServerFileSchema);
  return stored ? { ...stored, pairedAt: stored.pairedAt ?? new Date().toISOString() } : null;
}

export function writePairedServer(userDataDir: string, server: PairedServer) {
  const { origin, serverId, pairedAt, formerOrigin, formerServerId, believedSince, believedBy } = server;
  const record = { origin, serverId, pairedAt, formerOrigin, formerServerId, believedSince, believedBy };
  const text = `${JSON.stringify(record, null, 2)}\n`;
  return replaceFile(join(userDataDir, SERVER_ORIGIN_FILENAME), text);
}

export function forgetPairedServer(userDataDir: string) {
  rmSync(join(userDataDir, SERVER_ORIGIN_FILENAME), { force: true });
}

/** The server's origin when this PC runs the shop's server itself. */
export function loadServerHost(resourcesDir: string, override: string | undefined): string | null {
  if (override?.trim()) return override.trim();
  const marker = readJson(join(resourcesDir, SERVER_HOST_MARKER_FILENAME), z.unknown());
  if (marker === null) return null;
  const origin = z.object({ origin: z.string().trim().min(1) }).safeParse(marker).data?.origin;
  return origin ?? SERVER_HOST_DEFAULT_ORIGIN;
}

/** The one record of which server this counter works with. */
export interface Pairing {
  paired(): PairedServer | null;
  /** False on the PC that runs the server: its pairing is fixed for the whole run. */
  commit(server: PairedServer): Promise<boolean>;
  forget(): void;
  isServerHost(): boolean;
  /** Null without a pairing, and on the PC that runs the server, where none is on file. */
  serverId(): string | null;
  /** False while nobody who may manage the shop has confirmed the server in use. */
  isConfirmed(): boolean;
  /** `believedBy`: somebody whom that server alone calls a manager. It is on trial again when the former one comes back. */
  confirm(believedBy?: string): Promise<unknown>;
  /** Whether the server in whose place this one came answers at its old address. */
  isFormerThere(): Promise<boolean>;
  /** What alone said that it is the shop's is on trial again. */
  doubt(): Promise<unknown>;
}

interface PairingOptions {
  userDataDir: string;
  resourcesDir: string;
  /** Makes this the PC that runs the server, whatever its files say. */
  serverHostOrigin?: string;
  origins: ApiOrigins;
  probe?: Probe;
}

/** Of the former server nothing remains. */
const TRUSTED = {
  formerOrigin: undefined,
  formerServerId: undefined,
  believedSince: undefined,
  believedBy: undefined,
};

export function restorePairedServer(options: PairingOptions): Pairing {
  const { userDataDir, resourcesDir, serverHostOrigin, origins, probe = probeServer } = options;
  const hostOrigin = loadServerHost(resourcesDir, serverHostOrigin);
  const serverHost: PairedServer | null = hostOrigin
    ? { origin: hostOrigin, serverId: "this-pc", pairedAt: new Date(0).toISOString(), serverHost: true }
    : null;
  let current = serverHost ?? readPairedServer(userDataDir);
  let formerAnswers = false;
  function paired(): PairedServer | null {
    const server = serverHost ?? readPairedServer(userDataDir);
    return server && isOnTrial(server) && formerAnswers ? { ...server, formerAnswers } : server;
  }
  origins.setPairedApiOrigin(current?.origin ?? null);

  async function commit(server: PairedServer) {
    if (serverHost) return false;
    await writePairedServer(userDataDir, server);
    current = server;
    origins.setPairedApiOrigin(server.origin);
    return true;
  }

  return {
    paired,
    commit,
    forget() {
      if (serverHost) return;
      forgetPairedServer(userDataDir);
      current = null;
      origins.setPairedApiOrigin(null);
    },
    isServerHost: () => serverHost !== null,
    serverId: () => (serverHost ? null : (current?.serverId ?? null)),
    isConfirmed: () => !isOnTrial(current),
    async confirm(believedBy) {
      if (!current || !isOnTrial(current)) return;
      const believed = { believedSince: new Date().toISOString(), believedBy };
      await commit({ ...current, ...(believedBy === undefined ? TRUSTED : believed) });
    },
    async isFormerThere() {
      const { formerOrigin, formerServerId } = current ?? {};
      const hello = formerOrigin ? await probe(formerOrigin) : null;
      formerAnswers = hello !== null && [undefined, hello.serverId].includes(formerServerId);
      return formerAnswers;
    },
    doubt: async () => current && commit({ ...current, believedSince: undefined, believedBy: undefined }),
  };
}

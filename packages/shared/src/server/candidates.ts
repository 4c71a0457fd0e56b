import type { ApprovalQuestion } from "#shared/staff/manager-approval.ts";

/** Why a server that answered cannot be used by this counter. */
export type UnusableReason = "cloud-server" | "server-too-old" | "counter-too-old" | "not-provisioned";

/** What answers in the place of a counter's own server: one that waits for its set-up, or that of another installation. */
export type Stranger = "not-set-up" | "another";

/** A shop server that answered this counter's hello. */
export interface ServerCandidate {
  origin: string;
  host: string;
  port: number;
  serverId: string;
  appVersion: string;
  usable: boolean;
  reason: UnusableReason | null;
  via: "mdns" | "pairing-code";
}

/** The server that this counter works with. */
export interface PairedServer {
  origin: string;
  serverId: string;
  /** When the server answered the hello that led to the pairing. */
  pairedAt: string;
  /** Only on the PC that runs the shop's server itself; its pairing cannot be changed. */
  serverHost?: true;
  /**
   * In whose place it came without anybody who may manage the shop: until one of them confirms it, it gets neither what
   * was sold here nor what signs people in. Empty when there was none.
   */
  formerOrigin?: string | undefined;
  /** Of the server at `formerOrigin`. */
  formerServerId?: string | undefined;
  /**
   * Since when it is believed all the same, and by whom: this counter knew no manager, the former server was gone, and the
   * new one alone said who may manage the shop.
   */
  believedSince?: string | undefined;
  believedBy?: string | undefined;
  /** The former server answers at its old address: whoever manages the shop signs in there. */
  formerAnswers?: true;
}

/** Nobody who may manage the shop has confirmed it. */
export const isOnTrial = (server: PairedServer | null | undefined): boolean =>
  server?.formerOrigin !== undefined && server.believedSince === undefined;

/** True when the counter works with that server from now on, false when it can't. */
export type ServerChoice = boolean | ApprovalQuestion;

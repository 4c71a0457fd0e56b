/** Why a server that answered cannot be used by this counter. */
export type UnusableReason = "cloud-server" | "server-too-old" | "counter-too-old" | "not-provisioned";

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
}

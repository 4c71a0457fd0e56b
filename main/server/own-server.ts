import type { Stranger } from "#shared/server/candidates.ts";
import type { DiscoveryHello } from "#shared/server/hello.ts";

interface OwnServerOptions {
  /** The one on file; null where there is none, as on the PC of the server itself. */
  serverId: () => string | null;
  /** Any server may become that of a counter without a shop. */
  belongsToShop: () => boolean;
}

export type OwnServer = ReturnType<typeof knowOwnServer>;

/** An account and a shop are begun with these. */
const SET_UP_PATHS =
  /^\/api\/(v1\/(first-run\/|auth\/(signup|resend-otp)$)|auth\/(phone-number|msg91-otp)\/verify$)/;
const ACCOUNT_PATHS = /\/(verify|owner)$/;

/**
 * Tells the shop's own server from what else may answer at its address: one that was installed anew, or the neighbour's. Only
 * the own one can refuse somebody, so that the others count as no server at all.
 */
export function knowOwnServer({ serverId, belongsToShop }: OwnServerOptions) {
  let met: { origin: string; hello: DiscoveryHello } | null = null;
  /** Somebody at this counter is setting up the server that waits for it. */
  let hasAccount = false;
  let tellOthers = () => {};

  function strangerAt(origin: string | null): Stranger | null {
    if (!met || met.origin !== origin) return null;
    const { provisioned, serverId: id } = met.hello;
    const isOther = ![null, id].includes(serverId());
    if ((provisioned && !isOther) || !belongsToShop()) return null;
    return provisioned ? "another" : "not-set-up";
  }

  return {
    strangerAt,
    /** What the server at that address says of itself. */
    meet(origin: string, hello: DiscoveryHello): void {
      const before = strangerAt(origin);
      met = { origin, hello };
      if (strangerAt(origin) !== before) tellOthers();
    },
    /** Of whichever answered there last. */
    idAt: (origin: string) => (met?.origin === origin ? met.hello.serverId : undefined),
    /** What sets up a server that waits for it still reaches that one. */
    isSetUp: (origin: string | null, path: string) =>
      strangerAt(origin) === "not-set-up" && (hasAccount || SET_UP_PATHS.test(path)),
    noteSetUp(path: string, wasBegunBefore: boolean): void {
      hasAccount ||= wasBegunBefore || ACCOUNT_PATHS.test(path);
    },
    endSetUp(): void {
      hasAccount = false;
    },
    /** Something else has changed between it and the counter: whose it is, or what time it is there. */
    tellChange: () => tellOthers(),
    /** Told of that, and whenever a stranger comes or goes. */
    onChange(tell: () => void): void {
      tellOthers = tell;
    },
  };
}

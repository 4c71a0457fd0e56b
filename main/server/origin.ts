export interface ApiOrigins {
  /** Where the shop's server is now: the paired one, else the build's hosted one, else none. */
  resolveApiOrigin(): string | null;
  setPairedApiOrigin(origin: string | null): void;
}

export function createApiOrigins(hostedServerOrigin: string | null): ApiOrigins {
  let paired: string | null = null;
  return {
    resolveApiOrigin: () => paired ?? hostedServerOrigin,
    setPairedApiOrigin(origin) {
      // Paths are appended as they are, so a typed trailing slash must go.
      paired = origin && URL.canParse(origin) ? new URL(origin).origin : origin;
    },
  };
}

export type UpdateState = "unconfigured" | "checking" | "up-to-date" | "ready" | "error";

export interface UpdateStatus {
  state: UpdateState;
  /** The downloaded build that waits for the next restart. */
  readyVersion: string | null;
  lastCheckedAt: string | null;
  error: string | null;
  appVersion: string;
  /** Whether this installation can update itself. */
  supported: boolean;
}

import { get, path, post } from "../calls.ts";

export interface FirstRunStatus {
  /** "owner" until the shop's owner has an account. */
  stage: "owner" | "done";
  /** What the server already knows of the shop. */
  profile: { shopName: string | null; ownerName: string | null; phone: string | null } | null;
}

export interface FirstRunOwner {
  shopName: string;
  ownerName: string;
  username: string;
  password: string;
}

export interface OwnerRecovery {
  recoveryCode: string;
  newPassword: string;
}

/** The recovery code is told this once. */
export interface OwnerCredentials {
  username: string;
  recoveryCode: string;
}

export const firstRun = {
  status: () => get<FirstRunStatus>(path`/first-run/status`),
  owner: (owner: FirstRunOwner) => post<OwnerCredentials>(path`/first-run/owner`, owner),
  recover: (recovery: OwnerRecovery) => post<OwnerCredentials>(path`/first-run/recover`, recovery),
};

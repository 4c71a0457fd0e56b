import { randomBytes } from "node:crypto";
import argon2 from "argon2";
import type { PlatformAccess } from "#shared/staff/team.ts";

/** Somebody with an account on this server; which shops they work in stands with the shop. */
export interface Person {
  id: string;
  name: string;
  /** As "+91" and ten digits. */
  phone: string | null;
  email: string | null;
  username: string | null;
  passwordHash: string | null;
  wrongPasswords: number;
  lockedUntil: number;
}

export interface Session {
  token: string;
  personId: string;
  tenantId: string | null;
  startedAt: number;
}

/** A person in one shop; `id` is the person's. */
export interface Member {
  id: string;
  roleId: string;
  /** Null for every branch, later ones included. */
  branchId: string | null;
  status: "active" | "inactive";
  platformAccess: PlatformAccess;
  lastActiveAt: string | null;
  pinHash: string | null;
  pinUpdatedAt: string | null;
  /** The counters at which this person may sign in by PIN. */
  deviceIds: string[];
}

// Cheaper than a real server's settings, so that tests sign in quickly; the form is the same.
const COST = { type: argon2.argon2id, memoryCost: 8192, timeCost: 2, parallelism: 1 };

export const hashSecret = (secret: string) => argon2.hash(secret, COST);
export const secretFits = (hash: string, secret: string) => argon2.verify(hash, secret);
export const newToken = () => randomBytes(24).toString("base64url");

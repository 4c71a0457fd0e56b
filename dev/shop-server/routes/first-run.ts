/*
 * Sets up an empty server with its first shop and owner, and lets that owner back in with a
 * recovery code. Whether the server is set up is read from the number of shops, so the hello, the
 * status and the refusal of a second owner agree. Setup and recovery both end in newRecoveryCode,
 * which stores a hash and hands out the plain code once.
 */
import { randomBytes, randomUUID } from "node:crypto";
import { z } from "zod";
import { SERVER_PROTOCOL_VERSION } from "#shared/server/hello.ts";
import { CreateLocalMemberSchema } from "#shared/staff/team.ts";
import type { Call } from "../call.ts";
import { newPassword, setPassword } from "../passwords.ts";
import { hashSecret, type Person, secretFits } from "../people.ts";
import { conflict, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import { openShop } from "../seed/new-shop.ts";
import { joinShop, roleNamed } from "../seed/staff.ts";

export const SERVER_VERSION = "0.24.0";

/**
 * The known fields are spread last, so they win over the empty defaults.
 */
export const newPerson = (known: Partial<Person> & { name: string }): Person => ({
  id: randomUUID(),
  phone: null,
  email: null,
  username: null,
  passwordHash: null,
  wrongPasswords: 0,
  lockedUntil: 0,
  ...known,
});

async function newRecoveryCode(call: Call): Promise<string> {
  // Ten bytes give 20 hex digits, cut into four groups of five. The lookahead keeps a dash from
  // following the last group.
  const code = randomBytes(10)
    .toString("hex")
    .toUpperCase()
    .replace(/(.{5})(?=.)/g, "$1-");
  call.practice.recoveryCodeHash = await hashSecret(code);
  return code;
}

const OwnerSchema = z.object({
  shopName: z.string().trim().min(1).max(120),
  ownerName: z.string().trim().min(1).max(120),
  username: CreateLocalMemberSchema.shape.username,
  password: z.string().min(1).max(128),
});

export const firstRunRoutes = [
  route("GET /discovery/hello", "open", (call) => ({
    serverId: call.practice.serverId,
    edition: "standalone",
    protocolVersion: SERVER_PROTOCOL_VERSION,
    appVersion: SERVER_VERSION,
    provisioned: call.practice.shops.size > 0,
  })),
  route("GET /first-run/status", "open", (call) => ({
    stage: call.practice.shops.size > 0 ? "done" : "owner",
    profile: null,
  })),
  route("POST /first-run/owner", "open", async (call) => {
    if (call.practice.shops.size > 0) throw conflict("This server has been set up already");
    const { shopName, ownerName, username, password } = call.read(OwnerSchema);
    // Hashed before anything is stored, so a password refused here leaves no half-made shop
    // behind.
    const passwordHash = await newPassword([], password);
    const shop = openShop({ name: shopName, slug: "shop" });
    call.practice.shops.set(shop.id, shop);
    const owner = newPerson({ name: ownerName, username, passwordHash });
    call.practice.people.put(owner);
    joinShop(shop, owner.id, roleNamed(shop, "Owner"), null);
    return { username, recoveryCode: await newRecoveryCode(call) };
  }),
  route("POST /first-run/recover", "open", async (call) => {
    const { recoveryCode, newPassword: password } = call.read(
      z.object({ recoveryCode: z.string().trim().min(1), newPassword: z.string().min(1).max(128) }),
    );
    const { recoveryCodeHash, shop, people } = call.practice;
    // Codes are made in upper case, so one typed in small letters is raised before it is compared;
    // the dashes must be typed as well.
    if (!recoveryCodeHash || !(await secretFits(recoveryCodeHash, recoveryCode.toUpperCase()))) {
      throw invalid("That recovery code is not right");
    }
    const ownerRole = roleNamed(shop, "Owner");
    const owner = people.find(shop.members.all().find((member) => member.roleId === ownerRole)?.id ?? "");
    await setPassword(call.practice, owner.id, password);
    // The new hash overwrites the old one, so a recovery code works once.
    return { username: owner.username, recoveryCode: await newRecoveryCode(call) };
  }),
];

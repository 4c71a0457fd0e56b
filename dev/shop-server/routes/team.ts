/*
 * Manages who works in a shop: members, invitations, local accounts with a password, and roles. A
 * member row shares its id with a person in practice.people, who holds the name, phone and login,
 * while the member row holds role, branch and status for one shop. Changes pass the guards first:
 * grantable for the role, reachable for the branch, changeable for the person, and the two owner
 * checks. They throw before anything is stored, so a refused request leaves the team as it was.
 * Invitations are matched to people by phone number, across the shops of the practice.
 */
import { randomUUID } from "node:crypto";
import type { z } from "zod";
import {
  CreateLocalMemberSchema,
  CreateRoleSchema,
  InviteMemberSchema,
  type PendingInvitation,
  type RoleResponse,
  RoleResponseSchema,
  SetMemberPasswordSchema,
  type TeamMember,
  UpdateMemberSchema,
  UpdateRoleSchema,
} from "#shared/staff/team.ts";
import type { Call } from "../call.ts";
import { collection, refuseTwin } from "../engine.ts";
import { newPassword, setPassword } from "../passwords.ts";
import type { Member, Person } from "../people.ts";
import { conflict, forbidden, notFound } from "../refusal.ts";
import { route } from "../router.ts";
import { PERMISSIONS } from "../seed/permissions.ts";
import { joinShop } from "../seed/staff.ts";
import type { Invitation, Shop } from "../store.ts";
import { newPerson } from "./first-run.ts";

const INVITATION_DAYS = 7;

/** Rights that the role editor lists with those of another module. */
const PERMISSION_MODULES: Partial<Record<string, string>> = {
  users: "staff",
  roles: "staff",
  branches: "staff",
  devices: "staff",
  loyalty: "customers",
};

function team({ shop, practice }: Call): { items: TeamMember[] } {
  // Takes the place and the person separately. A member needs two records for that, while an
  // invitation holds both and is passed twice.
  const row = (
    { id, roleId, branchId }: Member | Invitation,
    { name, email, phone }: Person | Invitation,
  ) => ({
    ...{ id, name, email, phone, roleId, branchId },
    roleName: shop.roles.get(roleId)?.name ?? null,
    branchName: shop.branches.get(branchId)?.name ?? null,
  });
  const members = shop.members.all().map(
    (member): TeamMember => ({
      ...row(member, practice.people.find(member.id)),
      username: practice.people.find(member.id).username,
      kind: "member",
      status: member.status,
      lastActiveAt: member.lastActiveAt,
      isOwner: isOwnerRole(shop, member.roleId),
      platformAccess: member.platformAccess,
    }),
  );
  const invited = shop.invitations.all().map(
    (invitation): TeamMember => ({
      ...row(invitation, invitation),
      kind: "invitation",
      status: "invited",
      lastActiveAt: null,
      isOwner: false,
      platformAccess: null,
    }),
  );
  return { items: [...members, ...invited] };
}

/**
 * An owner is known by the name of the role, so all the owner rules here depend on that exact
 * text. A role that no longer exists counts as not an owner.
 */
const isOwnerRole = (shop: Shop, roleId: string) => shop.roles.get(roleId)?.name === "Owner";

/** Only owners deal with owners, and nobody with rights that they don't have themselves. */
function isWithinOwn(call: Call, roleId: string): boolean {
  const { shop, member } = call;
  const mayDealWith = !isOwnerRole(shop, roleId) || isOwnerRole(shop, member.roleId);
  // Compares single permissions, not ranks: one key in the role that the caller lacks is enough to
  // refuse.
  return mayDealWith && shop.roles.find(roleId).permissionKeys.every((key) => call.may(key));
}

/**
 * Gives the role id back, so that callers can check and use it in one expression.
 */
function grantable(call: Call, roleId: string): string {
  if (!isWithinOwn(call, roleId)) throw forbidden("You can't give somebody more rights than you have");
  return roleId;
}

/** Whoever works at one branch can't send anybody, or themselves, to another. */
function reachable(call: Call, branchId: string | null): string | null {
  // Null stands for all branches. A caller bound to one branch can pass just that branch on;
  // another one is refused, and so is null.
  const own = call.member.branchId;
  if (own !== null && branchId !== own) throw forbidden("You can only place people at your own branch");
  return branchId;
}

/** With the password of somebody who works at more branches one would have those too. */
function changeable(call: Call): Member {
  const member = call.shop.members.find(call.param("id"));
  const own = call.member.branchId;
  // Tests the role the person has now, whereas grantable tests the one they would get. Somebody
  // who works at all branches has null here, which a caller bound to one branch can't match.
  if (!isWithinOwn(call, member.roleId) || (own !== null && member.branchId !== own))
    throw forbidden("You can't change somebody who has more rights than you, or works at another branch");
  return member;
}

/** A shop without an active owner could never be put right again. */
function refuseLastOwner(shop: Shop, leaving: Member): void {
  // The person leaving is taken out of the count. With two owners of whom one is inactive, the
  // active one can't go; an inactive owner can always leave as far as this check goes.
  const isActiveOwner = ({ roleId, status }: Member) => status === "active" && isOwnerRole(shop, roleId);
  const others = shop.members.all().filter((member) => member.id !== leaving.id);
  if (isActiveOwner(leaving) && !others.some(isActiveOwner))
    throw conflict("The shop needs an active owner. Make somebody else an owner first.");
  refuseLastFreeOwner(shop, leaving);
}

/** Nor without one who works at all branches: at one of them he could not bring himself back. */
function refuseLastFreeOwner(shop: Shop, placed: Member): void {
  // Stricter than the check above: the owner must be active and have no branch. Two owners who are
  // each bound to a branch don't make up for losing the free one.
  const isFree = ({ roleId, status, branchId }: Member) =>
    status === "active" && branchId === null && isOwnerRole(shop, roleId);
  if (isFree(placed) && !shop.members.all().some((member) => member.id !== placed.id && isFree(member)))
    throw conflict("The shop needs an owner who works at all branches.");
}

/**
 * The default place: the caller's own branch, or else the first in the table. It is null if the
 * shop has no branches.
 */
const firstBranch = ({ shop, member }: Call) => member.branchId ?? shop.branches.all()[0]?.id ?? null;

function changeMember(call: Call) {
  const id = call.param("id");
  const { roleId, branchId, status, platformAccess } = call.read(UpdateMemberSchema);
  const { shop } = call;
  const role = roleId && { roleId: grantable(call, roleId) };
  // A field that was not sent must stay out of the change. For the branch, undefined means not
  // sent, while null is a real value that places the person at all branches.
  const place = { ...role, ...(branchId !== undefined && { branchId: reachable(call, branchId) }) };
  // The id may belong to an invitation, and then just the role and branch are changed. Status and
  // platform access are for members.
  if (shop.invitations.get(id)) shop.invitations.change(id, place);
  else {
    const known = changeable(call);
    // Ownership ends by going inactive or by moving to another role. A request that mentions
    // neither leaves the owner in place, so the check is skipped.
    const staysOwner = status !== "inactive" && (!roleId || isOwnerRole(shop, roleId));
    if (!staysOwner) refuseLastOwner(shop, known);
    // Being tied to one branch can cost the shop its last free owner even if the role stays. A
    // null branch can't, so it needs no check.
    if (place.branchId) refuseLastFreeOwner(shop, known);
    // Platform access is laid over what is stored, so sending one platform leaves the others
    // unchanged.
    shop.members.change(id, {
      ...place,
      ...(status && { status }),
      platformAccess: { ...known.platformAccess, ...platformAccess },
    });
  }
  return team(call);
}

/**
 * Looks through each shop of the practice, because the person invited need not be in that shop
 * yet. The shop comes along with the invitation, as accepting needs both.
 */
function* invitationsFor(call: Call): Generator<{ shop: Shop; invitation: Invitation }> {
  for (const shop of call.practice.shops.values()) {
    for (const invitation of shop.invitations.all()) {
      if (invitation.phone === call.person.phone) yield { shop, invitation };
    }
  }
}

function acceptInvitation(call: Call) {
  // Searches among the caller's own invitations, so an id meant for another phone number looks
  // just like one that doesn't exist.
  const found = [...invitationsFor(call)].find(({ invitation }) => invitation.id === call.param("id"));
  if (!found) throw notFound("That invitation");
  const { shop, invitation } = found;
  if (invitation.expiresAt < call.time) throw forbidden("This invitation has expired. Ask for a new one.");
  // The invitation is removed after joining, so it is still there if joining fails.
  joinShop(shop, call.person.id, invitation.roleId, invitation.branchId, call.time);
  shop.invitations.remove(invitation.id);
  // Moves the current session to the shop just joined, so that later calls with it act there.
  if (call.session) call.session.tenantId = shop.id;
  return { organizationId: shop.organizationId, tenantId: shop.id };
}

/**
 * Counted afresh for each reply and not stored. Removing a role uses the same numbers.
 */
const counted = ({ shop }: Call, role: RoleResponse): RoleResponse => ({
  ...role,
  memberCount: shop.members.all().filter((member) => member.roleId === role.id).length,
  pendingInviteCount: shop.invitations.all().filter((invitation) => invitation.roleId === role.id).length,
});

export const teamRoutes = [
  route("GET /users", "users.view", team),
  route("POST /users/invitations", "users.invite", (call) => {
    const { name, phone, email = null, roleId, branchId } = call.read(InviteMemberSchema);
    const people = call.shop.members.all().map(({ id }) => call.practice.people.find(id));
    // The phone number is compared with members of this shop alone, so somebody who works in
    // another shop can still be invited.
    const owner = people.find((person) => person.phone === phone);
    if (owner) throw conflict(`This is the number of ${owner.name}, who is among the users already.`);
    // A person is invited once, also when the first answer got lost.
    const known = call.shop.invitations.all().find((invitation) => invitation.phone === phone);
    // A second invitation to the same number reuses the id and so replaces the first, with the new
    // role, branch and seven more days from now. A missing branch becomes the default one, while
    // null asks for all branches and has to pass reachable.
    return call.shop.invitations.put({
      id: known?.id ?? randomUUID(),
      name,
      phone,
      email,
      roleId: grantable(call, roleId),
      branchId: reachable(call, branchId === undefined ? firstBranch(call) : branchId),
      invitedByName: call.person.name,
      expiresAt: new Date(call.now.getTime() + INVITATION_DAYS * 86_400_000).toISOString(),
    });
  }),
  route("DELETE /users/invitations/{id}", "users.invite", (call) => {
    call.shop.invitations.remove(call.param("id"));
    return { ok: true };
  }),
  route("GET /users/invitations/mine", "session", (call) => ({
    items: [...invitationsFor(call)].map(
      ({ shop, invitation }): PendingInvitation => ({
        id: invitation.id,
        organizationId: shop.organizationId,
        organizationName: shop.name,
        roleName: shop.roles.get(invitation.roleId)?.name ?? null,
        invitedByName: invitation.invitedByName,
        expiresAt: invitation.expiresAt,
      }),
    ),
  })),
  route("POST /users/invitations/{id}/accept", "session", acceptInvitation),
  route("PATCH /users/{id}", "users.manage", changeMember),
  route("DELETE /users/{id}", "users.remove", (call) => {
    if (call.param("id") === call.person.id) throw conflict("You can't remove yourself");
    // Needs the same rights as changing the person, and the owner checks on top. The member row
    // goes, but the person's own record is not touched here.
    const member = changeable(call);
    refuseLastOwner(call.shop, member);
    call.shop.members.remove(member.id);
    return { ok: true };
  }),
  route("POST /users/local", "users.invite", async (call) => {
    const { name, username, password, roleId, branchId } = call.read(CreateLocalMemberSchema);
    // The wait for the password comes before the username check. From there to storing the person
    // nothing waits, so two requests at once can't both find the same name free.
    const passwordHash = await newPassword([call.shop], password);
    if (call.practice.people.all().some((person) => person.username === username)) {
      throw conflict("That username is taken");
    }
    // Role and branch are checked before the person is stored, or a refusal would leave behind a
    // login without a shop and a username that is taken.
    const role = grantable(call, roleId);
    const place = reachable(call, branchId ?? firstBranch(call));
    const person = newPerson({ name, username, passwordHash });
    call.practice.people.put(person);
    joinShop(call.shop, person.id, role, place);
    return { id: person.id };
  }),
  route("POST /users/{id}/password", "users.manage", async (call) => {
    // The rights are checked before the password is read or stored.
    const { id } = changeable(call);
    await setPassword(call.practice, id, call.read(SetMemberPasswordSchema).newPassword);
    // Ends the person's sessions, so a new password also signs out whoever was using the old one.
    // Callers who change their own password here lose their session as well.
    for (const session of call.practice.sessions.values()) {
      if (session.personId === id) call.practice.sessions.delete(session.token);
    }
    return { ok: true };
  }),

  route("GET /permissions", "shop", () => ({
    items: Object.entries(PERMISSIONS).map(([key, description]) => {
      // The module is the part before the first dot, unless the table above moves it:
      // "users.invite" is listed under staff, "suppliers.view" under suppliers.
      const [module = ""] = key.split(".");
      return { key, module: PERMISSION_MODULES[module] ?? module, description };
    }),
  })),
  ...collection<z.infer<typeof RoleResponseSchema>>({
    path: "/roles",
    table: (shop) => shop.roles,
    record: RoleResponseSchema,
    create: CreateRoleSchema,
    update: UpdateRoleSchema,
    access: { view: "shop", create: "roles.manage", edit: "roles.manage" },
    list: { under: "items" },
    reply: counted,
    workOut(call, { name, permissionKeys }, known) {
      const { shop } = call;
      if (known?.isSystem) throw forbidden("Built-in roles can't be changed");
      refuseTwin(shop.roles, known, "name", name);
      // A change may leave the permissions out. They then count as an empty list, which passes the
      // test below.
      const asked = UpdateRoleSchema.shape.permissionKeys.parse(permissionKeys) ?? [];
      // Keys that the role has already are let through, so somebody with fewer rights can still
      // rename it or add a right of their own. Adding a key that neither the role nor the caller
      // has is refused.
      if (!asked.every((key) => known?.permissionKeys.includes(key) || call.may(key)))
        throw forbidden("You can't give a role more rights than you have");
      // What a role may do travels to the counters with each person.
      for (const member of shop.members.all()) if (member.roleId === known?.id) shop.members.touch(member.id);
      return {};
    },
    beforeRemove(call, role) {
      // Open invitations count as use too, since accepting one would give a person a role that is
      // gone.
      const { memberCount, pendingInviteCount } = counted(call, role);
      if (role.isSystem || memberCount + pendingInviteCount > 0) throw conflict("This role is in use");
    },
  }),
];

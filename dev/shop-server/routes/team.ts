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
import { collection } from "../engine.ts";
import { hashSecret } from "../people.ts";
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

function team(call: Call): { items: TeamMember[] } {
  const { shop, practice } = call;
  const place = (roleId: string, branchId: string | null) => ({
    roleId,
    roleName: shop.roles.get(roleId)?.name ?? null,
    branchId,
    branchName: shop.branches.get(branchId)?.name ?? null,
  });
  const members = shop.members.all().map((member): TeamMember => {
    const { name, email, phone } = practice.people.find(member.id);
    const { id, status, lastActiveAt, platformAccess, roleId, branchId } = member;
    const isOwner = shop.roles.get(roleId)?.name === "Owner";
    return {
      id,
      kind: "member",
      name,
      email,
      phone,
      ...place(roleId, branchId),
      status,
      lastActiveAt,
      isOwner,
      platformAccess,
    };
  });
  const invited = shop.invitations.all().map(
    ({ id, name, email, phone, roleId, branchId }): TeamMember => ({
      id,
      kind: "invitation",
      name,
      email,
      phone,
      ...place(roleId, branchId),
      status: "invited",
      lastActiveAt: null,
      isOwner: false,
      platformAccess: null,
    }),
  );
  return { items: [...members, ...invited] };
}

const firstBranch = (shop: Shop) => shop.branches.all()[0]?.id ?? null;

function changeMember(call: Call) {
  const id = call.param("id");
  const { roleId, branchId, status, platformAccess } = call.read(UpdateMemberSchema);
  const { shop } = call;
  const place = { ...(roleId && { roleId }), ...(branchId !== undefined && { branchId }) };
  if (shop.invitations.get(id)) shop.invitations.change(id, place);
  else {
    const known = shop.members.find(id);
    shop.members.change(id, {
      ...place,
      ...(status && { status }),
      platformAccess: { ...known.platformAccess, ...platformAccess },
    });
  }
  return team(call);
}

function* invitationsFor(call: Call): Generator<{ shop: Shop; invitation: Invitation }> {
  for (const shop of call.practice.shops.values()) {
    for (const invitation of shop.invitations.all()) {
      if (invitation.phone === call.person.phone) yield { shop, invitation };
    }
  }
}

function acceptInvitation(call: Call) {
  const found = [...invitationsFor(call)].find(({ invitation }) => invitation.id === call.param("id"));
  if (!found) throw notFound("That invitation");
  const { shop, invitation } = found;
  if (invitation.expiresAt < call.time) throw forbidden("This invitation has expired. Ask for a new one.");
  joinShop(shop, call.person.id, invitation.roleId, invitation.branchId);
  shop.invitations.remove(invitation.id);
  if (call.session) call.session.tenantId = shop.id;
  return { organizationId: shop.organizationId, tenantId: shop.id };
}

const counted = ({ shop }: Call, role: RoleResponse): RoleResponse => ({
  ...role,
  memberCount: shop.members.all().filter((member) => member.roleId === role.id).length,
  pendingInviteCount: shop.invitations.all().filter((invitation) => invitation.roleId === role.id).length,
});

export const teamRoutes = [
  route("GET /users", "users.view", team),
  route("POST /users/invitations", "users.invite", (call) => {
    const { name, phone, email = null, roleId, branchId } = call.read(InviteMemberSchema);
    return call.shop.invitations.put({
      id: randomUUID(),
      name,
      phone,
      email,
      roleId: call.shop.roles.find(roleId).id,
      branchId: branchId === undefined ? firstBranch(call.shop) : branchId,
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
    call.shop.members.remove(call.shop.members.find(call.param("id")).id);
    return { ok: true };
  }),
  route("POST /users/local", "users.invite", async (call) => {
    const { name, username, password, roleId, branchId } = call.read(CreateLocalMemberSchema);
    if (call.practice.people.all().some((person) => person.username === username)) {
      throw conflict("That username is taken");
    }
    const person = newPerson({ name, username, passwordHash: await hashSecret(password) });
    call.practice.people.put(person);
    joinShop(call.shop, person.id, call.shop.roles.find(roleId).id, branchId ?? firstBranch(call.shop));
    return { id: person.id };
  }),
  route("POST /users/{id}/password", "users.manage", async (call) => {
    const { newPassword } = call.read(SetMemberPasswordSchema);
    const { id } = call.shop.members.find(call.param("id"));
    call.practice.people.change(id, { passwordHash: await hashSecret(newPassword) });
    for (const session of call.practice.sessions.values()) {
      if (session.personId === id) call.practice.sessions.delete(session.token);
    }
    return { ok: true };
  }),

  route("GET /permissions", "shop", () => ({
    items: Object.entries(PERMISSIONS).map(([key, description]) => {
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
    settle({ shop }, { name }, known) {
      if (known?.isSystem) throw forbidden("Built-in roles can't be changed");
      const isTaken = shop.roles
        .all()
        .some((role) => role.id !== known?.id && role.name.toLowerCase() === String(name).toLowerCase());
      if (isTaken) throw conflict("A role with this name already exists");
      // What a role may do travels to the counters with each person.
      for (const member of shop.members.all()) if (member.roleId === known?.id) shop.members.touch(member.id);
      return {};
    },
    beforeRemove(call, role) {
      const { memberCount, pendingInviteCount } = counted(call, role);
      if (role.isSystem || memberCount + pendingInviteCount > 0) throw conflict("This role is in use");
    },
  }),
];

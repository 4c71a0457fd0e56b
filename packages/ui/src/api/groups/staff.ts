/*
 * Calls for the team, its invitations and its roles. A member joins either by an invitation, which
 * is sent, listed for the invited user and accepted by its id, or directly through `createLocal`.
 * Invitations have ids of their own, which are not user ids.
 */
import type {
  AcceptedInvitation,
  AcceptInvitationSchema,
  CreateLocalMemberSchema,
  CreateRoleSchema,
  InviteMemberSchema,
  PendingInvitationList,
  PermissionCatalog,
  RoleList,
  RoleResponse,
  SetMemberPasswordSchema,
  TeamList,
  UpdateMemberSchema,
  UpdateRoleSchema,
} from "#shared/staff/team.ts";
import { get, patch, path, post, remove, type Sent } from "../calls.ts";

export const users = {
  list: () => get<TeamList>(path`/users`),
  invite: (invitation: Sent<typeof InviteMemberSchema>) => post(path`/users/invitations`, invitation),
  revokeInvite: (invitationId: string) => remove(path`/users/invitations/${invitationId}`),
  /** Answers with the whole team. */
  update: (id: string, changes: Sent<typeof UpdateMemberSchema>) =>
    patch<TeamList>(path`/users/${id}`, changes),
  remove: (id: string) => remove(path`/users/${id}`),
  // Answers with the new id alone, so `list` has to be read again to show the member.
  createLocal: (member: Sent<typeof CreateLocalMemberSchema>) =>
    post<{ id: string }>(path`/users/local`, member),
  setPassword: (userId: string, password: Sent<typeof SetMemberPasswordSchema>) =>
    post(path`/users/${userId}/password`, password),
  myInvitations: () => get<PendingInvitationList>(path`/users/invitations/mine`),
  // The options may be left out, in which case an empty object is posted.
  acceptInvitation: (invitationId: string, options: Sent<typeof AcceptInvitationSchema> = {}) =>
    post<AcceptedInvitation>(path`/users/invitations/${invitationId}/accept`, options),
};

export const roles = {
  list: () => get<RoleList>(path`/roles`),
  // Read from /permissions, not from beneath /roles.
  permissionCatalog: () => get<PermissionCatalog>(path`/permissions`),
  create: (role: Sent<typeof CreateRoleSchema>) => post<RoleResponse>(path`/roles`, role),
  update: (id: string, changes: Sent<typeof UpdateRoleSchema>) =>
    patch<RoleResponse>(path`/roles/${id}`, changes),
  delete: (id: string) => remove(path`/roles/${id}`),
};

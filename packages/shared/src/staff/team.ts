/*
 * Describes the shop's staff and the requests and answers about them: the team list, invitations,
 * local members who have a user name and password, and roles with their permission keys. The
 * requests limit the length of names and passwords, while the answers take such text as it comes.
 * Types are inferred from the schemas, so a changed field changes both.
 */
import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";
import { PhoneNumberSchema } from "#shared/session/one-time-codes.ts";

export const MEMBER_STATUSES = ["active", "inactive", "invited"] as const;
export const MemberStatusSchema = z.enum(MEMBER_STATUSES);
export type MemberStatus = z.infer<typeof MemberStatusSchema>;

export const PlatformAccessSchema = z.object({
  desktop: z.boolean(),
  web: z.boolean(),
  mobile: z.boolean(),
});
export type PlatformAccess = z.infer<typeof PlatformAccessSchema>;
export const DEFAULT_PLATFORM_ACCESS: PlatformAccess = { desktop: true, web: true, mobile: true };

/**
 * Members and invitations share one row shape. Read kind before using the id, since the id alone
 * does not say which of the two it belongs to.
 */
export const TeamMemberSchema = z.object({
  /** The user's id, or the invitation's. */
  id: z.string(),
  kind: z.enum(["member", "invitation"]),
  name: z.string(),
  email: z.string().nullable(),
  phone: z.string().nullable(),
  /** What they sign in with where the shop's server knows no phone numbers. */
  username: z.string().nullish(),
  roleId: z.string().nullable(),
  roleName: z.string().nullable(),
  branchId: z.string().nullable(),
  branchName: z.string().nullable(),
  status: MemberStatusSchema,
  lastActiveAt: z.string().nullable(),
  isOwner: z.boolean(),
  platformAccess: PlatformAccessSchema.nullable(),
});
export type TeamMember = z.infer<typeof TeamMemberSchema>;

export const TeamListSchema = z.object({ items: z.array(TeamMemberSchema) });
export type TeamList = z.infer<typeof TeamListSchema>;

/**
 * The parse keeps a missing branchId apart from null. Code that only tests whether it is truthy
 * would confuse the first branch with every branch.
 */
export const InviteMemberSchema = z.object({
  name: z.string().min(1).max(120),
  phone: PhoneNumberSchema,
  email: z.email().max(190).optional(),
  roleId: Uuid,
  /** Left out: the first branch. Null: every branch, later ones included. */
  branchId: Uuid.nullish(),
});
export type InviteMember = z.infer<typeof InviteMemberSchema>;

/**
 * One rule for a new member's password and for a changed one. It is not trimmed, so spaces count
 * as part of the password.
 */
const password = z.string().min(1).max(128);

/**
 * The user name is trimmed and put in small letters before the pattern is tried, so " Ravi.K "
 * passes as "ravi.k"; with the pattern first, its spaces and capitals would be refused. Unlike an
 * invitation, this request cannot give null as the branch.
 */
export const CreateLocalMemberSchema = z.object({
  name: z.string().trim().min(1).max(120),
  username: z
    .string()
    .trim()
    .toLowerCase()
    .regex(/^[a-z0-9._]{3,30}$/, "Use 3–30 letters, numbers, dots or underscores"),
  password,
  roleId: Uuid,
  branchId: Uuid.optional(),
});
export type CreateLocalMember = z.infer<typeof CreateLocalMemberSchema>;

export const SetMemberPasswordSchema = z.object({ newPassword: password });

/**
 * The status here leaves out "invited", so this request cannot put anyone back to waiting.
 * Platform access is partial: { web: false } may be sent without naming the other platforms.
 */
export const UpdateMemberSchema = z.object({
  roleId: Uuid.optional(),
  branchId: Uuid.nullish(),
  status: z.enum(["active", "inactive"]).optional(),
  platformAccess: PlatformAccessSchema.partial().optional(),
});
export type UpdateMember = z.infer<typeof UpdateMemberSchema>;

export const RoleResponseSchema = z.object({
  id: Uuid,
  name: z.string(),
  description: z.string().nullable(),
  isSystem: z.boolean(),
  memberCount: z.number().int(),
  pendingInviteCount: z.number().int(),
  permissionKeys: z.array(z.string()),
});
export type RoleResponse = z.infer<typeof RoleResponseSchema>;

export const RoleListSchema = z.object({ items: z.array(RoleResponseSchema) });
export type RoleList = z.infer<typeof RoleListSchema>;

export const PermissionCatalogEntrySchema = z.object({
  key: z.string(),
  module: z.string(),
  description: z.string(),
});
export type PermissionCatalogEntry = z.infer<typeof PermissionCatalogEntrySchema>;

export const PermissionCatalogSchema = z.object({ items: z.array(PermissionCatalogEntrySchema) });
export type PermissionCatalog = z.infer<typeof PermissionCatalogSchema>;

/** Without a default for the keys: an edit of the name must not take every permission away. */
export const UpdateRoleSchema = z.object({
  name: z.string().min(1).max(60).optional(),
  description: z.string().max(240).optional(),
  permissionKeys: z.array(z.string()).optional(),
});

/**
 * The spread must come first: it brings in the optional fields of an edit, and the name and
 * permissionKeys after it replace theirs. A new role therefore needs a name, and one sent without
 * keys gets an empty list. With the spread last, both would be optional again.
 */
export const CreateRoleSchema = z.object({
  ...UpdateRoleSchema.shape,
  name: z.string().min(1).max(60),
  permissionKeys: z.array(z.string()).default([]),
});

/** An invitation waiting for the person who is signed in. */
export const PendingInvitationSchema = z.object({
  id: z.string(),
  organizationId: z.string(),
  organizationName: z.string(),
  roleName: z.string().nullable(),
  invitedByName: z.string().nullable(),
  expiresAt: z.string(),
});
export type PendingInvitation = z.infer<typeof PendingInvitationSchema>;

export const PendingInvitationListSchema = z.object({ items: z.array(PendingInvitationSchema) });
export type PendingInvitationList = z.infer<typeof PendingInvitationListSchema>;

export const AcceptInvitationSchema = z.object({ consent: z.boolean().optional() });

export const AcceptedInvitationSchema = z.object({ organizationId: z.string(), tenantId: z.string() });
export type AcceptedInvitation = z.infer<typeof AcceptedInvitationSchema>;

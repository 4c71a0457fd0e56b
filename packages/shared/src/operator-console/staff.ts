/*
 * Defines what console staff may do, and the shapes of their roles, accounts, sessions and sign-in
 * messages. The permission catalogue is the single source: its keys give the StaffPermission type,
 * the key list and the enum schema, against which roles and the signed-in profile are checked.
 * Sign-in goes from a code request through verification to a response that carries a token and
 * that profile.
 */
import { z } from "zod";
import { trimmed, Uuid } from "#shared/commerce/fields.ts";
import { Count, filled } from "./fields.ts";

/**
 * Typing group here makes a misspelt group a compile error while the catalogue itself stays
 * unannotated. Annotating the catalogue as a record keyed by string would widen StaffPermission to
 * string.
 */
const permission = (
  group: "overview" | "customers" | "platform" | "admin",
  label: string,
  description: string,
) => ({ group, label, description });

/** What the maker's own staff may do in the console with which they look after the shops. */
export const STAFF_PERMISSION_CATALOGUE = {
  "dashboard.view": permission("overview", "View the dashboard", "The fleet overview on the home screen."),
  "health.view": permission(
    "overview",
    "View platform health",
    "Sync failures, queue depth and error rates.",
  ),
  "accounts.view": permission("customers", "View accounts", "Every shop, with its usage and its devices."),
  "users.view": permission("customers", "View users", "Every shop user, across all accounts."),
  "usage.view": permission(
    "customers",
    "View usage & liveness",
    "Which devices are active, and when they last synced.",
  ),
  "templates.view": permission("platform", "View templates", "Document templates and which shops have them."),
  "templates.author": permission(
    "platform",
    "Create and edit templates",
    "Author, change and delete document templates.",
  ),
  "templates.push": permission(
    "platform",
    "Push templates to shops",
    "Send a template to shops, or withdraw it.",
  ),
  "messages.view": permission("platform", "View message templates", "The SMS and email wording shops send."),
  "messages.manage": permission("platform", "Edit message templates", "Change the wording shops send."),
  "expenses.view": permission(
    "admin",
    "View Tobrenk’s expenses",
    "Our own costs, vendors, renewals and assets.",
  ),
  "expenses.manage": permission(
    "admin",
    "Record Tobrenk’s expenses",
    "Add and change our own costs, vendors and assets.",
  ),
  "team.view": permission("admin", "View the team", "Who is on the console team, and their roles."),
  "team.manage": permission(
    "admin",
    "Manage team and roles",
    "Invite people, change their role, revoke access, and create or edit roles.",
  ),
  "audit.view": permission("admin", "View the audit log", "Every change made from this console."),
};
export type StaffPermission = keyof typeof STAFF_PERMISSION_CATALOGUE;

/**
 * Object.keys returns plain strings, and this guard narrows them to StaffPermission without
 * dropping a key. hasOwn keeps inherited names such as "toString" from passing.
 */
const isPermission = (key: string): key is StaffPermission => Object.hasOwn(STAFF_PERMISSION_CATALOGUE, key);
export const STAFF_PERMISSIONS = Object.keys(STAFF_PERMISSION_CATALOGUE).filter(isPermission);
/**
 * A key taken out of the catalogue is refused from then on, and a role or profile that still lists
 * it fails to parse as a whole.
 */
export const StaffPermissionSchema = z.enum(STAFF_PERMISSIONS);

/** The roles that every console has. */
export const SYSTEM_STAFF_ROLES = ["admin", "support", "cs", "finance"] as const;

/**
 * systemKey and isSystem are checked separately, so whoever builds the record has to keep them in
 * agreement.
 */
export const StaffRoleSchema = z.object({
  id: Uuid,
  /** Null for a role that the staff made. */
  systemKey: z.enum(SYSTEM_STAFF_ROLES).nullable(),
  name: z.string(),
  description: z.string(),
  isSystem: z.boolean(),
  permissions: z.array(StaffPermissionSchema),
  /** A role in use cannot be deleted. */
  memberCount: Count,
});

/**
 * Shared by creating and updating. The description has no default here because partial() would
 * still apply it: { name: "Desk" } would gain an empty description. The cap on permissions follows
 * the catalogue's size, now 15, and counts repeats too.
 */
const roleFields = {
  name: filled(60, "Give the role a name"),
  description: trimmed(240),
  permissions: z.array(StaffPermissionSchema).max(STAFF_PERMISSIONS.length),
};
/**
 * The second description replaces the spread one, so it must come after the spread.
 */
export const CreateStaffRoleSchema = z.object({
  ...roleFields,
  description: roleFields.description.default(""),
});
/**
 * Absent fields stay absent, and {} is valid.
 */
export const UpdateStaffRoleSchema = z.object(roleFields).partial();

export const StaffMemberSchema = z.object({
  id: Uuid,
  email: z.string(),
  name: z.string(),
  roleId: Uuid,
  roleName: z.string(),
  /** Whoever has lost access stays, so that the audit log can name them. */
  deactivatedAt: z.string().nullable(),
  /** Null for an invitation that was never taken up. */
  lastSeenAt: z.string().nullable(),
  activeSessions: Count,
  createdAt: z.string(),
});

const StaffEmail = trimmed(160).pipe(z.email());

export const InviteStaffMemberSchema = z.object({ email: StaffEmail, name: filled(120), roleId: Uuid });
/**
 * Email is not among the fields, and z.object drops unknown keys, so one that is sent along is
 * ignored and not refused.
 */
export const UpdateStaffMemberSchema = z.object({ name: filled(120), roleId: Uuid }).partial();

export const StaffSessionSchema = z.object({
  id: Uuid,
  staffId: Uuid,
  userAgent: z.string().nullable(),
  ip: z.string().nullable(),
  lastSeenAt: z.string(),
  expiresAt: z.string(),
  createdAt: z.string(),
  /** The one that asks: to end it is to sign out. */
  current: z.boolean(),
});

export const StaffMeSchema = z.object({
  id: Uuid,
  email: z.string(),
  name: z.string(),
  roleId: Uuid,
  roleName: z.string(),
  permissions: z.array(StaffPermissionSchema),
  sessionExpiresAt: z.string(),
});

/**
 * Feeds both the pattern and the message of StaffLoginVerifySchema, so the two change together.
 */
export const STAFF_LOGIN_CODE_LENGTH = 6;
export const StaffLoginCodeRequestSchema = z.object({ email: StaffEmail });
export const StaffLoginCodeSentSchema = z.object({
  sent: z.literal(true),
  expiresAt: z.string(),
  resendAfter: z.string(),
});
/**
 * The code stays a string, so the leading zero of "012345" survives. trim() runs before the
 * pattern, which is anchored at both ends: " 123456 " passes as "123456", while "12345a" is
 * refused.
 */
export const StaffLoginVerifySchema = z.object({
  email: StaffEmail,
  code: z
    .string()
    .trim()
    .regex(
      new RegExp(`^[0-9]{${STAFF_LOGIN_CODE_LENGTH}}$`),
      `Enter the ${STAFF_LOGIN_CODE_LENGTH}-digit code`,
    ),
});
export const StaffLoginResponseSchema = z.object({
  token: z.string(),
  expiresAt: z.string(),
  staff: StaffMeSchema,
});

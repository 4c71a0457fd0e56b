/*
 * Turns staff records into form values and form values into what is sent. For an invitation the
 * path runs from userFormFrom through validateInvite to invitationFrom; for an existing member
 * memberUpdateFrom picks out the changes. A local user goes through checkLocalStaff, which checks
 * and builds in one step. The functions keep no state and leave the sending to their callers.
 */
import type { Branch } from "#shared/commerce/branches.ts";
import {
  type CreateLocalMember,
  CreateLocalMemberSchema,
  DEFAULT_PLATFORM_ACCESS,
  type InviteMember,
  type PlatformAccess,
  type RoleResponse,
  type TeamMember,
  type UpdateMember,
} from "#shared/staff/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { lastTenDigits, PHONE_DIGITS, withCountryCode } from "#ui/kit/fields/phone.ts";
import { isEmailAddress } from "#ui/kit/fields/text-readers.ts";
import { type Changes, changedFields, turned } from "#ui/kit/record/changes.ts";

export interface StaffForm {
  name: string;
  /** Without the country code. */
  phone: string;
  email: string;
  roleId: string;
  /** Null for every branch; left out in a shop with one. */
  branchId?: string | null;
  status: "active" | "inactive";
  /** An invitation has none. */
  platformAccess?: Partial<PlatformAccess>;
}

/** Whoever joins a shop usually works at its counter. */
export const usualRoleId = (roles: readonly RoleResponse[]) =>
  (roles.find(({ name }) => name === "Cashier") ?? roles[0])?.id ?? "";

/**
 * A null member means a new person, who starts active with the usual role and, where there are
 * several branches, in the first one. For an existing member a null branchId is kept as it is,
 * since it stands for every branch.
 */
export function userFormFrom(
  member: TeamMember | null,
  roles: readonly RoleResponse[],
  branches: readonly Branch[],
): StaffForm {
  return {
    name: member?.name ?? "",
    phone: lastTenDigits(member?.phone),
    email: member?.email ?? "",
    roleId: member?.roleId ?? usualRoleId(roles),
    ...(branches.length > 1 && { branchId: member ? member.branchId : branches[0]?.id }),
    status: member?.status === "inactive" ? "inactive" : "active",
    ...(member?.platformAccess && { platformAccess: member.platformAccess }),
  };
}

export type InviteErrors = Partial<Record<"name" | "phone" | "email", string>>;

/**
 * An empty object means that the form is valid; a field has a key only when something is wrong
 * with it.
 */
export function validateInvite({ name, phone, email }: StaffForm): InviteErrors {
  // Spaces and dashes do not count. A text without any digit, such as "--", is therefore reported
  // as lacking and not as invalid.
  const digits = phone.replace(/\D/g, "");
  const typedEmail = email.trim();
  return {
    ...(name.trim() === "" && { name: translate("settings.users.drawer.nameRequired") }),
    ...(digits.length !== PHONE_DIGITS && {
      phone: translate(
        digits === "" ? "settings.users.drawer.phoneRequired" : "settings.users.drawer.phoneInvalid",
      ),
    }),
    ...(typedEmail !== "" &&
      !isEmailAddress(typedEmail) && { email: translate("settings.users.drawer.emailInvalid") }),
  };
}

/**
 * Tells undefined from null: null is passed on as every branch, while undefined leaves the key out
 * altogether.
 */
const branchOf = ({ branchId }: StaffForm) => (branchId === undefined ? {} : { branchId });

/**
 * Checks nothing itself, so validateInvite has to come first. A blank email is left out instead of
 * being sent as empty text.
 */
export function invitationFrom(form: StaffForm): InviteMember {
  const email = form.email.trim();
  return {
    name: form.name.trim(),
    phone: withCountryCode(form.phone),
    ...(email && { email }),
    roleId: form.roleId,
    ...branchOf(form),
  };
}

/** What was changed, and nothing that a colleague may have changed meanwhile. */
export const memberUpdateFrom = (
  { roleId, branchId, status, platformAccess }: Partial<StaffForm>,
  member: TeamMember,
): Changes<UpdateMember> =>
  turned(member, {
    ...(roleId !== undefined && { roleId }),
    ...(branchId !== undefined && { branchId }),
    ...(status !== undefined && { status }),
    ...(platformAccess && {
      platformAccess: changedFields({ ...DEFAULT_PLATFORM_ACCESS, ...member.platformAccess }, platformAccess),
    }),
  });

/** A new password and its repetition; the error says what is wrong with them. */
export function passwordProblem(password: string, repeated: string): string | null {
  // Has to come before the comparison, because two empty texts are equal and would pass.
  if (password === "") return translate("common.required");
  return password === repeated ? null : translate("settings.users.local.passwordsDiffer");
}

export interface LocalStaffForm {
  name: string;
  username: string;
  password: string;
  repeated: string;
  roleId: string;
}

/** What is sent, or what is wrong with it. */
export function checkLocalStaff(form: LocalStaffForm): { member: CreateLocalMember } | { problem: string } {
  const { password, roleId } = form;
  // Names of nothing but spaces count as empty. The password is not trimmed, since spaces can
  // belong to it.
  if (form.name.trim() === "" || password === "" || roleId === "") {
    return { problem: translate("common.required") };
  }
  const username = CreateLocalMemberSchema.shape.username.safeParse(form.username);
  if (!username.success) return { problem: translate("settings.users.local.usernameInvalid") };
  const problem = passwordProblem(password, form.repeated);
  if (problem) return { problem };
  // Sends the username as the schema returned it, not as it was typed. The repetition has done its
  // work and is dropped.
  return { member: { name: form.name.trim(), username: username.data, password, roleId } };
}

/*
 * Checks how staff requests are normalised, refused and given defaults: the user name of a local
 * member, the branch of an invitation and the permission keys of a role.
 */
import { expect, test } from "vitest";
import { ID, refusals } from "#shared/commerce/refusals.fixture.ts";
import { CreateLocalMemberSchema, CreateRoleSchema, InviteMemberSchema, UpdateRoleSchema } from "./team.ts";

const member = { name: "Ravi", password: "x", roleId: ID };
/**
 * Repeats the schema's own message after the field name, so a change of wording there has to be
 * made here too.
 */
const USERNAME = "username: Use 3–30 letters, numbers, dots or underscores";

test("a user name is kept in small letters", () => {
  expect(CreateLocalMemberSchema.parse({ ...member, username: " Ravi.K " }).username).toBe("ravi.k");
  expect(refusals(CreateLocalMemberSchema, { ...member, username: "rk" })).toEqual([USERNAME]);
  expect(refusals(CreateLocalMemberSchema, { ...member, username: "ravi-k" })).toEqual([USERNAME]);
});

test("every branch and the first branch are two different invitations", () => {
  const invitation = { name: "Ravi", phone: "+919876543210", roleId: ID };
  // Parsing adds no branch where none was given, which keeps that case apart from null.
  expect(InviteMemberSchema.parse(invitation)).toEqual(invitation);
  expect(InviteMemberSchema.parse({ ...invitation, branchId: null }).branchId).toBeNull();
});

test("a new role may do nothing; a renamed one keeps what it may do", () => {
  expect(CreateRoleSchema.parse({ name: "Helper" })).toEqual({ name: "Helper", permissionKeys: [] });
  // No permissionKeys appear, so an edit that leaves them out differs from one that empties them.
  expect(UpdateRoleSchema.parse({ name: "Helper" })).toEqual({ name: "Helper" });
});

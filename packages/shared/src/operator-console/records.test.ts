/*
 * Pins what the console's request schemas accept, fill in, trim and refuse, with one table of rows
 * for each area. A row holds a schema, an input and the expected outcome; outcome() returns either
 * the parsed data or the issue messages, so a single toEqual covers both cases. Fixtures are
 * spread into variants across rows, so changing one moves several expectations at once.
 */
import { expect, test } from "vitest";
import type { z } from "zod";
import {
  CreateOpsTagSchema,
  OpsAccountListQuerySchema,
  OpsTagAssignSchema,
  OpsUserListQuerySchema,
} from "./accounts.ts";
import {
  CreateOpsCommitmentSchema,
  CreateOpsExpenseSchema,
  OpsExpenseListQuerySchema,
  RecordOpsCommitmentPaymentSchema,
  UpdateOpsCommitmentSchema,
} from "./expense-register.ts";
import {
  OpsAttachmentConfirmSchema,
  OpsInfraQuerySchema,
  OpsInsightsQuerySchema,
} from "./expense-reports.ts";
import { OpsAuditQuerySchema, OpsDeviceListQuerySchema } from "./fleet.ts";
import {
  CreateStaffRoleSchema,
  STAFF_PERMISSIONS,
  StaffLoginVerifySchema,
  UpdateStaffRoleSchema,
} from "./staff.ts";
import {
  OpsTemplateListQuerySchema,
  OpsTemplatePushSchema,
  PushTargetSchema,
  UpdateOpsTemplateSchema,
} from "./templates.ts";

const id = "7d3f6c1e-0b52-4f6e-9a55-2f6d1f0a7c11";
/**
 * The list repeats one UUID, so the accepted row with 200 entries also shows that the list is
 * bounded by its length and not by distinct shops.
 */
const ids = (count: number) => Array(count).fill(id);

/** What becomes of a record, or the messages of its refusal. */
function outcome(schema: z.ZodType, input: object): unknown {
  const parsed = schema.safeParse(input);
  // A refusal keeps just the messages, without paths or codes, so a row that expects an exact list
  // fails as soon as a second issue appears.
  return parsed.success ? parsed.data : parsed.error.issues.map(({ message }) => message);
}
/**
 * Matches a list with at least one message, for rows that do not pin the wording. Parsed data is
 * an object here and not an array, so an input accepted by mistake fails the match.
 */
const refused = expect.arrayContaining([expect.any(String)]);

const email = "asha@example.com";
// %# puts the row's index, counted from 0, into the title. The row with the full catalogue plus a
// second "audit.view" holds valid keys only, so it is the length cap that refuses it. The update
// row expects no description: a default there would slip an empty one into a mere rename.
test.each<[z.ZodType, object, unknown]>([
  [StaffLoginVerifySchema, { email: ` ${email} `, code: " 123456 " }, { email, code: "123456" }],
  [StaffLoginVerifySchema, { email, code: "12345" }, ["Enter the 6-digit code"]],
  [StaffLoginVerifySchema, { email, code: "12345a" }, ["Enter the 6-digit code"]],
  [
    CreateStaffRoleSchema,
    { name: "Desk", permissions: [] },
    { name: "Desk", description: "", permissions: [] },
  ],
  [CreateStaffRoleSchema, { name: "  ", permissions: [] }, ["Give the role a name"]],
  [CreateStaffRoleSchema, { name: "Desk", permissions: ["shop.delete"] }, refused],
  [CreateStaffRoleSchema, { name: "Desk", permissions: [...STAFF_PERMISSIONS, "audit.view"] }, refused],
  [UpdateStaffRoleSchema, { name: "Desk" }, { name: "Desk" }],
])("staff: %#", (schema, input, expected) => expect(outcome(schema, input)).toEqual(expected));

/**
 * Defaults shared by the account, user and template lists; each row adds its own sort. The device,
 * audit and expense lists have other defaults.
 */
const page = { direction: "desc", limit: 25, withTotal: false };
// Query values can arrive as strings, so "50" must come out as 50 and "false" as false; plain
// truthiness would turn "false" into true.
test.each<[z.ZodType, object, unknown]>([
  [CreateOpsTagSchema, { name: " VIP " }, { name: "VIP" }],
  [CreateOpsTagSchema, { name: " " }, ["Enter a name"]],
  [CreateOpsTagSchema, { name: "x".repeat(41) }, refused],
  [OpsTagAssignSchema, { action: "add", tenantIds: ids(200) }, { action: "add", tenantIds: ids(200) }],
  [OpsTagAssignSchema, { action: "add", tenantIds: [] }, refused],
  [OpsTagAssignSchema, { action: "add", tenantIds: ids(201) }, refused],
  [OpsAccountListQuerySchema, {}, { ...page, sort: "created" }],
  [OpsAccountListQuerySchema, { limit: "50", withTotal: "false" }, { ...page, limit: 50, sort: "created" }],
  [OpsAccountListQuerySchema, { limit: "101" }, refused],
  [OpsUserListQuerySchema, {}, { ...page, sort: "joined" }],
])("accounts: %#", (schema, input, expected) => expect(outcome(schema, input)).toEqual(expected));

// The upper limit is met from both sides: "8760" passes and becomes a number, while 8761 is
// refused.
test.each<[z.ZodType, object, unknown]>([
  [OpsDeviceListQuerySchema, { staleHours: "8760" }, { staleHours: 8760, limit: 50 }],
  [OpsDeviceListQuerySchema, { staleHours: 8761 }, refused],
  [OpsDeviceListQuerySchema, { limit: 201 }, refused],
  [OpsAuditQuerySchema, {}, { limit: 100 }],
])("fleet: %#", (schema, input, expected) => expect(outcome(schema, input)).toEqual(expected));

/**
 * Amounts are strings and come back as typed: "1499" is neither padded to "1499.00" nor turned
 * into a number.
 */
const bill = { amount: "1499", amountInr: "1499.00", category: "hosting" };
const commitment = { ...bill, vendorId: id, label: "Servers", cycle: "monthly" };
const expense = { ...bill, description: "Servers", incurredOn: "2026-13-01" };
// Creating a commitment fills in currency, variable and active, while updating one returns just
// the field sent, so an edit cannot reset the others. The row with four bad fields needs all four
// messages, but arrayContaining ignores their order and tolerates more.
test.each<[z.ZodType, object, unknown]>([
  [CreateOpsCommitmentSchema, commitment, { ...commitment, currency: "INR", variable: false, active: true }],
  [UpdateOpsCommitmentSchema, { label: "Servers" }, { label: "Servers" }],
  [CreateOpsExpenseSchema, { ...expense, currency: " usd " }, { ...expense, currency: "usd" }],
  [
    CreateOpsExpenseSchema,
    { ...expense, amount: "1,499", amountInr: "-5", incurredOn: "2026/09/10", category: "-hosting" },
    expect.arrayContaining([
      "Enter the billed amount like 1499.00",
      "Enter the rupee amount like 1499.00",
      "Use a date like 2026-09-10",
      "Choose a category",
    ]),
  ],
  [RecordOpsCommitmentPaymentSchema, { ...expense, currency: undefined }, refused],
  [OpsExpenseListQuerySchema, {}, { sort: "date", order: "desc", limit: 50 }],
  [OpsExpenseListQuerySchema, { hasAttachment: "yes" }, refused],
])("expense register: %#", (schema, input, expected) => expect(outcome(schema, input)).toEqual(expected));

/**
 * The size is 15 × 1024 × 1024 bytes and is accepted; a later row adds one byte and is refused.
 */
const file = {
  objectKey: "a/b",
  fileName: "bill.pdf",
  contentType: "application/pdf",
  sizeBytes: 15_728_640,
};
/**
 * Expected as the sole message when from is after to. The same day twice passes, so a range of one
 * day is valid.
 */
const lateStart = "The start date must be on or before the end date";
test.each<[z.ZodType, object, unknown]>([
  [OpsAttachmentConfirmSchema, file, file],
  [OpsAttachmentConfirmSchema, { ...file, sizeBytes: 15_728_641 }, refused],
  [OpsAttachmentConfirmSchema, { ...file, contentType: "text/html" }, refused],
  [OpsInfraQuerySchema, {}, { months: 6 }],
  [OpsInfraQuerySchema, { months: "12" }, { months: 12 }],
  [OpsInfraQuerySchema, { months: 9 }, ["Use 6 or 12 months"]],
  [
    OpsInsightsQuerySchema,
    { from: "2026-06-12", to: "2026-06-12" },
    { from: "2026-06-12", to: "2026-06-12" },
  ],
  [OpsInsightsQuerySchema, { from: "2026-06-13", to: "2026-06-12" }, [lateStart]],
])("expense reports: %#", (schema, input, expected) => expect(outcome(schema, input)).toEqual(expected));

// For an update, null and absent differ: tenantId null is kept in the result, while {} stays
// empty. The tenant list is refused at 0 and at 2001 entries, just outside its range of 1 to 2000.
test.each<[z.ZodType, object, unknown]>([
  [
    OpsTemplatePushSchema,
    { target: { kind: "all" } },
    { target: { kind: "all" }, setDefault: true, force: false },
  ],
  // Without its plan, the segment would be every shop.
  [
    PushTargetSchema,
    { kind: "segment", businessType: " grocer " },
    { kind: "segment", businessType: "grocer" },
  ],
  [OpsTemplatePushSchema, { target: { kind: "tenants", tenantIds: [] } }, refused],
  [OpsTemplatePushSchema, { target: { kind: "tenants", tenantIds: ids(2001) } }, refused],
  [OpsTemplatePushSchema, { target: { kind: "city" } }, refused],
  [UpdateOpsTemplateSchema, { tenantId: null }, { tenantId: null }],
  [UpdateOpsTemplateSchema, {}, {}],
  [OpsTemplateListQuerySchema, {}, { ...page, sort: "updated" }],
])("templates: %#", (schema, input, expected) => expect(outcome(schema, input)).toEqual(expected));

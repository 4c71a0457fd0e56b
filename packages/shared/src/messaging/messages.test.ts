/*
 * Runs templates through the input schema and compares the path and message of each issue, so both
 * the wording and the field it is shown at are fixed.
 */
import { expect, test } from "vitest";
import { GSM7, MessageTemplateInputSchema } from "./messages.ts";

/**
 * "{{ link }}" with spaces is not read as a variable: it is not reported as unknown, yet the link
 * counts as missing.
 */
const notGsm = "An SMS body must be plain GSM-7 text - use Rs, not the rupee sign.";
test.each([
  ["sms", "Rs [10] €\n{{link}} {{shopName}}", undefined, []],
  ["sms", "₹10 {{link}}", undefined, [["body", notGsm]]],
  ["whatsapp", "₹10 {{link}}", undefined, []],
  ["whatsapp", "{{ link }}", undefined, [["body", "The body must carry {{link}}."]]],
  ["email", "{{link}} {{x}} {{x}}", "{{y}}", [["body", "Unknown variables: y, x, x"]]],
  ["email", "{{link}}", " ", [["subject", "An email needs a subject."]]],
])("a template for %s saying %j under %j", (channel, body, subject, problems) => {
  const issues = MessageTemplateInputSchema.safeParse({ channel, body, subject }).error?.issues ?? [];
  expect(issues.map((issue) => [issue.path.join("."), issue.message])).toEqual(problems);
});

test("the SMS alphabet is complete", () => {
  // A set drops duplicates, so a sign typed twice in place of another lowers this count.
  expect(GSM7.size).toBe(136);
});

/*
 * Defines what may be sent as a message, what the answer looks like, and which templates are
 * accepted. The constant lists feed the enums, and the types are inferred from the schemas, so a
 * new channel or failure code is added in its list. `MessageTemplateInputSchema` holds the rules
 * that span several fields; it leans on `MESSAGE_VARIABLES` for the names and on `GSM7` for the
 * letters of an SMS.
 */
import { z } from "zod";
import { SHARE_EXPIRY_OPTIONS } from "#shared/settings/share-expiry.ts";

export const MESSAGE_CHANNELS = ["whatsapp", "sms", "email"] as const;
export const MessageChannelSchema = z.enum(MESSAGE_CHANNELS);
export type MessageChannel = z.infer<typeof MessageChannelSchema>;

export const MESSAGE_DOC_KINDS = ["invoice", "estimate", "ledger"] as const;
export const MessageDocKindSchema = z.enum(MESSAGE_DOC_KINDS);
export type MessageDocKind = z.infer<typeof MessageDocKindSchema>;

export const MESSAGE_SEND_STATUSES = ["sent", "failed"] as const;
export const MessageSendStatusSchema = z.enum(MESSAGE_SEND_STATUSES);

export const MESSAGE_FAILURE_CODES = [
  "provider-error",
  "invalid-recipient",
  "no-recipient",
  "not-configured",
] as const;
export const MessageFailureCodeSchema = z.enum(MESSAGE_FAILURE_CODES);

/**
 * The recipient is trimmed before its length is checked, so a blank one is refused and does not
 * count as absent.
 */
export const MessageSendRequestSchema = z.object({
  channel: MessageChannelSchema,
  /** Absent for the phone or address of the document itself. */
  recipient: z.string().trim().min(1).max(120).optional(),
  /** What the share window chose: sending shares the document, and would put the link back to the default. */
  expiry: z.enum(SHARE_EXPIRY_OPTIONS).optional(),
  partyKind: z.enum(["customer", "supplier"]).optional(),
});
export type MessageSendRequest = z.infer<typeof MessageSendRequestSchema>;

/**
 * `failureCode` is nullable on its own; the schema does not tie it to `status`.
 */
export const MessageSendResponseSchema = z.object({
  id: z.string(),
  channel: MessageChannelSchema,
  docKind: MessageDocKindSchema,
  docNumber: z.string().nullable(),
  recipientMasked: z.string(),
  status: MessageSendStatusSchema,
  failureCode: MessageFailureCodeSchema.nullable(),
  createdAt: z.string(),
});
export type MessageSendResponse = z.infer<typeof MessageSendResponseSchema>;

/** The answer to a request to send: also a message that did not go out is one. */
export const MessageSendAnswerSchema = z.object({ send: MessageSendResponseSchema });
export type MessageSendAnswer = z.infer<typeof MessageSendAnswerSchema>;

/**
 * A channel may be missing, which is not the same as false: the reader has to decide what
 * undefined means.
 */
export const AutoSendChannelsSchema = z
  .object({ whatsapp: z.boolean(), sms: z.boolean(), email: z.boolean() })
  .partial();

export const AutoSendSettingsSchema = z
  .object({ invoice: AutoSendChannelsSchema, estimate: AutoSendChannelsSchema })
  .partial();

export const MESSAGE_VARIABLES = [
  "shopName",
  "customerName",
  "docType",
  "docNumber",
  "amount",
  "link",
] as const;

/**
 * Allows no spaces inside the braces. The expression is global and shared: `matchAll` and
 * `replace` leave no position behind in it, while `test` or `exec` would carry `lastIndex` over to
 * the next text.
 */
const TEMPLATE_VARIABLE = /\{\{(\w+)\}\}/g;

/**
 * Keeps order and repeats: "{{x}} {{x}}" gives x twice.
 */
export function unknownTemplateVariables(text: string): string[] {
  const known: readonly string[] = MESSAGE_VARIABLES;
  return [...text.matchAll(TEMPLATE_VARIABLE)]
    .map((match) => match[1] ?? "")
    .filter((name) => !known.includes(name));
}

/** The characters that an SMS may use: 3GPP TS 23.038, the basic table and its extension. */
export const GSM7: ReadonlySet<string> = new Set(
  "@£$¥èéùìòÇ\nØø\rÅåΔ_ΦΓΛΩΠΨΣΘΞÆæßÉ !\"#¤%&'()*+,-./0123456789:;<=>?" +
    "¡ABCDEFGHIJKLMNOPQRSTUVWXYZÄÖÑÜ§¿abcdefghijklmnopqrstuvwxyzäöñüà" +
    "^{}\\[~]|€",
);

/**
 * Lengths are measured after trimming. The checks across fields do not stop at the first problem,
 * so one template can collect several issues.
 */
export const MessageTemplateInputSchema = z
  .object({
    channel: MessageChannelSchema,
    subject: z.string().trim().max(200).nullish(),
    body: z.string().trim().min(1).max(1000),
  })
  .superRefine(({ channel, subject, body }, context) => {
    const refuse = (path: string, message: string) =>
      context.addIssue({ code: "custom", path: [path], message });
    // Subject and body are searched as one text, so an unknown name in the subject is reported at
    // "body" as well. The space between them keeps braces at the seam from forming a variable.
    const unknown = unknownTemplateVariables(`${subject ?? ""} ${body}`);
    if (unknown.length > 0) refuse("body", `Unknown variables: ${unknown.join(", ")}`);
    // Looks for the exact text, so the link must stand in the body; one in the subject does not
    // count.
    if (!body.includes("{{link}}")) refuse("body", "The body must carry {{link}}.");
    // Variables are taken out first: only the fixed text is checked here, not the values filled in
    // later. Spreading the text goes by code point, so an emoji is tested as one sign and not as
    // two halves.
    if (channel === "sms" && ![...body.replace(TEMPLATE_VARIABLE, "")].every((sign) => GSM7.has(sign))) {
      refuse("body", "An SMS body must be plain GSM-7 text - use Rs, not the rupee sign.");
    }
    // Covers null, undefined and a subject of blanks, which trimming has made empty.
    if (channel === "email" && !subject) refuse("subject", "An email needs a subject.");
  });

/**
 * A template as it is read back. It has plain strings only, so the rules for input are not applied
 * again.
 */
export const MessageTemplateSchema = z.object({
  channel: MessageChannelSchema,
  key: z.string(),
  version: z.int(),
  subject: z.string().nullable(),
  body: z.string(),
  updatedAt: z.string().nullable(),
  updatedByName: z.string().nullable(),
});

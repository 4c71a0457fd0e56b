/*
 * Holds the shop's sharing settings and the shapes of the requests and links that share bills,
 * estimates and ledgers. shareWindowFor reads the settings for one kind of document and fills the
 * gaps with fixed answers, and fillShareMessage puts real values into a message template.
 */
import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";
import { AutoSendSettingsSchema } from "#shared/messaging/messages.ts";
import type { WithDefaults } from "./defaults.ts";
import { SHARE_EXPIRY_OPTIONS } from "./share-expiry.ts";

export const INVOICE_EXPIRY_OPTIONS = SHARE_EXPIRY_OPTIONS;
/**
 * Estimates stop at three months, so "6m" passes for an invoice and is refused here. The list is
 * written out, so a choice added to SHARE_EXPIRY_OPTIONS does not reach it.
 */
export const ESTIMATE_EXPIRY_OPTIONS = ["1w", "1m", "3m"] as const;
export const LEDGER_EXPIRY_OPTIONS = SHARE_EXPIRY_OPTIONS;

export const ShareDocConfigSchema = z
  .object({ showExpiry: z.boolean(), showMessage: z.boolean(), message: z.string().max(1000) })
  .partial();
export type ShareDocConfig = z.infer<typeof ShareDocConfigSchema>;

export const ShareWindowSettingsSchema = z
  .object({
    invoice: ShareDocConfigSchema,
    estimate: ShareDocConfigSchema,
    customerLedger: ShareDocConfigSchema,
    supplierLedger: ShareDocConfigSchema,
  })
  .partial();
export type ShareWindowSettings = z.infer<typeof ShareWindowSettingsSchema>;
export type ShareDocKind = keyof ShareWindowSettings;

export const SharingSettingsSchema = z
  .object({
    invoiceExpiry: z.enum(INVOICE_EXPIRY_OPTIONS),
    estimateExpiry: z.enum(ESTIMATE_EXPIRY_OPTIONS),
    ledgerExpiry: z.enum(LEDGER_EXPIRY_OPTIONS),
    supplierLedgerExpiry: z.enum(LEDGER_EXPIRY_OPTIONS),
    window: ShareWindowSettingsSchema,
    autoSend: AutoSendSettingsSchema,
  })
  .partial();
export type SharingSettings = z.infer<typeof SharingSettingsSchema>;

/**
 * There is no entry for window or autoSend, so both can still be missing after the overlay;
 * shareWindowFor allows for that.
 */
export const SHARING_SETTINGS_DEFAULTS: WithDefaults<
  SharingSettings,
  "invoiceExpiry" | "estimateExpiry" | "ledgerExpiry" | "supplierLedgerExpiry"
> = {
  invoiceExpiry: "1m",
  estimateExpiry: "1m",
  ledgerExpiry: "3m",
  supplierLedgerExpiry: "3m",
};

/** The setting that holds the default expiry of each kind of document. */
export const SHARE_EXPIRY_FIELDS = {
  invoice: "invoiceExpiry",
  estimate: "estimateExpiry",
  customerLedger: "ledgerExpiry",
  supplierLedger: "supplierLedgerExpiry",
} as const satisfies Record<ShareDocKind, keyof SharingSettings>;

export interface ShareWindow {
  showExpiry: boolean;
  showMessage: boolean;
  /** Null when the shop has no message of its own for the kind. */
  message: string | null;
}

export function shareWindowFor(sharing: SharingSettings | null | undefined, kind: ShareDocKind): ShareWindow {
  const config = sharing?.window?.[kind];
  // A stored false is kept, since ?? gives way only to null and undefined. A missing showExpiry
  // reads true for the two ledgers and false for the other kinds. A message of blanks becomes
  // null, but one with text is returned untrimmed: " Hi " stays " Hi ".
  return {
    showExpiry: config?.showExpiry ?? (kind === "customerLedger" || kind === "supplierLedger"),
    showMessage: config?.showMessage ?? true,
    message: config?.message?.trim() ? config.message : null,
  };
}

export const SHARE_MESSAGE_VARIABLES = ["customer", "shop", "number", "amount", "link"] as const;
export type ShareMessageVariable = (typeof SHARE_MESSAGE_VARIABLES)[number];

export function fillShareMessage(
  template: string,
  values: Readonly<Record<ShareMessageVariable, string>>,
): string {
  // A blank customer takes the spaces or tabs before its placeholder along, so "Hello {customer},
  // {link}" becomes "Hello, {link}" and not "Hello , {link}".
  const greeting = values.customer.trim() ? template : template.replace(/[ \t]*\{customer\}/g, "");
  // Filled by a function: a plain replacement would read "$&" in a name as an instruction.
  const filled = greeting.replace(/\{(\w+)\}/g, (group, word) => {
    // Looked up in the list and not straight in values, where a word like "constructor" would find
    // an inherited member. Case counts: {Link} and {other} stay as typed.
    const variable = SHARE_MESSAGE_VARIABLES.find((known) => known === word);
    return variable ? values[variable] : group;
  });
  // The template is asked, not the filled text, so a link it already places is not added twice. An
  // empty link adds nothing, and then the trailing blanks stay too.
  return values.link && !template.includes("{link}") ? `${filled.trimEnd()}\n${values.link}` : filled;
}

export const SHARE_PARTY_KINDS = ["customer", "supplier"] as const;
export type SharePartyKind = (typeof SHARE_PARTY_KINDS)[number];

export const LedgerShareRequestSchema = z.object({
  partyKind: z.enum(SHARE_PARTY_KINDS),
  partyId: Uuid,
  fromDate: z.iso.date(),
  toDate: z.iso.date(),
  expiry: z.enum(LEDGER_EXPIRY_OPTIONS).optional(),
});

export const LedgerShareSchema = z.object({
  id: Uuid,
  partyKind: z.enum(SHARE_PARTY_KINDS),
  partyId: Uuid,
  partyName: z.string(),
  fromDate: z.iso.date(),
  toDate: z.iso.date(),
  expiresAt: z.iso.datetime(),
  createdAt: z.iso.datetime(),
  shareUrl: z.url(),
});
export type LedgerShare = z.infer<typeof LedgerShareSchema>;

/**
 * Picked from the request, so both keep the same rules for naming a party; the dates and expiry
 * are not part of it.
 */
export const LedgerShareQuerySchema = LedgerShareRequestSchema.pick({ partyKind: true, partyId: true });
export type LedgerShareQuery = z.infer<typeof LedgerShareQuerySchema>;

export const DocumentShareRequestSchema = z.object({ expiry: z.enum(SHARE_EXPIRY_OPTIONS).optional() });

/**
 * The number may be null for a bill, whereas an estimate's link must carry one.
 */
export const BillShareLinkSchema = z.object({
  billId: Uuid,
  billNumber: z.string().nullable(),
  shareUrl: z.url(),
  expiresAt: z.iso.datetime(),
});
export type BillShareLink = z.infer<typeof BillShareLinkSchema>;

export const EstimateShareLinkSchema = z.object({
  estimateId: Uuid,
  estimateNumber: z.string(),
  shareUrl: z.url(),
  expiresAt: z.iso.datetime(),
  revisedAt: z.iso.datetime(),
});
export type EstimateShareLink = z.infer<typeof EstimateShareLinkSchema>;

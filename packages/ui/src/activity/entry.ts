/*
 * Turns the entries of an audit trail into TimelineEntry values, ready to be drawn without further
 * lookups. activityEntryView is the way in: it hands recorded money events to moneyActivityEntry,
 * which adds a link from activityEventLink, and describes other entries by their changed fields
 * through activityChangeLine. Labels come from the translations, with the raw field name as the
 * last resort.
 */
import type {
  ActivityChange,
  ActivityEntry,
  ActivityEvent,
  ActivityEventKind,
} from "#shared/accounting/activity-log.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { findText, translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { paymentMethodName } from "#ui/lib/payment-method-name.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { RETURN_ROUTES } from "#ui/paths/sales.ts";

/** One point of a timeline. */
export interface TimelineEntry {
  tone: "green" | "blue" | "gray" | "red" | "amber";
  title: string;
  /** Who did it; null is the system itself, and without it nobody is named. */
  actor?: string | null;
  details?: readonly string[];
  link?: { to: string; label: string; guide?: string };
  at: string;
}

/**
 * Returns a new array. Moments are compared as strings, which follows time as long as they are ISO
 * stamps of one format and zone; equal moments give 0 and keep their given order.
 */
export const oldestFirst = (entries: readonly TimelineEntry[]) =>
  entries.toSorted((a, b) => (a.at < b.at ? -1 : Number(a.at > b.at)));

/**
 * The type asks for each event kind, so a new kind does not compile until it has a tone.
 */
export const ACTIVITY_EVENT_TONES: Record<ActivityEventKind, TimelineEntry["tone"]> = {
  payment: "green",
  receipt: "green",
  supplier_payment: "green",
  return: "blue",
  purchase_return: "blue",
  receipt_void: "red",
  return_void: "red",
  invoice_void: "red",
  supplier_payment_void: "red",
  purchase_return_void: "red",
};

/** An entry of a record's trail as it is shown. `customerId` is that of the customer whose trail it is. */
export function activityEntryView(entry: ActivityEntry, customerId: string | null): TimelineEntry {
  // Both conditions are needed: a "recorded" entry without an event goes on below and reads as an
  // update.
  if (entry.action === "recorded" && entry.event) return moneyActivityEntry(entry, entry.event, customerId);
  const created = entry.action === "created";
  return {
    tone: created ? "green" : "amber",
    title: translate(created ? "common.activity.created" : "common.activity.updated"),
    details: entry.changes.map(activityChangeLine),
    actor: entry.actorName,
    at: entry.createdAt,
  };
}

export function moneyActivityEntry(
  entry: ActivityEntry,
  event: ActivityEvent,
  customerId: string | null,
): TimelineEntry {
  const { kind, reference, amount, method, detail } = event;
  // Missing parts stay in the list as empty values and are filtered out before joining, so no
  // stray " · " is left. A receipt with all three reads "REC-902 · ₹1,24,500.00 · UPI".
  const summary = [reference, amount && formatRupees(amount), method && paymentMethodName(method)];
  const to = activityEventLink(event, customerId);
  return {
    tone: ACTIVITY_EVENT_TONES[kind],
    title: translate(`common.activity.money.${kind}`),
    details: [summary.filter(Boolean).join(" · "), detail ?? ""].filter(Boolean),
    link: to ? { to, label: translate("common.activity.open") } : undefined,
    actor: entry.actorName,
    at: entry.createdAt,
  };
}

/** The document of a money event, where the application can open it. */
export function activityEventLink(event: ActivityEvent, customerId: string | null): string | null {
  switch (event.kind) {
    case "payment":
    case "invoice_void":
      // A payment that belongs to no bill gives null here, and so no link.
      return event.billId && BILLING_ROUTES.bill(event.billId);
    case "return":
    case "return_void":
      return RETURN_ROUTES.detailFor(event.sourceId);
    // The link leads to the ledger of the customer whose trail is shown, not to the receipt
    // itself.
    case "receipt":
    case "receipt_void":
      return customerId && CUSTOMER_PATHS.ledgerOf(customerId);
    // Supplier payments and purchase returns, voided or not, end here and are shown without a
    // link.
    default:
      return null;
  }
}

/** "Selling price: not set → 120" */
export function activityChangeLine({ field, from, to }: ActivityChange): string {
  const label = activityFieldLabel(field);
  // A note shows its new text alone; `from` is ignored.
  if (field === "stockNote") return fill("common.activity.noteLine", { label, to: to ?? "" });
  const notSet = translate("common.activity.notSet");
  return fill("common.activity.change", { label, from: from ?? notSet, to: to ?? notSet });
}

const fill = (key: TextKey, values: Record<string, string>) => translate(key, values);

/** An audited field by the name that people know. */
export function activityFieldLabel(field: string): string {
  // Two families of fields carry a name of their own: "tierPrice:Wholesale", "payment:2".
  const [, family, name = ""] = /^(tierPrice|payment):(.*)$/s.exec(field) ?? [];
  // "tierPrice:Wholesale" splits into the family "tierPrice" and the name "Wholesale". A field
  // outside both families leaves `family` undefined and goes to the lookup below.
  if (family === "tierPrice") return fill("common.activity.field.tierPrice", { tier: name });
  if (family === "payment") return fill("common.activity.field.payment", { number: name });
  // A text made for audited fields wins over the general word, and a field with neither shows its
  // raw name.
  return findText(`common.activity.field.${field}`) ?? findText(`words.${field}`) ?? field;
}

/*
 * Hands out expiring links to bills, estimates and party ledgers, and records messages about them.
 * A document's link is kept in documentLinks under the document's id and reused, whereas a ledger
 * share is a record of its own that a new share replaces. Messages are not delivered: send masks
 * the recipient, stores the outcome and announces it through call.frame, and the two listing
 * routes read those rows back.
 */
import { randomUUID } from "node:crypto";
import {
  type MessageDocKind,
  type MessageSendAnswer,
  MessageSendRequestSchema,
  type MessageSendResponse,
  MessageSendResponseSchema,
} from "#shared/messaging/messages.ts";
import {
  DocumentShareRequestSchema,
  LedgerShareQuerySchema,
  LedgerShareRequestSchema,
} from "#shared/settings/sharing.ts";
import type { Call } from "../call.ts";
import { newRecord } from "../engine.ts";
import { route } from "../router.ts";

const SITE = "https://practice-shop.example";
const DAYS: Record<string, number> = { "1w": 7, "1m": 30, "3m": 90, "6m": 180, "1y": 365 };

/**
 * Counts from the time of the call. "1w" adds 7 × 86,400,000 = 604,800,000 milliseconds, and a
 * choice missing from DAYS counts as 30 days.
 */
const expiry = (call: Call, choice: string) =>
  new Date(call.now.getTime() + (DAYS[choice] ?? 30) * 86_400_000).toISOString();

/**
 * The random part makes each call yield a different address, so callers that want a stable link
 * must keep the first one.
 */
const linkTo = (call: Call, kind: string) => `${SITE}/${call.shop.slug}/${kind}/${randomUUID()}`;

/** A document keeps its one link, for as long as was last chosen; shared again after that, it opens anew. */
function documentLink(call: Call, kind: "invoice" | "estimate", id: string, usual: string) {
  const { expiry: chosen } = call.read(DocumentShareRequestSchema);
  const { documentLinks } = call.shop;
  const known = documentLinks.get(id);
  // Without a new choice, a link that is still open is returned as it is, with its end date
  // unmoved. Both times are compared as text, which works because ISO strings in UTC sort in time
  // order.
  if (known && !chosen && known.expiresAt > call.time) return known;
  // The address survives even when the time is renewed. A link with two days left that is shared
  // again with "1m" keeps its URL and ends 30 days from now, not 32.
  const link = { shareUrl: known?.shareUrl ?? linkTo(call, kind), expiresAt: expiry(call, chosen ?? usual) };
  documentLinks.set(id, link);
  return link;
}

function partyName(call: Call, id: string): string {
  // The id alone doesn't say which kind of party it is, so customers are tried first and suppliers
  // second.
  return call.shop.customers.get(id)?.name ?? call.shop.suppliers.find(id).name;
}

function send(
  call: Call,
  docKind: MessageDocKind,
  documentId: string,
  docNumber: string | null,
  party: { phone: string | null; email: string | null },
): MessageSendAnswer {
  const { channel, recipient } = call.read(MessageSendRequestSchema);
  // A recipient in the request takes precedence over the contact details on the document or party.
  const to = recipient ?? (channel === "email" ? party.email : party.phone);
  // Having nobody to send to is recorded as a failed message instead of refusing the request. The
  // mask keeps the last four characters: a ten-character number becomes six dots and four digits.
  const known = {
    channel,
    docKind,
    docNumber,
    recipientMasked: to ? `${"•".repeat(Math.max(0, to.length - 4))}${to.slice(-4)}` : "",
    status: to ? "sent" : "failed",
    failureCode: to ? null : "no-recipient",
  };
  const made = newRecord(MessageSendResponseSchema, known, call.time);
  // The stored row carries documentId on top of the answer's fields, because the listing by
  // document filters on it.
  call.shop.messages.put({ ...made, documentId });
  call.frame.say(`Would send ${docKind} ${docNumber ?? ""} by ${channel} to ${to ?? "nobody"}`);
  return { send: made };
}

const sharesOf = ({ shop }: Call, partyId: string) =>
  shop.ledgerShares.all().filter((share) => share.partyId === partyId);

/**
 * Filters the stored rows, passes each through the response schema and returns the last stored
 * first. Reversing works on the new array, so the table keeps its order.
 */
const sent = ({ shop }: Call, test: (message: { documentId: string } & MessageSendResponse) => boolean) =>
  shop.messages
    .all()
    .filter(test)
    .map((message) => MessageSendResponseSchema.parse(message))
    .reverse();

export const sharingRoutes = [
  route("POST /sharing/bill/{id}", "billing.view", (call) => {
    const { id, billNumber } = call.shop.bills.find(call.param("id"));
    return {
      billId: id,
      billNumber,
      ...documentLink(call, "invoice", id, call.settings.sharing.invoiceExpiry),
    };
  }),
  route("POST /sharing/estimate/{id}", "estimates.view", (call) => {
    const { id, estimateNumber, updatedAt } = call.shop.estimates.find(call.param("id"));
    const link = documentLink(call, "estimate", id, call.settings.sharing.estimateExpiry);
    return { estimateId: id, estimateNumber, ...link, revisedAt: updatedAt };
  }),
  route("GET /sharing/ledger", "sharing.ledger.manage", (call) => {
    const { partyId } = call.filters(LedgerShareQuerySchema);
    // Expired shares stay in the table until replaced or removed; they are only left out of this
    // list.
    return sharesOf(call, partyId).filter((share) => share.expiresAt > call.time);
  }),
  route("POST /sharing/ledger", "sharing.ledger.manage", (call) => {
    const { expiry: chosen, ...request } = call.read(LedgerShareRequestSchema);
    const { sharing } = call.settings;
    // Suppliers have their own usual duration, which applies only if the request names none.
    const usual = request.partyKind === "supplier" ? sharing.supplierLedgerExpiry : sharing.ledgerExpiry;
    const expiresAt = expiry(call, chosen ?? usual);
    // A party has one link: with a new one, the old one stops working.
    for (const share of sharesOf(call, request.partyId)) call.shop.ledgerShares.remove(share.id);
    return call.shop.ledgerShares.put({
      id: randomUUID(),
      ...request,
      partyName: partyName(call, request.partyId),
      expiresAt,
      createdAt: call.time,
      shareUrl: linkTo(call, "statement"),
    });
  }),
  route("DELETE /sharing/ledger/{id}", "sharing.ledger.manage", (call) => {
    call.shop.ledgerShares.remove(call.param("id"));
    return { ok: true };
  }),

  route("POST /messages/invoice/{id}", "billing.view", (call) => {
    const {
      id,
      billNumber,
      customerPhone: phone,
      customerEmail: email,
    } = call.shop.bills.find(call.param("id"));
    return send(call, "invoice", id, billNumber, { phone, email });
  }),
  route("POST /messages/estimate/{id}", "estimates.view", (call) => {
    const estimate = call.shop.estimates.find(call.param("id"));
    const { id, estimateNumber, customerPhone: phone, customerEmail: email } = estimate;
    return send(call, "estimate", id, estimateNumber, { phone, email });
  }),
  route("POST /messages/ledger/{id}", "sharing.ledger.manage", (call) => {
    const id = call.param("id");
    const party = call.shop.customers.get(id) ?? call.shop.suppliers.find(id);
    // A ledger has no document number, and the party's id takes the place of the document id.
    return send(call, "ledger", id, null, party);
  }),
  route("GET /messages", "shop", (call) => sent(call, () => true)),
  route("GET /messages/{kind}/{id}", "shop", (call) =>
    sent(call, (message) => message.documentId === call.param("id")),
  ),
];

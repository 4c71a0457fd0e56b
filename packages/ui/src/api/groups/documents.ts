/*
 * Requests that render documents by template, make share links for them, and send them as
 * messages. The three groups do not call one another; a caller passes the id of the bill, estimate
 * or party to whichever it needs. Rendering goes by `get`, while making a link or sending a
 * message goes by `post`.
 */
import type {
  MessageDocKind,
  MessageSendAnswer,
  MessageSendRequestSchema,
  MessageSendResponse,
} from "#shared/messaging/messages.ts";
import type { RenderOptions, RenderResult, TemplatePreviewOptions } from "#shared/printing/payloads.ts";
import type {
  BillShareLink,
  DocumentShareRequestSchema,
  EstimateShareLink,
  LedgerShare,
  LedgerShareQuery,
  LedgerShareRequestSchema,
} from "#shared/settings/sharing.ts";
import type {
  SetDefaultTemplateSchema,
  ShopTemplate,
  TemplateListFilter,
  TemplateManifest,
} from "#shared/templates/definition.ts";
import { type Filters, get, path, post, put, remove, type Sent } from "../calls.ts";

export const templates = {
  list: (filters?: Filters<TemplateListFilter>) => get<ShopTemplate[]>(path`/templates`, filters),
  manifest: () => get<TemplateManifest>(path`/templates/manifest`),
  preview: (templateId: string, options: TemplatePreviewOptions) =>
    get<RenderResult>(path`/templates/${templateId}/preview`, options),
  // No reply type is named, so a screen that shows which template is the default has to read the
  // list again.
  setDefault: (choice: Sent<typeof SetDefaultTemplateSchema>) => put(path`/templates/default`, choice),
  renderInvoice: (billId: string, options?: RenderOptions) =>
    get<RenderResult>(path`/templates/render/invoice/${billId}`, options),
  renderEstimate: (estimateId: string, options?: RenderOptions) =>
    get<RenderResult>(path`/templates/render/estimate/${estimateId}`, options),
  renderPurchaseOrder: (orderId: string, options?: RenderOptions) =>
    get<RenderResult>(path`/templates/render/purchase-order/${orderId}`, options),
};

export const sharing = {
  // The default makes the body an empty object, not undefined, when the caller has no options.
  bill: (billId: string, options: Sent<typeof DocumentShareRequestSchema> = {}) =>
    post<BillShareLink>(path`/sharing/bill/${billId}`, options),
  estimate: (estimateId: string, options: Sent<typeof DocumentShareRequestSchema> = {}) =>
    post<EstimateShareLink>(path`/sharing/estimate/${estimateId}`, options),
  ledgerShares: (filters: Filters<LedgerShareQuery>) => get<LedgerShare[]>(path`/sharing/ledger`, filters),
  // Unlike bills and estimates, whose id is in the path, the ledger to share has to be told in the
  // request, which therefore has no default.
  createLedgerShare: (request: Sent<typeof LedgerShareRequestSchema>) =>
    post<LedgerShare>(path`/sharing/ledger`, request),
  revokeLedgerShare: (id: string) => remove(path`/sharing/ledger/${id}`),
};

/**
 * The three sends take the same request; the path says what is sent.
 */
type MessageRequest = Sent<typeof MessageSendRequestSchema>;

export const messages = {
  sendInvoice: (billId: string, request: MessageRequest) =>
    post<MessageSendAnswer>(path`/messages/invoice/${billId}`, request),
  sendEstimate: (estimateId: string, request: MessageRequest) =>
    post<MessageSendAnswer>(path`/messages/estimate/${estimateId}`, request),
  sendLedger: (partyId: string, request: MessageRequest) =>
    post<MessageSendAnswer>(path`/messages/ledger/${partyId}`, request),
  list: () => get<MessageSendResponse[]>(path`/messages`),
  // Has the same form of path as the sends above; the HTTP method, not the path, tells reading
  // from sending.
  forDocument: (documentType: MessageDocKind, documentId: string) =>
    get<MessageSendResponse[]>(path`/messages/${documentType}/${documentId}`),
};

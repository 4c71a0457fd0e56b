/*
 * Serves the shop's print layouts: lists them, sets a default, previews one with sample data, and
 * renders invoices, estimates and purchase orders. A real document is turned into `DocumentData`
 * by the paper helpers and goes through `render`, which looks for a usable layout and falls back
 * to another. A preview goes through `renderWith`, which shows exactly the layout named. Both hand
 * over to `renderTemplate` with the options from the query.
 */
import type { DocumentData } from "#shared/documents/data.ts";
import { RenderOptionsSchema, type RenderResult } from "#shared/printing/payloads.ts";
import { BINDING_CATALOG } from "#shared/templates/catalog.ts";
import {
  SetDefaultTemplateSchema,
  ShopTemplateSchema,
  TemplateDefinitionSchema,
  type TemplateDocType,
  TemplateListFilterSchema,
} from "#shared/templates/definition.ts";
import type { RenderContext } from "#ui/documents/context.ts";
import { invoiceToDocument } from "#ui/documents/invoice.ts";
import { layoutOrStandard, renderTemplate } from "#ui/documents/render.ts";
import { sampleBill } from "#ui/documents/sample-bill.ts";
import type { Call } from "../call.ts";
import { notFound } from "../refusal.ts";
import { route } from "../router.ts";
import { assignLayout } from "../seed/layouts.ts";
import type { Layout } from "../store.ts";
import { contextAt, estimatePaper, invoicePaper, orderPaper } from "../trade/paper.ts";

/**
 * A filter that is left out matches everything. The route that sets a default answers with this
 * list too, so it reads the same filters from its own query.
 */
function list(call: Call) {
  const { docType, medium } = call.filters(TemplateListFilterSchema);
  return call.shop.layouts
    .all()
    .filter((layout) => (!docType || layout.docType === docType) && (!medium || layout.medium === medium))
    .map((layout) => ShopTemplateSchema.parse(layout));
}

/**
 * Has no fallback: a definition that can't be parsed throws here, because a preview in another
 * layout would mislead.
 */
function renderWith(call: Call, { id, name, definition }: Layout, data: DocumentData): RenderResult {
  const layout = { id, name, definition: TemplateDefinitionSchema.parse(definition) };
  return renderTemplate(layout, data, call.filters(RenderOptionsSchema));
}

/** In the layout asked for or the shop's own; in the standard one where that can't be read, or lacks what the document must carry. */
function render(call: Call, data: DocumentData): RenderResult {
  const options = call.filters(RenderOptionsSchema);
  // HTML is the one format for a page; any other format is looked up among the thermal layouts.
  const medium = options.format === "html" ? "page" : "thermal";
  const ofPaper = call.shop.layouts
    .all()
    .filter((layout) => layout.docType === data.docType && layout.medium === medium);
  // First choice, then reserve. An id that finds nothing gives way to the default of this kind and
  // medium, and the reserve is the first layout of that kind and medium. A layout found by id is
  // not filtered by `ofPaper`.
  const wanted = [
    call.shop.layouts.get(options.templateId) ?? ofPaper.find(({ isDefault }) => isDefault),
    ofPaper[0],
  ];
  // Unreadable candidates drop out and the rest move up. If the first can't be parsed, the reserve
  // becomes `layout` and `standard` is null; if neither can, `layout` is undefined and the answer
  // is not found.
  const [layout, standard = null] = wanted.flatMap((known) => {
    const { data: definition } = TemplateDefinitionSchema.safeParse(known?.definition);
    return known && definition ? [{ ...known, definition }] : [];
  });
  const fitting = layout && layoutOrStandard(layout, standard, data.docType, data.capabilities);
  if (!fitting) throw notFound("A layout for this document");
  return renderTemplate(fitting, data, options);
}

const TITLES: Partial<Record<TemplateDocType, string>> = {
  estimate: "Estimate",
  purchase_order: "Purchase Order",
  delivery_note: "Delivery Note",
  payment_receipt: "Payment Receipt",
};

/** The sample invoice as a document of that kind. */
function samplePaper(context: RenderContext, docType: TemplateDocType): DocumentData {
  const { doc, ...sample } = invoiceToDocument(sampleBill(), context);
  // The sample invoice has no supplier of its own, so the catalog's sample texts fill one in, with
  // the `supplier.` prefix cut from their keys.
  const supplier = BINDING_CATALOG.filter(({ group }) => group === "supplier").map(
    ({ key, sample: text }) => [key.replace("supplier.", ""), text] as const,
  );
  // Kinds without an entry in `TITLES` keep the title of the sample invoice.
  const title = TITLES[docType] ?? doc.title ?? null;
  return { ...sample, docType, doc: { ...doc, title }, supplier: Object.fromEntries(supplier) };
}

export const templateRoutes = [
  route("GET /templates", "settings.view", list),
  route("GET /templates/manifest", "settings.view", (call) => ({
    entries: call.shop.layouts.all().map(({ id: templateId, docType, medium, revision, isDefault }) => {
      // Definitions are left out. `revision` belongs to one layout, while `version` below is that
      // of the whole collection.
      return { templateId, docType, medium, revision, isDefault };
    }),
    version: call.shop.layouts.revision,
  })),
  route("PUT /templates/default", "settings.global", (call) => {
    const { templateId } = call.read(SetDefaultTemplateSchema);
    // A copy is passed on with `pinned` set, so this line does not alter the stored layout itself.
    assignLayout(call.shop, { ...call.shop.layouts.find(templateId), pinned: true });
    return list(call);
  }),
  route("GET /templates/{id}/preview", "settings.view", (call) => {
    const layout = call.shop.layouts.find(call.param("id"));
    return renderWith(call, layout, samplePaper(contextAt(call.shop, call.branchId), layout.docType));
  }),
  route("GET /templates/render/invoice/{id}", "shop", (call) => {
    // The bill is fetched before the permission is checked, since the answer depends on who made
    // it: its maker needs no `billing.view`, anybody else does.
    const bill = call.shop.bills.find(call.param("id"));
    // Whoever has made an invoice hands it over.
    if (bill.createdById !== call.person.id) call.refuseWithout("billing.view");
    return render(call, invoicePaper(call.shop, bill));
  }),
  route("GET /templates/render/estimate/{id}", "estimates.view", (call) =>
    render(call, estimatePaper(call.shop, call.shop.estimates.find(call.param("id")))),
  ),
  route("GET /templates/render/purchase-order/{id}", "purchasing.view", (call) =>
    render(call, orderPaper(call.shop, call.shop.purchaseOrders.find(call.param("id")))),
  ),
];

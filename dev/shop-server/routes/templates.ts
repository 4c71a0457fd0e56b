import { RenderOptionsSchema, type RenderResult } from "#shared/printing/payloads.ts";
import {
  SetDefaultTemplateSchema,
  ShopTemplateSchema,
  type TemplateDocType,
  TemplateListFilterSchema,
} from "#shared/templates/definition.ts";
import type { Call } from "../call.ts";
import { notFound } from "../refusal.ts";
import { route } from "../router.ts";
import { assignLayout } from "../seed/layouts.ts";
import type { Layout } from "../store.ts";
import { companyAt } from "../trade/document.ts";
import { type PlainDocument, plainPaper } from "../trade/paper.ts";

const SAMPLE: PlainDocument = {
  title: "Tax Invoice",
  number: "I-26-000042",
  date: "2026-09-10",
  party: "Kavisha Nerurkar",
  lines: [{ name: "Sona rice 5 kg", quantity: "2", amount: "640.00" }],
  total: "640.00",
};

function list(call: Call) {
  const { docType, medium } = call.filters(TemplateListFilterSchema);
  return call.shop.layouts
    .all()
    .filter((layout) => (!docType || layout.docType === docType) && (!medium || layout.medium === medium))
    .map((layout) => ShopTemplateSchema.parse(layout));
}

function render(call: Call, docType: TemplateDocType, document: PlainDocument): RenderResult {
  const { templateId, format } = call.filters(RenderOptionsSchema);
  const medium = format === "html" ? "page" : "thermal";
  const fits = (layout: Layout) => layout.docType === docType && layout.medium === medium && layout.isDefault;
  const layout = call.shop.layouts.get(templateId) ?? call.shop.layouts.all().find(fits);
  if (!layout) throw notFound("A layout for this document");
  return plainPaper(layout, format, companyAt(call.shop, call.branchId), document);
}

export const templateRoutes = [
  route("GET /templates", "settings.view", list),
  route("GET /templates/manifest", "settings.view", (call) => ({
    entries: call.shop.layouts.all().map(({ id: templateId, docType, medium, revision, isDefault }) => {
      return { templateId, docType, medium, revision, isDefault };
    }),
    version: call.shop.layouts.revision,
  })),
  route("PUT /templates/default", "settings.global", (call) => {
    const { templateId } = call.read(SetDefaultTemplateSchema);
    assignLayout(call.shop, { ...call.shop.layouts.find(templateId), pinned: true });
    return list(call);
  }),
  route("GET /templates/{id}/preview", "settings.view", (call) => {
    const layout = call.shop.layouts.find(call.param("id"));
    return plainPaper(layout, "html", companyAt(call.shop, call.branchId), SAMPLE);
  }),
  route("GET /templates/render/invoice/{id}", "billing.view", (call) => {
    const bill = call.shop.bills.find(call.param("id"));
    const lines = bill.items.map(({ itemName: name, quantity, lineTotal: amount }) => ({
      name,
      quantity,
      amount,
    }));
    const number = bill.billNumber ?? bill.draftNumber ?? "";
    const { customerName: party, invoiceDate, total } = bill;
    return render(call, "invoice", {
      title: "Tax Invoice",
      number,
      date: invoiceDate ?? "",
      party,
      lines,
      total,
    });
  }),
  route("GET /templates/render/estimate/{id}", "estimates.view", (call) => {
    const estimate = call.shop.estimates.find(call.param("id"));
    const lines = estimate.items.map(({ itemName: name, quantity, lineTotal: amount }) => ({
      name,
      quantity,
      amount,
    }));
    const { estimateNumber: number, estimateDate: date, customerName: party, total } = estimate;
    return render(call, "estimate", { title: "Estimate", number, date, party, lines, total });
  }),
  route("GET /templates/render/purchase-order/{id}", "purchasing.view", (call) => {
    const order = call.shop.purchaseOrders.find(call.param("id"));
    const lines = order.lines.map(({ name, quantity, estimatedUnitCost }) => ({
      name,
      quantity,
      amount: estimatedUnitCost ?? "",
    }));
    const { poNumber: number, poDate: date, supplierName: party, total } = order;
    return render(call, "purchase_order", { title: "Purchase Order", number, date, party, lines, total });
  }),
];

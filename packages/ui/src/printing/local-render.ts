import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { DocumentData } from "#shared/documents/data.ts";
import { placeOfBuyer } from "#shared/documents/gst-states.ts";
import type { RenderOptions, RenderResult } from "#shared/printing/payloads.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import type { OfflineBill } from "#shared/sync/offline-documents.ts";
import { templateSlotId } from "#shared/sync/tables.ts";
import { billFromMirror } from "#ui/data/bills-from-mirror.ts";
import { branchViewStore } from "#ui/data/branch-view.ts";
import { findCounterEstimate } from "#ui/data/estimates-from-mirror.ts";
import { type RenderContext, renderContextFromSettings } from "#ui/documents/context.ts";
import { estimateToDocument, invoiceToDocument, type PrintableBill } from "#ui/documents/invoice.ts";
import { renderTemplate } from "#ui/documents/render.ts";
import type { Platform } from "#ui/platform/platform.ts";
import { NotOnDeviceError } from "./errors.ts";
import { pickLocalPrintLayout } from "./local-layout.ts";
import { billFromOfflineBill } from "./offline-bill.ts";

type Mirror = Platform["db"];

/** The buyer's state decides between CGST with SGST and IGST, and a walk-in bill may not say it. */
export async function fillCustomerTaxDetails<
  Bill extends Pick<PrintableBill, "customerId" | "customerGstin" | "billingAddressLine1" | "billingState">,
>(db: Pick<Mirror, "customer">, bill: Bill): Promise<Bill> {
  if (!bill.customerId || bill.billingState || bill.customerGstin) return bill;
  // The bill prints without them as well.
  const customer = await db.customer(bill.customerId).catch(() => null);
  if (!customer) return bill;
  const { gstin, billingAddress, state } = customer;
  return { ...bill, customerGstin: gstin, billingAddressLine1: billingAddress, billingState: state };
}

/** A tax invoice must print them; the counter's copy of a bill has none, but its items do. */
async function fillHsnCodes(
  db: Pick<Mirror, "itemsByIds">,
  lines: PrintableBill["items"],
): Promise<PrintableBill["items"]> {
  const ids = new Set(lines.flatMap(({ itemId }) => itemId ?? []));
  // The bill prints without them as well.
  const items = await db.itemsByIds([...ids]).catch(() => []);
  const codes = new Map(items.map(({ id, hsnCode }) => [id, hsnCode]));
  return lines.map((line) => ({ ...line, hsnCode: line.hsnCode ?? codes.get(line.itemId ?? "") ?? null }));
}

/** Made without the server, a document has no field for terms: it bears those that the shop adds to each. */
async function billMadeHere(db: Pick<Mirror, "settings">, made: OfflineBill): Promise<BillDetailResponse> {
  const { billing } = settingsBundleFrom(await db.settings(), "");
  return { ...billFromOfflineBill(made), terms: billing.defaultTerms || null };
}

const OTHER_GSTIN =
  "This invoice may be of another branch, under another GSTIN than this counter's. Print it once you are back online.";
const DETAILS_MISSING =
  "This counter does not have the buyer's details as they stand on this invoice. Print it once you are back online.";

async function readMirrorBill(db: Mirror, id: string) {
  const row = await db.bill({ id });
  if (!row) throw new NotOnDeviceError();
  // The same paper once more, and no poorer one under its number.
  if (row.issued) return { bill: await billMadeHere(db, row.issued), hasSupplyKind: true };
  if (row.isOfOtherGstin) throw new NotOnDeviceError(OTHER_GSTIN);
  const copy = billFromMirror(row);
  // Whoever has a name may have a GSTIN, too, which his invoice must not lose.
  const isKnown = row.kept || !copy.customerName || (copy.customerId && (await db.customer(copy.customerId)));
  if (!isKnown) throw new NotOnDeviceError(DETAILS_MISSING);
  const isCounterCopy = row.kept?.amountPaid !== row.amountPaid;
  const bill: PrintableBill = { ...copy, isCounterCopy, items: await fillHsnCodes(db, copy.items) };
  return { bill, hasSupplyKind: Boolean(row.supplyKind) };
}

/** An invoice printed by the counter itself: a bill just issued here, or the counter's copy of one. */
export async function renderLocalInvoice(
  db: Mirror,
  id: string,
  options?: RenderOptions,
  issued?: BillDetailResponse,
): Promise<RenderResult> {
  const source = issued ? { bill: issued, hasSupplyKind: true } : await readMirrorBill(db, id);
  return renderLocally(db, source, invoiceToDocument, options);
}

export const renderIssuedBill = async (db: Mirror, bill: OfflineBill, options?: RenderOptions) =>
  renderLocalInvoice(db, bill.id, options, await billMadeHere(db, bill));

/** An estimate that was made on this counter. */
export async function renderLocalEstimate(
  db: Mirror,
  id: string,
  options?: RenderOptions,
): Promise<RenderResult> {
  const made = await findCounterEstimate(db, id);
  if (!made) throw new NotOnDeviceError();
  const { estimateDate, validTill = null, createdAtClient } = made;
  const bill = await billMadeHere(db, {
    ...made,
    invoiceDate: estimateDate,
    finalizedAtClient: createdAtClient,
    payments: [],
  });
  const toDocument = (estimate: PrintableBill, context: RenderContext) =>
    estimateToDocument(estimate, context, validTill);
  return renderLocally(db, { bill, hasSupplyKind: true }, toDocument, options);
}

async function renderLocally(
  db: Mirror,
  source: { bill: PrintableBill; hasSupplyKind: boolean },
  toDocument: (bill: PrintableBill, context: RenderContext) => DocumentData,
  { format = "html", templateId, thermalWidth }: RenderOptions = {},
): Promise<RenderResult> {
  const [bill, settings, templates, moneyAccounts] = await Promise.all([
    fillCustomerTaxDetails<PrintableBill>(db, source.bill),
    db.settings(),
    db.templates(),
    db.moneyAccounts(),
  ]);
  const context = renderContextFromSettings(settingsBundleFrom(settings, "", undefined, moneyAccounts), {
    buyer: placeOfBuyer(bill),
    branchId: branchViewStore.getState().deviceBranchId,
  });
  const supplyKind = source.hasSupplyKind ? bill.supplyKind : context.supplyKind;
  const data = toDocument({ ...bill, supplyKind }, context);

  const docType = data.docType === "estimate" ? "estimate" : "invoice";
  const slot = templateSlotId(docType, format === "html" ? "page" : "thermal");
  const record = templates.find((template) => template.id === slot);
  const layout = pickLocalPrintLayout(record, data.capabilities, templateId);
  return renderTemplate(layout, data, { format, thermalWidth });
}

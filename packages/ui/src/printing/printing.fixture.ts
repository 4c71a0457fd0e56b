/*
 * Builds the data for testing how the counter prints: a paid bill as its copy holds it, a partly
 * paid bill issued offline, and makers for layouts and for a database that answers from given
 * parts. A layout from `printLayout` goes into `layoutRecord`, and the records go into `mirrorOf`,
 * whose result the renderer reads. Both bills come to the same money, 100.00 plus 18.00 tax, so
 * their printed lines can be compared.
 */
import type { MirrorBill } from "#bridge/types.ts";
import { type OfflineBill, OfflineBillSchema } from "#shared/sync/offline-documents.ts";
import { pulledBill, pulledBillLine } from "#shared/sync/pulled-rows.fixture.ts";
import type { SyncTemplate, SyncTemplateMedium } from "#shared/sync/tables.ts";
import { requiredBindingsFor } from "#shared/templates/catalog.ts";
import type { Platform } from "#ui/platform/platform.ts";

/**
 * Takes a single digit: it completes the last group to twelve characters, so `id(10)` would no
 * longer be a well-formed UUID.
 */
const id = (last: number) => `018f3b6e-0000-7000-8000-00000000000${last}`;
const at = "2026-09-10T05:12:00.000Z";

/**
 * Tax is exclusive: 18% of 100.00 adds 18.00, and 118.00 paid against a total of 118.00 leaves
 * nothing due. Tests spread their changes over this bill, so a change to one amount here has to be
 * carried into the others and into the expected lines.
 */
export const paidMirrorBill: MirrorBill = {
  ...pulledBill({
    id: id(1),
    number: "INV-42",
    customerId: id(2),
    customerName: "Kavisha Nerurkar",
    taxAmount: "18.00",
    total: "118.00",
    amountPaid: "118.00",
    items: [
      {
        ...pulledBillLine(id(3)),
        itemId: id(4),
        name: "Rice",
        unitPrice: "100.00",
        gstRate: "18",
        gstType: "exclusive",
        taxAmount: "18.00",
        lineTotal: "118.00",
      },
    ],
  }),
  pendingSync: false,
};

/** Part of it was paid when it was issued on this counter. */
export const offlineBill: OfflineBill = OfflineBillSchema.parse({
  id: id(5),
  idempotencyKey: id(6),
  deviceId: id(7),
  number: { number: "C1-7", seriesCode: "C1", financialYear: "2627", seq: 7 },
  lines: [
    {
      id: id(8),
      itemId: id(4),
      itemName: "Rice",
      uom: "kg",
      unitFactor: "1",
      quantity: "1",
      baseQuantity: "1",
      unitPrice: "100.00",
      discountAmount: "0.00",
      gstRate: "18",
      gstType: "exclusive",
      taxableValue: "100.00",
      taxAmount: "18.00",
      lineTotal: "118.00",
      position: 1,
    },
  ],
  totals: {
    subtotal: "100.00",
    discountAmount: "0.00",
    taxAmount: "18.00",
    roundOff: "0.00",
    total: "118.00",
  },
  payments: [{ id: id(9), idempotencyKey: id(9), method: "cash", amount: "50.10", createdAtClient: at }],
  invoiceDate: "2026-09-10",
  createdAtClient: at,
  finalizedAtClient: at,
});

/** A layout that prints one line of the given fields, and all that an invoice must carry below it. */
export function printLayout(templateId: string, fields: readonly string[], leftOut: readonly string[] = []) {
  const required = requiredBindingsFor("invoice").map(({ key }) => key);
  // Two keys a and b give "{{a}}|{{b}}". The bars keep an empty value visible in the printed line.
  const tokens = (keys: readonly string[]) => keys.map((key) => `{{${key}}}`).join("|");
  // The asked fields stand alone on the first line, which is the one the tests read. Naming a
  // required key in `leftOut` makes a layout that is incomplete on purpose.
  const content = `${tokens(fields)}\n${tokens(required.filter((key) => !leftOut.includes(key)))}`;
  const block = { id: "a", type: "text", geometry: { x: 0, y: 0, w: 12 }, content };
  const definition = {
    schemaVersion: 2,
    name: templateId,
    medium: "page",
    docTypes: ["invoice"],
    blocks: [block],
  };
  // The id is also the name, so a test can tell from the rendered `templateId` which layout was
  // used.
  return { templateId, name: templateId, definition };
}

/**
 * `layout` is the shop's own and `preset` the standard one to fall back on; without the third
 * argument there is no fallback.
 */
export function layoutRecord(
  medium: SyncTemplateMedium,
  layout: SyncTemplate["layout"],
  preset: SyncTemplate["preset"] = null,
): SyncTemplate {
  return {
    id: `invoice:${medium}`,
    updatedAt: at,
    docType: "invoice",
    medium,
    layout,
    preset,
    fallbackReason: null,
  };
}

/** The counter's own copy of a shop in Karnataka. */
export function mirrorOf(parts: { bill?: MirrorBill; state?: string | null; templates?: SyncTemplate[] }) {
  const company = { businessName: "Suvidha Kirana", gstin: "29AAAAA0000A1Z5", state: "Karnataka" };
  // The address names Kerala whatever `state` is. With a null state the tests still expect the tax
  // split of a sale within the state, so the address text must not decide it.
  const customer = {
    gstin: null,
    billingAddress: "4, Temple Street, Kerala, 682001",
    state: parts.state ?? null,
  };
  const db = {
    supported: true,
    // Answers the same bill for whatever id is asked, and null where the test gave none, as for a
    // bill the counter does not hold.
    bill: async () => parts.bill ?? null,
    // Whatever the item, the code is 1006, and the order of the ids is kept.
    itemsByIds: async (ids: string[]) => ids.map((item) => ({ id: item, hsnCode: "1006" })),
    customer: async () => customer,
    settings: async () => ({ company }),
    // No templates means an empty list, the state of a counter before its first sync.
    templates: async () => parts.templates ?? [],
    moneyAccounts: async () => [],
  };
  // The parts that printing reads; a call of any other fails by itself.
  return db as unknown as Platform["db"];
}

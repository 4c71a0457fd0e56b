/*
 * Lists the fields that a layout may print and answers questions about them by key and by document
 * type. One helper turns compact tuples into full records, which are collected in an array and
 * indexed by key in a map when the module loads. The array serves where order matters, the map for
 * lookups and for checking keys. A shop's own fields are not listed and are known by their prefix
 * alone. Document types are imported as types only, so this module does not load definition.ts at
 * run time, which itself loads this one through the blocks.
 */
import { z } from "zod";
import type { TemplateDocType } from "./definition.ts";

/**
 * Matches the first part of the key, except that keys beginning with doc belong to the group
 * document.
 */
export type BindingGroup =
  "shop" | "document" | "customer" | "shipping" | "supplier" | "line" | "totals" | "payment" | "bank";
export type BindingKind = "text" | "multiline" | "date" | "money" | "qty" | "number" | "image";
/**
 * unavailableBindings looks these names up in the capabilities. A field waits on one at most, so
 * shipping.gstin hangs on gst and not on shipping.
 */
export type BindingModule = "gst" | "salespersons" | "loyalty" | "bank" | "upi" | "shipping" | "einvoice";

/** One field that a layout may print. */
export interface Binding {
  /** The section of the document's data, a dot and the field in it. */
  key: string;
  /**
   * Need not be unique: shop and customer both have "Phone". droppedFieldsSummary tells them apart
   * as "Your Phone" and "Customer Phone".
   */
  label: string;
  group: BindingGroup;
  kind: BindingKind;
  /** The documents that can fill it. */
  docTypes: readonly TemplateDocType[];
  /** Printed only while the document has this to offer. */
  module?: BindingModule;
  /** The documents that must print it. */
  requiredFor?: readonly TemplateDocType[];
  /** For the field palette of a layout editor. */
  sample: string;
}

/**
 * Leaves out barcode_label despite the name, so a field marked with it counts as unavailable on a
 * label.
 */
const ALL: readonly TemplateDocType[] = [
  "invoice",
  "estimate",
  "purchase_order",
  "delivery_note",
  "payment_receipt",
];
/**
 * For what a label can show as well, such as the item name, batch and MRP, but not the rate.
 */
const ANY: readonly TemplateDocType[] = [...ALL, "barcode_label"];
/**
 * Customer and shipping fields go to these types at most; a purchase order has the supplier group
 * instead.
 */
const SALES: readonly TemplateDocType[] = ["invoice", "estimate", "delivery_note", "payment_receipt"];
/**
 * Tax per line and in the totals is offered to these two, but what is required of it is required
 * on the invoice only.
 */
const BILLS: readonly TemplateDocType[] = ["invoice", "estimate"];
const INVOICE: readonly TemplateDocType[] = ["invoice"];
const ORDER: readonly TemplateDocType[] = ["purchase_order"];
const PAID: readonly TemplateDocType[] = ["invoice", "payment_receipt"];
const CREDIT: readonly TemplateDocType[] = ["invoice", "purchase_order"];

/**
 * What a field may add to the plain case; without it a field is text, waits on no module and is
 * required nowhere.
 */
type Particulars = Partial<Pick<Binding, "kind" | "module" | "requiredFor">>;
/**
 * Position gives the meaning. Name and label are both strings, so the compiler does not notice
 * when the two are swapped.
 */
type Field = [name: string, label: string, Binding["docTypes"], sample: string, Particulars?];

/**
 * The particulars are spread after kind, so they override "text"; when there are none, nothing is
 * spread. With the word doc and the name document, the row for date becomes key doc.date, group
 * document, kind date. The cast on the default name goes unchecked by the compiler, so a word that
 * is no group, as doc is, needs the third argument.
 */
const group = (word: string, fields: readonly Field[], name = word as BindingGroup): Binding[] =>
  fields.map(([field, label, docTypes, sample, particulars]) => ({
    key: `${word}.${field}`,
    label,
    group: name,
    kind: "text",
    docTypes,
    ...particulars,
    sample,
  }));

/**
 * The const assertion keeps "gst" a literal; widened to string it would not fit the type of
 * module. The same holds for the kinds below.
 */
const gst = { module: "gst" } as const;
const money = { kind: "money" } as const;
/**
 * For tax amounts. totals.cgst and totals.sgst add requiredFor to it, while totals.igst does not
 * and may be left out of a layout.
 */
const gstMoney = { ...gst, ...money } as const;
const date = { kind: "date" } as const;
const multiline = { kind: "multiline" } as const;
const image = { kind: "image" } as const;

/** Every field of the shop's documents. Its order is the order in which missing fields are named. */
export const BINDING_CATALOG: readonly Binding[] = [
  ...group("shop", [
    ["name", "Shop name", ANY, "Suvidha Kirana Corner", { requiredFor: ALL }],
    ["logo", "Logo", ANY, "", image],
    ["address", "Address", ALL, "12, Market Road\nChandpur, Karnataka", multiline],
    ["city", "City", ALL, "Chandpur"],
    ["state", "State", ALL, "Karnataka"],
    ["pincode", "PIN code", ALL, "560010"],
    ["phone", "Phone", ALL, "+91 60000 00000"],
    ["email", "Email", ALL, "counter@shop.example"],
    ["gstin", "GSTIN", ALL, "29AAAAA0000A1Z5", { ...gst, requiredFor: INVOICE }],
    ["pan", "PAN", ALL, "AAAAA0000A"],
    ["stateCode", "State code", ALL, "29", gst],
    ["branchName", "Branch", ALL, "Market Road"],
    ["website", "Website", ALL, "www.shop.example"],
  ]),
  ...group(
    "doc",
    [
      ["title", "Document title", ALL, "Tax Invoice"],
      ["number", "Number", ALL, "INV/2627/0042", { requiredFor: ALL }],
      ["date", "Date", ALL, "10 Sep 2026", { ...date, requiredFor: ALL }],
      ["dueDate", "Due date", CREDIT, "25 Sep 2026", date],
      ["validUntil", "Valid until", ["estimate"], "25 Sep 2026", date],
      ["poNumber", "PO / Reference no.", SALES, "PO-118"],
      ["placeOfSupply", "Place of supply", BILLS, "Karnataka", gst],
      ["declaration", "Tax declaration", INVOICE, ""],
      ["reverseCharge", "Reverse charge", INVOICE, "No", gst],
      ["salesperson", "Salesman", SALES, "Omkari Vaidyan", { module: "salespersons" }],
      ["branch", "Issuing branch", ALL, "Market Road"],
      ["createdBy", "Billed by", ALL, "Rishabh Tolani"],
      ["qr", "Document QR", ALL, "", image],
      ["irn", "IRN (e-invoice)", INVOICE, "", { module: "einvoice" }],
      ["notes", "Notes", ALL, "Deliver before noon", multiline],
      [
        "terms",
        "Terms & conditions",
        ALL,
        "1. Goods once sold are exchanged within 7 days.\n2. Keep this bill.",
        multiline,
      ],
    ],
    "document",
  ),
  ...group("customer", [
    ["name", "Customer name", SALES, "Kavisha Nerurkar"],
    ["address", "Billing address", SALES, "4, Temple Street\nChandpur, Karnataka", multiline],
    ["phone", "Phone", SALES, "+91 60002 00001"],
    ["email", "Email", SALES, "customer@mail.example"],
    ["gstin", "Customer GSTIN", SALES, "29BBBBB0000B1Z3", gst],
    ["state", "State", SALES, "Karnataka"],
    ["code", "Customer code", SALES, "C-0118"],
    ["openingBalance", "Previous balance", INVOICE, "1,250.00", money],
    ["loyaltyPoints", "Loyalty points", INVOICE, "320", { kind: "number", module: "loyalty" }],
  ]),
  ...group("shipping", [
    ["name", "Ship to name", SALES, "Kavisha Nerurkar", { module: "shipping" }],
    [
      "address",
      "Ship to address",
      SALES,
      "Godown 4, Station Yard\nRampeth, Karnataka",
      { ...multiline, module: "shipping" },
    ],
    ["phone", "Ship to phone", SALES, "+91 60002 00002", { module: "shipping" }],
    ["gstin", "Ship to GSTIN", SALES, "29BBBBB0000B1Z3", gst],
    ["transport", "Transporter", SALES, "Rampeth Carriers", { module: "shipping" }],
    ["vehicleNo", "Vehicle no.", SALES, "KA01AB1234", { module: "shipping" }],
    ["ewayBill", "E-way bill no.", ["invoice", "delivery_note"], "", gst],
    ["lrNumber", "LR no.", SALES, "LR-5521", { module: "shipping" }],
  ]),
  ...group("supplier", [
    ["name", "Supplier name", ORDER, "Rampeth Wholesale", { requiredFor: ORDER }],
    ["address", "Supplier address", ORDER, "88, Mill Road\nRampeth, Karnataka", multiline],
    ["phone", "Supplier phone", ORDER, "+91 60003 00001"],
    ["gstin", "Supplier GSTIN", ORDER, "29CCCCC0000C1Z1", gst],
  ]),
  ...group("line", [
    ["serial", "S.No.", ALL, "1", { kind: "number" }],
    ["name", "Item", ANY, "Basmati rice 5 kg", { requiredFor: ALL }],
    ["code", "Item code", ANY, "RICE-5"],
    ["description", "Description", ANY, "Aged one year", multiline],
    ["hsn", "HSN/SAC", BILLS, "1006", { ...gst, requiredFor: INVOICE }],
    ["batch", "Batch", ANY, "B-204"],
    ["expiry", "Expiry", ANY, "Mar 2027", date],
    ["qty", "Qty", ALL, "2", { kind: "qty", requiredFor: ALL }],
    ["uom", "Unit", ANY, "bag"],
    ["rate", "Rate", ALL, "640.00", { ...money, requiredFor: ALL }],
    ["askPrice", "Ask price", ORDER, "580.00", money],
    ["mrp", "MRP", ANY, "699.00", money],
    ["discount", "Discount", ALL, "20.00", money],
    ["taxableValue", "Taxable value", BILLS, "1,200.00", gstMoney],
    ["gstRate", "GST %", BILLS, "5%", { ...gst, requiredFor: INVOICE }],
    ["cgst", "CGST", BILLS, "30.00", gstMoney],
    ["sgst", "SGST", BILLS, "30.00", gstMoney],
    ["igst", "IGST", BILLS, "60.00", gstMoney],
    ["cess", "Cess", BILLS, "0.00", gstMoney],
    ["amount", "Amount", ALL, "1,260.00", { ...money, requiredFor: ALL }],
    ["salesperson", "Salesman", SALES, "Omkari Vaidyan", { module: "salespersons" }],
  ]),
  ...group("totals", [
    ["subtotal", "Subtotal", ALL, "4,720.00", money],
    ["discount", "Discount", ALL, "20.00", money],
    ["taxableValue", "Taxable value", BILLS, "4,700.00", gstMoney],
    ["cgst", "CGST", BILLS, "117.50", { ...gstMoney, requiredFor: INVOICE }],
    ["sgst", "SGST", BILLS, "117.50", { ...gstMoney, requiredFor: INVOICE }],
    ["igst", "IGST", BILLS, "235.00", gstMoney],
    ["cess", "Cess", BILLS, "0.00", gstMoney],
    ["roundOff", "Round off", ALL, "-0.50", money],
    ["grandTotal", "Grand total", ALL, "4,934.50", { ...money, requiredFor: ALL }],
    ["paid", "Paid", PAID, "4,000.00", money],
    ["balanceDue", "Balance due", INVOICE, "934.50", money],
    [
      "amountInWords",
      "Amount in words",
      ALL,
      "Rupees Four Thousand Nine Hundred Thirty Four and Fifty Paise only",
      multiline,
    ],
    ["savings", "You saved", INVOICE, "20.00", money],
    ["itemCount", "Item count", ALL, "6", { kind: "number" }],
    ["qtyTotal", "Total quantity", ALL, "14", { kind: "qty" }],
  ]),
  ...group("payment", [
    ["method", "Payment mode", PAID, "upi"],
    ["reference", "Payment reference", PAID, "624011873302"],
    ["status", "Payment status", INVOICE, "Partially paid"],
    ["terms", "Payment terms", CREDIT, "15 days"],
  ]),
  ...group("bank", [
    ["name", "Bank name", ALL, "Practice Bank", { module: "bank" }],
    ["accountName", "Account name", ALL, "Suvidha Kirana Corner", { module: "bank" }],
    ["accountNumber", "Account number", ALL, "000012345678", { module: "bank" }],
    ["ifsc", "IFSC", ALL, "PRAC0000001", { module: "bank" }],
    ["branch", "Bank branch", ALL, "Market Road", { module: "bank" }],
    ["upiId", "UPI ID", ALL, "suvidha@practicebank", { module: "upi" }],
    ["upiQr", "UPI QR", ALL, "", { ...image, module: "upi" }],
  ]),
];

/**
 * Keys must stay unique: of two entries with one key a Map keeps the later, while filters over the
 * array would still see both.
 */
export const BY_KEY: ReadonlyMap<string, Binding> = new Map(
  BINDING_CATALOG.map((binding) => [binding.key, binding]),
);

/** Begins the key of a field that the shop made itself. */
export const CUSTOM_BINDING_PREFIX = "custom.";
/** All of the document's own fields at once, with their labels. */
export const CUSTOM_ROWS_BINDING = "custom.*";

/**
 * Undefined for a shop's own fields, although their keys are valid; fieldName in bindings.ts then
 * shows the key itself.
 */
export function bindingByKey(key: string): Binding | undefined {
  return BY_KEY.get(key);
}

/**
 * True for custom.* as well, which begins with the same prefix. Whether the shop has such a field
 * is not looked up.
 */
export function isCustomBinding(key: string): boolean {
  return key.startsWith(CUSTOM_BINDING_PREFIX);
}

/**
 * Keeps the catalogue's order. An invoice has 13 such fields, five of which wait on gst:
 * shop.gstin, line.hsn, line.gstRate, totals.cgst and totals.sgst. Without that capability
 * missingRequiredBindings asks for the other eight. For barcode_label the result is empty.
 */
export function requiredBindingsFor(docType: TemplateDocType): Binding[] {
  return BINDING_CATALOG.filter((binding) => binding.requiredFor?.includes(docType));
}

/**
 * Trims first, so a key with spaces around it is kept without them. It checks that the key is
 * known, not that the document can fill it: supplier.name passes in a layout for invoices, and
 * unavailableBindings is what reports it there.
 */
export const BindingKeySchema = z
  .string()
  .trim()
  .min(1)
  .max(80)
  .refine(
    (key) => BY_KEY.has(key) || isCustomBinding(key),
    "Unknown field. Pick one from the field palette, or use custom.<key>.",
  );

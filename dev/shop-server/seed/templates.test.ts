/*
 * Renders the standard layouts with sample documents and checks the result as a reader gets it:
 * receipt text, HTML laid out in Chromium, printed PDF pages and codes read back from a
 * screenshot. All browser checks share one page, and each of them replaces its content before
 * looking. Snapshots under golden/ hold the expected wording, while the geometry checks look for
 * overlapping and cut text. The tests that read codes are skipped where zbarimg is not installed.
 */
import { spawnSync } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { PDFiumLibrary } from "@hyzyla/pdfium";
import { type Browser, chromium, type Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import { missingRequiredBindings } from "#shared/templates/bindings.ts";
import { type TemplateDefinition, TemplateDefinitionSchema } from "#shared/templates/definition.ts";
import { findBrowser } from "#shell/system/find-browser.ts";
import { barcodeSvg } from "#ui/documents/codes/barcode.ts";
import { invoiceToDocument } from "#ui/documents/invoice.ts";
import { renderTemplate } from "#ui/documents/render.ts";
import { type Sample, type SampleLine, sampleBill, sampleContext } from "#ui/documents/sample-bill.ts";
import { rollLayout, sheetLayout } from "./templates.ts";

let browser: Browser;
let page: Page;
const folder = mkdtempSync(join(tmpdir(), "paper-"));

beforeAll(async () => {
  // Chromium refuses to start its sandbox for root, so root runs without it. Windows has no
  // getuid: the call then gives undefined, which is not 0, and the sandbox stays on.
  browser = await chromium.launch({
    executablePath: findBrowser() ?? undefined,
    chromiumSandbox: process.getuid?.() !== 0,
  });
  // Three device pixels for each CSS pixel give the code reader a sharper picture. Widths measured
  // in the page stay in CSS pixels.
  page = await browser.newPage({ deviceScaleFactor: 3 });
});
afterAll(async () => {
  await browser.close();
  rmSync(folder, { recursive: true, maxRetries: 10 });
});

const layout = (definition: TemplateDefinition) => ({ id: "standard", name: "Standard", definition });
/**
 * The layout functions return the schema's input form. Parsing checks it, so an invalid standard
 * layout fails while this module loads, before any test runs.
 */
const receipt = layout(TemplateDefinitionSchema.parse(rollLayout("invoice")));
const sheets = {
  A4: layout(TemplateDefinitionSchema.parse(sheetLayout("invoice", "A4"))),
  A5: layout(TemplateDefinitionSchema.parse(sheetLayout("invoice", "A5"))),
};

const TRADER = {
  customerName: "Rampeth Traders",
  customerGstin: "29BBBBB0000B1Z3",
  billingAddressLine1: "4, Temple Street",
  billingArea: "Old Bazaar",
  billingCity: "Rampeth",
  billingState: "Karnataka",
  billingPincode: "560021",
  terms: "Goods once sold are exchanged within 7 days.",
};

/**
 * What a case changes in the sample: bill and company replace single fields, and everything
 * inherited from Sample, such as lines or paid, goes to sampleBill as it is.
 */
interface Golden extends Sample {
  bill: Partial<BillDetailResponse>;
  company?: Partial<SettingsBundle["company"]>;
}

const LARGE: SampleLine[] = [
  { name: "Copper wire, insulated, 90 m coil", quantity: "12000", price: "4850.75", hsn: "85441190" },
  { name: "Sona masoori rice 25 kg", quantity: "1", price: "2100", gstRate: "5", hsn: "1006", uom: "bag" },
];

/** Names and addresses as shops have them. */
const LONG_BILL = {
  ...TRADER,
  customerName: "Thiruvananthapuram Cooperative Wholesale Consumer Stores Limited",
  billingAddressLine1: "Door No. 4/118-B, Temple Street, near the old clock tower",
  billingAddressLine2: "Second Cross, Fourth Main",
  dueDate: "2026-10-10",
  poReference: "PO/2026/118",
  ewayBillNumber: "181234567890",
  transporterName: "Rampeth Carriers and Movers",
  vehicleNumber: "KA01AB1234",
  lrNumber: "LR-5521",
};
const LONG_COMPANY = {
  businessName: "Sri Venkateswara Provision Stores and General Merchants",
  businessEmail: "venkateswara-stores@mail.example",
  addressLine1: "Shop No. 14-2-118/A, Lakshmi Complex",
  addressLine2: "Opposite Old Bus Stand, Gandhi Road",
  area: "Rajarajeshwari Nagar",
};
const MANY_RATES = ["0", "3", "5", "12", "18", "28", "40"].map((gstRate) => ({
  name: `Goods at ${gstRate} %`,
  quantity: "2",
  price: "298",
  gstRate,
  hsn: "10063020",
}));

/**
 * Each key is also part of a snapshot's name, golden/invoice-<key>.txt, so a renamed case needs
 * its snapshot renamed too.
 */
const GOLDEN: Record<string, Golden> = {
  regular: { bill: TRADER },
  composition: { bill: { taxPolicy: "composition" }, company: { gstRegistrationType: "composition" } },
  "inter-state": {
    bill: { ...TRADER, supplyKind: "inter", customerGstin: "27BBBBB0000B1Z7", billingState: "Maharashtra" },
  },
  "union-territory": {
    bill: {},
    company: { gstin: "04AAAAA0000A1ZX", city: "Sector 17", state: "Chandigarh", pin: "160017" },
  },
  "part-paid": { bill: TRADER, paid: "500.00" },
  long: {
    bill: LONG_BILL,
    company: LONG_COMPANY,
    lines: MANY_RATES,
    billDiscount: "50",
    charges: { Freight: "118", Packing: "50" },
    paid: "500.00",
  },
  "long-composition": {
    bill: { ...LONG_BILL, taxPolicy: "composition" },
    company: { ...LONG_COMPANY, gstRegistrationType: "composition" },
  },
  "large-amounts": { bill: TRADER, lines: LARGE, paid: "0.00" },
};

function documentOf({ bill, company, ...sample }: Golden) {
  return invoiceToDocument(sampleBill(bill, sample), sampleContext(company));
}

test.each(["58mm", "80mm"] as const)("receipts on a roll of %s", async (thermalWidth) => {
  // A lookup in GOLDEN may be undefined to the type checker. A missing case would leave an empty
  // receipt, which the snapshot then shows as a difference.
  const bills = [GOLDEN.regular, GOLDEN["large-amounts"], GOLDEN.long].map((golden) =>
    golden ? renderTemplate(receipt, documentOf(golden), { format: "thermal-text", thermalWidth }).body : "",
  );
  await expect(bills.join("\n\n")).toMatchFileSnapshot(`golden/receipt-${thermalWidth}.txt`);
});

test("what was written for a line stands under its name, on every paper", async () => {
  const bill = sampleBill(TRADER, {
    lines: [{ name: "Phone X12", quantity: "1", price: "14999", hsn: "8517", note: "Engraved on the back" }],
  });
  const [line] = bill.items;
  // The custom field is added to the finished sample bill, so this has to come before
  // invoiceToDocument reads it.
  line?.customFields.push({ key: "imei", label: "Serial no.", fieldType: "text", value: "356938035643809" });
  const data = invoiceToDocument(bill, sampleContext());
  const roll = renderTemplate(receipt, data, { format: "thermal-text", thermalWidth: "58mm" }).body;
  // The expected text begins and ends with a line break, so the three lines must follow each other
  // directly, start at the left edge and have nothing after them.
  expect(roll).toContain(`
  Serial no.: 356938035643809
  Engraved on the back
  HSN 8517 · GST 18%
`);
  for (const sheet of Object.values(sheets)) {
    const { body } = renderTemplate(sheet, data, { format: "html" });
    expect(body).toMatch(/Serial no\.: 356938035643809.*Engraved on the back/s);
  }
});

/** Shown as wide as the paper's printable area. */
async function show(html: string, size: "A4" | "A5" = "A4") {
  // The paper's width less both margins from the sheet layout: 210 - 2 × 12 = 186 mm on A4 and 148
  // - 2 × 8 = 132 mm on A5. At 96 CSS pixels to the inch that makes 703 and 499 pixels. A changed
  // margin in the layout has to be followed here.
  const widthMm = size === "A4" ? 186 : 132;
  await page.setViewportSize({ width: Math.round((widthMm / 25.4) * 96), height: 1000 });
  await page.setContent(html);
}

test.each(Object.entries(GOLDEN))(
  "invoice, %s: every field in its place, nothing cut",
  async (name, golden) => {
    const data = documentOf(golden);
    // A4 comes last on purpose of the snapshot below: the page still shows that sheet when its
    // text is read after the loop.
    for (const size of ["A5", "A4"] as const) {
      const sheet = sheets[size];
      expect(missingRequiredBindings(sheet.definition, "invoice", data.capabilities)).toEqual([]);
      const { body } = renderTemplate(sheet, data, { format: "html" });
      await show(body, size);
      // This function runs inside the browser, so it can use nothing from the test around it and
      // can return only plain data. It reports sentences, which makes a failing comparison say
      // which text is at fault.
      const faults = await page.evaluate(() => {
        const boxes = [...document.querySelectorAll(".pg-blk")].map((element) => ({
          text: element.textContent ?? "",
          ...element.getBoundingClientRect().toJSON(),
        }));
        // Compares each pair of blocks once, as every block looks only at those after it. Two
        // blocks overlap when they do so both across and down by more than one pixel; less than
        // that counts as rounding.
        const overlaps = boxes.flatMap((box, index) =>
          boxes
            .slice(index + 1)
            .filter(
              (other) =>
                box.left < other.right - 1 &&
                other.left < box.right - 1 &&
                box.top < other.bottom - 1 &&
                other.top < box.bottom - 1,
            )
            .map((other) => `${box.text} lies on ${other.text}`),
        );
        // A cell whose content is wider than the cell itself has a larger scrollWidth than
        // clientWidth. Again one pixel is allowed for rounding.
        const cut = [...document.querySelectorAll("td, th")]
          .filter((cell) => cell.scrollWidth > cell.clientWidth + 1)
          .map((cell) => `${cell.textContent} is cut`);
        const over = [...document.querySelectorAll(".pg-blk")]
          .filter((block) => block.scrollWidth > block.clientWidth + 1)
          .map((block) => `${block.textContent} runs out of its place`);
        return [...overlaps, ...cut, ...over];
      });
      expect(faults).toEqual([]);
    }
    // biome-ignore lint/performance/useDomNodeTextContent: keeps cells and lines apart, as the eye sees them.
    const text = await page.evaluate(() => document.body.innerText);
    await expect(text).toMatchFileSnapshot(`golden/invoice-${name}.txt`);
  },
);

/** The text of each page, as it comes out of the printer. */
async function printed(html: string): Promise<string[]> {
  await page.setContent(html);
  const pdfium = await PDFiumLibrary.init();
  // Without preferCSSPageSize the browser would print on its default paper, and the page breaks
  // would not be those of the sheet.
  const paper = await pdfium.loadDocument(await page.pdf({ preferCSSPageSize: true }));
  return [...paper.pages()].map((sheet) => sheet.getText());
}

test("terms that no longer fit on the page take the signature along, and further pages are numbered", async () => {
  const terms = "Exchange within 7 days.\nSubject to Rampeth jurisdiction.\nInterest after 30 days.";
  const counts = new Set<number>();
  // The range has to cover both sides of the page break: the shorter bills fit on one A5 page and
  // the longer ones need a second.
  for (const length of [6, 7, 8, 9, 10, 11]) {
    const lines = Array.from({ length }, () => ({ name: "Goods", quantity: "1", price: "298" }));
    const data = documentOf({ bill: { ...TRADER, terms }, lines });
    const pages = await printed(renderTemplate(sheets.A5, data, { format: "html" }).body);
    // With the s flag the dot also crosses line breaks. Signature and terms must both stand on the
    // last page, in this order.
    expect(pages.at(-1)).toMatch(/Authorised Signatory.*Exchange.*Interest/s);
    // A single page carries no number, so the search gives undefined there.
    expect(pages.map((text) => /Page \d of \d/.exec(text)?.[0])).toEqual(
      pages.length === 1 ? [undefined] : ["Page 1 of 2", "Page 2 of 2"],
    );
    counts.add(pages.length);
  }
  // A Set keeps the order of first arrival, so this proves that one page came before two, that
  // both happened and that there was no third page.
  expect([...counts]).toEqual([1, 2]);
});

/**
 * If the program is missing, spawnSync reports a null status instead of throwing, and the tests
 * that need it are skipped.
 */
const hasReader = spawnSync("zbarimg", ["--version"]).status === 0;

/** Codes as an independent reader finds them in a picture of the page. */
async function readCodes(html: string, size?: "A4" | "A5"): Promise<string[]> {
  await show(html, size);
  const picture = join(folder, "page.png");
  await page.screenshot({ path: picture, fullPage: true });
  // UPC-A has to be switched on by name, since zbar otherwise reports such a code as EAN-13.
  const { stdout } = spawnSync("zbarimg", ["--quiet", "-Supca.enable", picture], { encoding: "utf8" });
  // Sorted, because the order in which the reader finds codes is not the order on the page. With
  // no code found the result is one empty string, not an empty list.
  return stdout.trim().split("\n").sort();
}

test.skipIf(!hasReader)("barcodes of every kind are read back from the page", async () => {
  const barcodes = [
    barcode("code128", "INV/2627/0042"),
    barcode("code128", "1234567"),
    barcode("code39", "abc-12 $"),
    barcode("ean13", "890123456789"),
    barcode("ean8", "1234567"),
    barcode("upca", "03600029145"),
  ];
  // The reader returns what was encoded, not what was passed in: EAN and UPC values gain their
  // check digit, as 1234567 becomes 12345670, and Code 39 holds capitals only.
  expect(await readCodes(barcodes.join(""))).toEqual([
    "CODE-128:1234567",
    "CODE-128:INV/2627/0042",
    "CODE-39:ABC-12 $",
    "EAN-13:8901234567890",
    "EAN-8:12345670",
    "UPC-A:036000291452",
  ]);
});

function barcode(symbology: "code128" | "code39" | "ean13" | "ean8" | "upca", value: string) {
  const svg = barcodeSvg({ symbology, value, moduleWidthPt: 1, heightPt: 40, showValue: true });
  return `<p>${svg}</p>`;
}

test.skipIf(!hasReader)(
  "the payment code asks for what is still due, and for no amount once all is paid",
  async () => {
    const linkOn = async (golden: Golden, size: "A4" | "A5") => {
      const { body } = renderTemplate(sheets[size], documentOf(golden), { format: "html" });
      return readCodes(body, size);
    };
    const link = (amount: string) =>
      `QR-Code:upi://pay?pa=suvidha%40practicebank&pn=Suvidha%20Kirana%20Corner${amount}&tr=INV26270042&tn=INV%2F2627%2F0042&cu=INR`;
    // The sample comes to 1732.00, so 500.00 paid leaves 1232.00 to ask for. Without paid the
    // sample counts as settled, and the link carries no am part.
    expect(await linkOn({ bill: {}, paid: "500.00" }, "A4")).toEqual([link("&am=1232.00")]);
    expect(await linkOn({ bill: {} }, "A5")).toEqual([link("")]);
  },
);

test.each([
  ["roll", rollLayout("purchase_order")],
  ["sheet", sheetLayout("purchase_order", "A4")],
])("an order on a %s tells no supplier what another one charges", (_, order) => {
  // Searches the whole layout as text, so a binding is found in whichever block or column it
  // stands.
  const bindings = JSON.stringify(order).match(/(line|totals)\.\w+/g) ?? [];
  // Shows that the search finds bindings at all; with an empty list the next check would pass
  // without proving anything.
  expect(bindings).toContain("line.askPrice");
  expect(bindings.filter((name) => /^totals|rate|amount|taxable|discount/i.test(name))).toEqual([]);
});

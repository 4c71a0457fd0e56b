import { useMutation } from "@tanstack/react-query";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import {
  assignPrinterRole,
  DEFAULT_PRINTER_CONFIG,
  type PrinterConfig,
  type PrinterEntry,
} from "#shared/printing/config.ts";
import { apiConfig } from "#ui/api/client.ts";
import { sampleBill } from "#ui/documents/sample-bill.ts";
import { EnterKeyNavigator } from "#ui/kit/fields/enter-key-navigator.tsx";
import { keepNotices } from "#ui/kit/overlay/toast.fixture.ts";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { typeAtOnce } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { useBillPrinter } from "./bill-printer.ts";
import type { PrintDocRef } from "./keys.ts";
import { PrintDialog } from "./print-dialog.tsx";
import { PrintHost } from "./print-host.tsx";
import { usePrinterPromptStore } from "./printer-prompt.ts";
import { layoutRecord, mirrorOf, offlineBill, printLayout } from "./printing.fixture.ts";
import { usePrint } from "./use-print.ts";

const invoice = (id: string): PrintDocRef => ({ kind: "invoice", id, number: `INV-${id}` });

const rollPrinter: PrinterEntry = {
  id: "net:1",
  connection: "network",
  label: "Counter",
  device: null,
  host: "10.0.0.9",
  port: 9100,
  paper: "58mm",
};
const withRoll = assignPrinterRole(DEFAULT_PRINTER_CONFIG, rollPrinter, "receipts");

/** What reached the printers and the server, in order. */
let jobs: string[];
const INSTALLED = [
  { name: "hp", displayName: "HP LaserJet", isDefault: false },
  { name: "canon", displayName: "Canon G3010", isDefault: true },
];
let installed: typeof INSTALLED;
/** A computer may take seconds to say which printers it has. */
let listed: Promise<void> | null;
/** A printer without ink. */
let refusing: string;
/** How the server sees every bill. */
let status: string;
const serverFetch = apiConfig.fetch;

beforeEach(() => {
  keepNotices();
  jobs = [];
  installed = INSTALLED;
  listed = null;
  refusing = "";
  localStorage.clear();
  status = "DRAFT";
  usePrinterPromptStore.setState({ open: false, settle: null, remembers: true });
  apiConfig.fetch = async (input) => {
    const { pathname, searchParams } = new URL(String(input), location.href);
    const id = pathname.split("/").at(-1);
    const format = searchParams.get("format");
    const refuse = () =>
      new Response(JSON.stringify({ success: false, error: { code: "NOT_FOUND", message: "Not here" } }), {
        status: 404,
      });
    const reply = (data: unknown) => new Response(JSON.stringify({ success: true, data }));
    if (pathname.endsWith("/templates")) {
      const layout = { id: "t1", docType: "invoice", medium: "page", name: "With HSN codes" };
      return reply([layout, { ...layout, id: "t2", medium: "thermal", name: "Short receipt" }]);
    }
    if (!pathname.includes("/render/") || id === "missing") return refuse();
    const choices = [searchParams.get("thermalWidth"), searchParams.get("templateId")];
    jobs.push(["render", id, format, ...choices].filter(Boolean).join(" "));
    const text = `${status} ${id}`;
    const ops = { ops: [{ kind: "line", text }], columns: 32, dropped: [], skipped: [] };
    const body = format === "html" ? `<html><head></head><body>${text}</body></html>` : text;
    return reply({
      format,
      templateId: "t",
      templateName: "",
      droppedBindings: [],
      body,
      ...(format === "thermal-ops" && { ops }),
    });
  };
});
afterEach(() => {
  apiConfig.fetch = serverFetch;
});

const bodyOf = (html: string) => /<body>(.*)<\/body>/.exec(html)?.[1];

function printers(stored: PrinterConfig) {
  let config = stored;
  return {
    pdf: true,
    page: true,
    getConfig: async () => config,
    setConfig: async (next: PrinterConfig) => {
      config = next;
      return next;
    },
    listPrinters: async () => {
      await listed;
      return installed;
    },
    printDocument: async ({ ops }: { ops: { text?: string }[] }, { copies }: { copies?: number } = {}) => {
      jobs.push(`roll ${ops[0]?.text} x${copies}`);
    },
    savePdf: async (html: string, fileName: string) => {
      jobs.push(`${fileName} ${bodyOf(html)}`);
      return `/downloads/${fileName}`;
    },
    printReceipt: async ({ number }: { number: string }) => {
      if (refusing) throw new Error("os-error|Out of paper");
      jobs.push(`plain receipt ${number}`);
    },
    printPage: async (
      html: string,
      { copies, deviceName }: { copies?: number; deviceName?: string } = {},
    ) => {
      expect(html).toContain("data-tobrenk-fonts");
      if (deviceName === refusing) throw new Error("os-error|Out of ink");
      jobs.push(`${deviceName} ${bodyOf(html)} x${copies}`);
    },
  };
}

type Tools = ReturnType<typeof usePrint> & {
  bills: ReturnType<typeof useBillPrinter>;
  write: () => Promise<void>;
};

interface ScreenProps {
  tools: { current?: Tools };
  dialog: PrintDocRef | null;
}

function Screen({ tools, dialog }: ScreenProps) {
  const { mutateAsync: write } = useMutation({ mutationFn: async () => {} });
  tools.current = { ...usePrint(), bills: useBillPrinter(), write };
  return <PrintDialog doc={dialog} onClose={() => {}} />;
}

/** A screen that prints, with the counter's printers as they are stored. */
async function openScreen(config: PrinterConfig, { dialog = null as PrintDocRef | null, db = {} } = {}) {
  const tools: ScreenProps["tools"] = {};
  const Platform = onPlatform(testPlatform({ print: printers(config), db } as never));
  await render(
    <MemoryRouter>
      <Platform>
        <ToastProvider>
          <Screen tools={tools} dialog={dialog} />
          <PrintHost />
          <EnterKeyNavigator />
        </ToastProvider>
      </Platform>
    </MemoryRouter>,
  );
  await expect.poll(() => tools.current?.printerConfig).toBeDefined();
  return () => {
    if (!tools.current) throw new Error("nothing was drawn");
    return tools.current;
  };
}

const toasts = () => [...document.querySelectorAll(".toasts > *")].map((toast) => toast.textContent);

test("a bill goes to the roll where one is ready, in one to ten copies", async () => {
  const screen = await openScreen(withRoll);
  await screen().print(invoice("7"), { copies: 25 });
  await screen().print(invoice("7"), { copies: 0 });
  expect(jobs).toEqual(["render 7 thermal-ops 58mm", "roll DRAFT 7 x10", "roll DRAFT 7 x1"]);
  await expect.poll(toasts).toEqual(["Sent to the printer.", "Sent to the printer."]);
});

test("a bill that was a draft a moment ago prints as it was issued", async () => {
  const screen = await openScreen(withRoll);
  await screen().print(invoice("7"));
  status = "Tax Invoice";
  // It prints before its save has ended.
  await screen().bills.print({ ...invoice("7"), saved: sampleBill() });
  status = "Paid";
  await screen().write();
  await screen().print(invoice("7"));
  expect(jobs.filter((job) => job.startsWith("roll"))).toEqual([
    "roll DRAFT 7 x1",
    "roll Tax Invoice 7 x1",
    "roll Paid 7 x1",
  ]);
});

test("the first receipt with letters that its printer lacks says so, once", async () => {
  const screen = await openScreen(withRoll);
  const saved = sampleBill({}, { lines: [{ name: "चाय 100 g", quantity: "1", price: "40" }] });
  await screen().bills.print({ ...invoice("1"), saved });
  await screen().bills.print({ ...invoice("2"), saved });
  const told = toasts().filter((text) => text?.startsWith("The receipt says “??? 100 g” for चाय 100 g"));
  expect(told).toHaveLength(1);
});

test("paper asks for its printer once and remembers it; a closed question prints nothing", async () => {
  const screen = await openScreen(DEFAULT_PRINTER_CONFIG);
  const picker = page.getByRole("dialog", { name: "Choose a printer" });

  const cancelled = screen().print(invoice("1"));
  await expect.element(picker).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await cancelled;

  const printed = screen().print(invoice("2"));
  await expect.element(picker.getByRole("radio", { name: "Canon G3010" })).toHaveFocus();
  await userEvent.keyboard("{ArrowUp}{Enter}");
  await printed;
  await screen().print(invoice("3"));
  expect(jobs.filter((job) => !job.startsWith("render"))).toEqual(["hp DRAFT 2 x1", "hp DRAFT 3 x1"]);
  await expect.poll(toasts).toHaveLength(2);
});

test("Enter does not cancel the paper while the printers are still being listed", async () => {
  const { wait, letGo } = heldBack();
  listed = wait;
  const screen = await openScreen(DEFAULT_PRINTER_CONFIG);
  const printed = screen().print(invoice("1"));
  await expect.element(page.getByRole("dialog", { name: "Choose a printer" })).toBeVisible();
  await userEvent.keyboard("{Enter}");
  letGo();
  await expect.element(page.getByRole("radio", { name: "Canon G3010" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await printed;
  expect(jobs.at(-1)).toBe("canon DRAFT 1 x1");
});

test("a saved bill and a paper that is asked for at once are both printed, though each asks for its printer", async () => {
  const screen = await openScreen(DEFAULT_PRINTER_CONFIG);
  const print = page.getByRole("dialog", { name: "Choose a printer" }).getByRole("button", { name: "Print" });
  const papers = () => jobs.filter((job) => job.startsWith("canon"));
  const printed = Promise.all([screen().bills.print(invoice("1")), screen().print(invoice("2"))]);
  await print.click();
  await expect.poll(papers).toHaveLength(1);
  await print.click();
  await printed;
  expect(papers()).toEqual(["canon DRAFT 1 x1", "canon DRAFT 2 x1"]);
});

test("a printer that refuses its first job is not remembered, and another can be picked later", async () => {
  const screen = await openScreen(DEFAULT_PRINTER_CONFIG, { dialog: invoice("1") });
  const picker = page.getByRole("dialog", { name: "Choose a printer" });
  const dialog = page.getByRole("dialog", { name: "Invoice INV-1" });
  const print = dialog.getByRole("button", { name: "Print", exact: true });
  const onPrinter = async (button: typeof print, name: string) => {
    await button.click();
    await picker.getByText(name).click();
    await userEvent.keyboard("{Enter}");
  };
  refusing = "canon";
  await onPrinter(print, "Canon G3010");
  await expect.poll(toasts).toEqual(["Out of ink"]);
  expect(screen().printerConfig?.documentsPrinterId).toBeNull();

  refusing = "";
  await onPrinter(print, "HP LaserJet");
  await expect.element(dialog.getByText("HP LaserJet")).toBeVisible();
  await onPrinter(dialog.getByRole("button", { name: "Print on another one" }), "Canon G3010");
  await expect.poll(() => jobs.at(-1)).toBe("canon DRAFT 1 x1");
  // One job elsewhere moves none of the others.
  await expect.element(dialog.getByText("HP LaserJet")).toBeVisible();
});

test("a shop's first printer, a roll by its name, prints receipts from the first bill on", async () => {
  installed = [{ name: "tm", displayName: "EPSON TM-T82", isDefault: true }];
  const screen = await openScreen(DEFAULT_PRINTER_CONFIG);
  const printed = screen().bills.print(invoice("1"));
  await expect.element(page.getByRole("radio", { name: "EPSON TM-T82" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await printed;
  await screen().bills.print(invoice("2"));
  expect(jobs.filter((job) => !job.startsWith("render"))).toEqual(["roll DRAFT 1 x1", "roll DRAFT 2 x1"]);
});

test("a report on the receipt printer leaves it the receipts", async () => {
  const roll = { ...rollPrinter, id: "sys:canon", connection: "system", device: "canon" } as const;
  const config = assignPrinterRole(DEFAULT_PRINTER_CONFIG, roll, "receipts");
  const screen = await openScreen(config);
  const printed = screen().printHtml("<html><head></head><body>Sales</body></html>", "Sales", 1);
  await expect.element(page.getByRole("radio", { name: "Canon G3010" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await printed;
  expect(jobs).toEqual(["canon Sales x1"]);
  expect(screen().printerConfig).toEqual(config);
});

test("a computer without a printer shows the ways on, and is not asked again after a sale", async () => {
  installed = [];
  const screen = await openScreen(DEFAULT_PRINTER_CONFIG);
  const question = page.getByRole("dialog", { name: "Choose a printer" });
  const saved = screen().bills.print(invoice("1"));
  await question.getByRole("button", { name: "Download PDF" }).click();
  await saved;
  expect(jobs.at(-1)).toBe("INV-1.pdf DRAFT 1");
  await expect.poll(toasts).toEqual(["PDF saved. /downloads/INV-1.pdf"]);

  const asked = performance.now();
  const skipped = screen().bills.print(invoice("2"));
  const goOn = question.getByRole("button", { name: "Go on without printing" });
  await expect.element(goOn).toHaveFocus();
  // Pressed while the printers were still being listed.
  expect(typeAtOnce(["Enter"], asked)).toBe(true);
  await goOn.click();
  await skipped;
  await screen().bills.print(invoice("3"));
  expect(question.elements()).toEqual([]);

  // Whoever asks for paper is told, and a printer that was added is found.
  const wanted = screen().print(invoice("4"));
  await question.getByRole("button", { name: "Add a printer" }).click();
  await wanted;
  installed = INSTALLED;
  const printed = screen().bills.print(invoice("5"));
  await question.getByRole("button", { name: "Print" }).click();
  await printed;
  expect(jobs.filter((job) => !job.startsWith("render"))).toEqual(["INV-1.pdf DRAFT 1", "canon DRAFT 5 x1"]);
});

test("a bill prints from the reply that saved it when the line drops right afterwards", async () => {
  const templates = [layoutRecord("thermal", printLayout("own", ["doc.number", "totals.paid"]))];
  const screen = await openScreen(withRoll, { db: mirrorOf({ templates }) });
  apiConfig.fetch = () => Promise.reject(new TypeError("Failed to fetch"));
  const saved = sampleBill({ billNumber: "INV-7" });
  await screen().bills.print({ ...invoice("7"), saved });
  expect(jobs).toEqual(["roll INV-7|1,732.00 x1"]);
});

test("a second question answers the first with no printer", async () => {
  const { ask, answer } = usePrinterPromptStore.getState();
  const first = ask();
  const second = ask();
  answer("hp");
  expect(await Promise.all([first, second])).toEqual([null, "hp"]);
});

test("several bills are one job on paper and one each on the roll", async () => {
  const sheet = { ...rollPrinter, id: "sys:hp", connection: "system", device: "hp", paper: "a4" } as const;
  const docs = ["1", "2"].map(invoice);
  const onPaper = await openScreen(assignPrinterRole(DEFAULT_PRINTER_CONFIG, sheet, "documents"));
  await onPaper().printMany(docs);
  const style = "break-after:page;page-break-after:always";
  expect(jobs.at(-1)).toBe(`hp <div style="${style}">DRAFT 1</div><div>DRAFT 2</div> x1`);

  jobs = [];
  const onRoll = await openScreen(withRoll);
  const sent = await onRoll().printMany([...docs, invoice("missing"), invoice("3")]);
  expect(sent).toBe(2);
  expect(jobs.filter((job) => job.startsWith("roll"))).toEqual(["roll DRAFT 1 x1", "roll DRAFT 2 x1"]);
  const stopped = "Only the first 2 of 4 documents were sent to the printer. Not here";
  await expect.poll(toasts).toEqual(["2 documents sent to the printer.", stopped]);
});

test("a bill issued offline prints with the counter's layout, and as a plain receipt before there is one", async () => {
  const templates = [layoutRecord("thermal", printLayout("own", ["doc.number"]))];
  const withLayout = await openScreen(withRoll, { db: mirrorOf({ templates }) });
  await withLayout().bills.printOfflineBill(offlineBill);
  const before = await openScreen(withRoll, { db: mirrorOf({}) });
  await before().bills.printOfflineBill(offlineBill);
  expect(jobs).toEqual(["roll C1-7 x1", "plain receipt C1-7"]);

  refusing = "roll";
  await before().bills.printOfflineBill(offlineBill);
  await expect.poll(() => toasts().at(-1)).toMatch(/^C1-7 was not printed;.* Out of paper$/);
});

test("the dialog shows what will print and prints it with Enter", async () => {
  await openScreen(withRoll, { dialog: invoice("7") });
  const dialog = page.getByRole("dialog", { name: "Invoice INV-7" });
  await expect.element(dialog.getByText("DRAFT 7")).toBeVisible();
  await expect.element(dialog.getByRole("button", { name: "Print", exact: true })).toHaveFocus();
  await dialog.getByLabelText("Copies").fill("3");
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.poll(() => jobs.at(-1)).toBe("roll DRAFT 7 x3");

  await dialog.getByLabelText("Layout").selectOptions("Short receipt");
  await dialog.getByRole("button", { name: "Download PDF" }).click();
  // The file has a layout for paper, which was rendered when the dialog opened.
  await expect.poll(() => jobs.slice(-2)).toEqual(["render 7 thermal-text 58mm t2", "INV-7.pdf DRAFT 7"]);

  await dialog.getByRole("radio", { name: "Paper" }).click();
  await expect.element(dialog.getByTitle("Preview")).toBeVisible();
  expect(dialog.getByLabelText("Copies").elements()).toEqual([]);
  await dialog.getByRole("button", { name: "Print", exact: true }).click();
  await expect.element(page.getByRole("radio", { name: "Canon G3010" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => jobs.at(-1)).toBe("canon DRAFT 7 x1");
  expect(
    dialog
      .getByRole("option", { includeHidden: true })
      .elements()
      .map((option) => option.textContent),
  ).toEqual(["Shop default", "With HSN codes"]);
});

test("a document that cannot be made ready says why and does not print", async () => {
  await openScreen(withRoll, { dialog: invoice("missing") });
  await expect.element(page.getByText("Not here")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Print", exact: true })).toBeDisabled();
  await expect.element(page.getByRole("button", { name: "Download PDF" })).toBeEnabled();
});

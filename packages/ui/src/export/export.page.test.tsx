/*
 * Tests exporting in a real browser page: the files made for CSV and XLSX, the notices around
 * saving a PDF, and the export menu. For the first two, openScreen renders a component that puts
 * the function from useExport into a holder, and the test calls it through the returned wrapper.
 * The menu test opens a page of its own with a list that turns outdated on a key press.
 */
import { useEffect, useState } from "react";
import { afterEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { apiConfig } from "#ui/api/client.ts";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import { keepNotices } from "#ui/kit/overlay/toast.fixture.ts";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { openPage, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { useExport } from "./use-export.ts";

const serverFetch = apiConfig.fetch;
// The fetch is replaced by plain assignment, which restoreAllMocks does not undo, so it is put
// back by hand.
afterEach(() => {
  apiConfig.fetch = serverFetch;
  vi.restoreAllMocks();
});

const spec: ExportSpec = {
  fileBase: "Items",
  title: "Items",
  omitGenerated: true,
  table: { columns: [{ header: "Name", type: "text" }], rows: [["Rice"]] },
};

type Exporting = { current?: ReturnType<typeof useExport> };

/**
 * A hook must run inside a component, so this one shows nothing and hands its result out.
 */
function Screen({ exporting }: { exporting: Exporting }) {
  exporting.current = useExport();
  return null;
}

async function openScreen(savePdf: (html: string, fileName: string) => Promise<string | null>) {
  // Every request through this fetch is answered with status 500, so the exports must work without
  // the server.
  apiConfig.fetch = async () => new Response("{}", { status: 500 });
  const exporting: Exporting = {};
  const Platform = onPlatform(testPlatform({ print: { pdf: true, savePdf } }));
  await render(
    <Platform>
      <ToastProvider>
        <Screen exporting={exporting} />
      </ToastProvider>
    </Platform>,
  );
  return async (...request: Parameters<ReturnType<typeof useExport>>) => exporting.current?.(...request);
}

test("tables are downloaded as files, which spreadsheet programs know by their first bytes", async () => {
  const files: Blob[] = [];
  // push returns the new length, so the addresses are blob:1 and blob:2, and the blobs are kept
  // for reading.
  vi.spyOn(URL, "createObjectURL").mockImplementation((file) => `blob:${files.push(file as Blob)}`);
  const names: string[] = [];
  // Needs function and not an arrow, because this must be the clicked link; the replacement also
  // keeps the browser from downloading.
  vi.spyOn(HTMLAnchorElement.prototype, "click").mockImplementation(function (this: HTMLAnchorElement) {
    names.push(this.download);
  });
  const run = await openScreen(async () => null);
  await run("csv", spec);
  await run("xlsx", Promise.resolve(spec));
  expect(names).toEqual([
    expect.stringMatching(/^items-\d{4}-\d\d-\d\d\.csv$/),
    expect.stringMatching(/^items-\d{4}-\d\d-\d\d\.xlsx$/),
  ]);
  const starts = await Promise.all(
    files.map(async (file) => [...new Uint8Array(await file.arrayBuffer())].slice(0, 4)),
  );
  expect(starts).toEqual([
    [0xef, 0xbb, 0xbf, 0x49],
    [0x50, 0x4b, 0x03, 0x04],
  ]);
});

test("a PDF that was saved is told, a closed save dialog is not, and every failure is", async () => {
  const savePdf = vi.fn<(html: string, fileName: string) => Promise<string | null>>();
  // The answers are used up in order: null for the closed dialog, then a path, then the rejection.
  savePdf.mockResolvedValueOnce(null).mockResolvedValueOnce("/home/shop/items.pdf");
  savePdf.mockRejectedValueOnce(new Error("os-error|disk full"));
  keepNotices();
  const run = await openScreen(savePdf);
  const toasts = () => [...document.querySelectorAll(".toasts > *")].map((toast) => toast.textContent);
  await run("pdf", spec);
  expect(toasts()).toEqual([]);
  await run("pdf", spec);
  await run("pdf", spec);
  // Here the request itself fails, before there is any table to export.
  await run("csv", Promise.reject(new Error("the list could not be read")));
  // The same failure is told once while its notice stands.
  await expect.poll(toasts).toEqual(["PDF saved. /home/shop/items.pdf", "Could not export the file."]);
  expect(savePdf.mock.calls[0]?.[0]).toContain("<td>Rice");
});

/** Its rows answer an earlier question from the first key on. */
function SearchedList() {
  // Starts true, since the menu could not be opened from a disabled button.
  const [isCurrent, setCurrent] = useState(true);
  useEffect(() => {
    const ask = () => setCurrent(false);
    addEventListener("keydown", ask);
    return () => removeEventListener("keydown", ask);
  }, []);
  return <ExportButton right="reports.export" list={{ isCurrent }} onExport={() => {}} />;
}

test("the menu closes when the rows no longer answer the question", async () => {
  testServer({ "GET /api/v1/me": { ...signedIn, permissions: ["reports.export"] } });
  await openPage("/", undefined, [{ path: "/", element: <SearchedList /> }]);
  await page.getByRole("button", { name: "Export" }).click();
  await expect.element(page.getByRole("menuitem", { name: "CSV" })).toBeVisible();
  // The first key press of the test: the menu was opened with the pointer, so the rows were
  // current until now.
  await userEvent.keyboard("r");
  await expect.element(page.getByRole("menuitem", { name: "CSV" })).not.toBeInTheDocument();
  await expect.element(page.getByRole("button", { name: "Export" })).toBeDisabled();
});

/*
 * Turns an export spec into a CSV, XLSX or PDF file and reports a failure in a toast. The hook
 * awaits the spec, works out the shop's name for it and hands both to the function of the chosen
 * format. CSV and XLSX end in a download; the PDF is saved through the platform or else printed
 * from a frame.
 */
import { useCallback } from "react";
import { useEffectiveBranchId } from "#ui/data/branch-view.ts";
import { useOpenBranches } from "#ui/data/current-branch.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportFormat } from "#ui/kit/list/export-formats.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { printHtmlInFrame } from "#ui/printing/frame.ts";
import { CSV_BOM, tableToCsv } from "./csv.ts";
import { downloadBlob, downloadXlsx } from "./download.ts";
import { embedDocumentFonts } from "./embed-fonts.ts";
import { exportFileName, exportHeading } from "./heading.ts";
import { sheetColumnWidths, sheetHeadingRowCount, tableToSheet } from "./sheet.ts";
import { tablePdfHtml } from "./table-page.ts";

/** The shop's name as it stands over a table, and the branch that it is of. */
export function useShopName() {
  const shop = useSettings().company.businessName?.trim();
  const { branches } = useOpenBranches();
  const inView = useEffectiveBranchId();
  // False with a single branch, undefined when the one in view is not among the open ones; both
  // are filtered out below. "Mill" with branch "North" gives "Mill · North", and nothing at all
  // gives null.
  const branch = branches.length > 1 && branches.find(({ id }) => id === inView)?.name;
  return useCallback(
    ({ isOfWholeShop }: ExportSpec) => [shop, !isOfWholeShop && branch].filter(Boolean).join(" · ") || null,
    [shop, branch],
  );
}

async function downloadCsv(spec: ExportSpec, shopName: string | null): Promise<void> {
  const csv = await tableToCsv(spec.table, exportHeading(spec, shopName));
  downloadBlob(
    new Blob([CSV_BOM, csv], { type: "text/csv;charset=utf-8" }),
    exportFileName(spec.fileBase, "csv"),
  );
}

async function downloadWorkbook(spec: ExportSpec, shopName: string | null): Promise<void> {
  // Imported on demand, so the writer and its zip library are loaded only when a workbook is asked
  // for.
  const { writeWorkbook } = await import("./workbook.ts");
  const heading = exportHeading(spec, shopName);
  // The rows are a generator that the writer uses up as it goes, so they can be read only once.
  // Frozen are the heading, its blank line and the header row: three heading lines make 3 + 1 + 1
  // = 5, no heading makes 1.
  const file = await writeWorkbook({
    rows: tableToSheet(spec.table, heading),
    columnWidths: sheetColumnWidths(spec.table),
    frozenRows: sheetHeadingRowCount(heading) + 1,
  });
  downloadXlsx(file, exportFileName(spec.fileBase, "xlsx"));
}

/** The path of the saved file, if there is one. */
async function savePdf(
  spec: ExportSpec,
  shopName: string | null,
  print: Platform["print"],
): Promise<string | null> {
  const html = await embedDocumentFonts(await tablePdfHtml(spec, shopName));
  // Without print.pdf the page goes to the frame's print instead. No path is known then, and null
  // keeps the caller from announcing a saved file.
  if (print.pdf) return print.savePdf(html, exportFileName(spec.fileBase, "pdf"));
  await printHtmlInFrame(html, spec.title);
  return null;
}

/** Gives a table to the person as a file. Tells of its failure and never throws. */
export function useExport() {
  const toast = useToast();
  const { print } = usePlatform();
  const shopNameOn = useShopName();
  return useCallback(
    async (format: ExportFormat, given: ExportSpec | Promise<ExportSpec>): Promise<void> => {
      try {
        // Awaited inside the try, so a spec that fails to load ends in the same error toast as a
        // file that fails to be written.
        const spec = await given;
        const shopName = shopNameOn(spec);
        // Any format other than these two is taken as PDF.
        if (format === "csv") await downloadCsv(spec, shopName);
        else if (format === "xlsx") await downloadWorkbook(spec, shopName);
        else {
          const path = await savePdf(spec, shopName, print);
          if (path) toast({ tone: "success", message: `${translate("printing.pdfSaved")} ${path}` });
        }
      } catch {
        toast({ tone: "error", message: translate("common.exportFormat.failed") });
      }
    },
    [toast, print, shopNameOn],
  );
}

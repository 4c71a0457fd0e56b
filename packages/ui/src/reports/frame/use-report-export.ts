import { useState } from "react";
import { branchViewStore, effectiveBranchId } from "#ui/data/branch-view.ts";
import { useExport } from "#ui/export/use-export.ts";
import { usePrintTable } from "#ui/export/use-print-table.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { usePermission } from "#ui/session/permissions.ts";

export interface ReportExportHandlers {
  onCsv?: () => void;
  onXlsx?: () => void;
  onPdf?: () => void;
  onPrint?: () => void;
  /** One of them is at work. */
  isBusy?: boolean;
}

/**
 * The ways out of a report for those who may take them; none while there is nothing to build. Building may read
 * the whole report first: until then no other export begins.
 */
export function useReportExport(
  build: (() => ExportSpec | Promise<ExportSpec>) | false | null | undefined,
): ReportExportHandlers {
  const canExport = usePermission("reports.export");
  const exportFile = useExport();
  const printTable = usePrintTable();
  const toast = useToast();
  const [isBusy, setBusy] = useState(false);
  if (isBusy) return { isBusy };
  if (!canExport || !build) return {};

  const handOver = async (give: (spec: ExportSpec) => Promise<void>) => {
    setBusy(true);
    const branchInView = () => effectiveBranchId(branchViewStore.getState());
    const branch = branchInView();
    try {
      const spec = await build();
      // A long report is read page by page: some of them would be another branch's.
      if (branchInView() !== branch) throw new Error(translate("reports.loadError"));
      await give(spec);
    } catch (error) {
      const message = error instanceof Error ? error.message : translate("reports.loadError");
      toast({ tone: "error", message });
    } finally {
      setBusy(false);
    }
  };
  return {
    onCsv: () => void handOver((spec) => exportFile("csv", spec)),
    onXlsx: () => void handOver((spec) => exportFile("xlsx", spec)),
    onPdf: () => void handOver((spec) => exportFile("pdf", spec)),
    onPrint: () => void handOver(printTable),
  };
}

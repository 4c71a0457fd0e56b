import { useState } from "react";
import { ofOneBranch } from "#ui/data/one-branch.ts";
import { useExport } from "#ui/export/use-export.ts";
import { usePrintTable } from "#ui/export/use-print-table.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportFormat } from "#ui/kit/list/export-formats.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { usePermission } from "#ui/session/permissions.ts";

export interface ReportExport {
  /** Not there while nothing can be given out. */
  give?: (as: ExportFormat | "paper") => void;
  isBusy?: boolean;
}

/**
 * The ways out of a report for those who may take them; none while there is nothing to build. Building may read
 * the whole report first: until then no other export begins.
 */
export function useReportExport(
  build: (() => ExportSpec | Promise<ExportSpec>) | false | null | undefined,
): ReportExport {
  const canExport = usePermission("reports.export");
  const exportFile = useExport();
  const printTable = usePrintTable();
  const toast = useToast();
  const [isBusy, setBusy] = useState(false);
  if (isBusy) return { isBusy };
  if (!canExport || !build) return {};

  const give = async (as: ExportFormat | "paper") => {
    setBusy(true);
    try {
      const spec = await ofOneBranch(build);
      await (as === "paper" ? printTable(spec) : exportFile(as, spec));
    } catch (error) {
      const message = error instanceof Error ? error.message : translate("reports.loadError");
      toast({ tone: "error", message });
    } finally {
      setBusy(false);
    }
  };
  return { give: (as) => void give(as) };
}

import { type ReactNode, useRef } from "react";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { BranchSwitcher } from "#ui/frame/top-bar/branch-switcher.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { useSearchOnOpening } from "#ui/kit/list/search-on-opening.ts";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { ReportExportMenu } from "./export-menu.tsx";
import { useReportExport } from "./use-report-export.ts";

type ReportFile = Pick<ExportSpec, "fileBase" | "table"> & Partial<ExportSpec>;

interface ReportFrameProps {
  title: string;
  /** What the report covers. */
  subtitle: string;
  /** What is exported, under this title unless it has another; nothing while there is nothing. */
  file?: (() => ReportFile | Promise<ReportFile>) | false | null | undefined;
  /** Chooses what the report covers. */
  controls: ReactNode;
  /** Notices and headline figures. */
  summary?: ReactNode;
  /** Whether the figures answer what is chosen now. */
  isCurrent?: boolean;
  /** "reports.sales" */
  guide: string;
  children: ReactNode;
}

/** A report's title, filters and figures; below them the report, which fills the rest of the window. */
export function ReportFrame(props: ReportFrameProps) {
  const { title, subtitle, file, controls, summary, isCurrent = true, guide, children } = props;
  const exports = useReportExport(
    isCurrent && file && (async () => ({ title, details: [subtitle], ...(await file()) })),
  );
  const frameRef = useRef<HTMLElement>(null);
  useSearchOnOpening(frameRef);
  useRouteSidebarDefault(true);
  // This header takes the place of the common one, so it also says which branch is in view.
  usePageHeader({ title, hideChrome: true });
  return (
    <section ref={frameRef} className="flex min-h-0 flex-1 flex-col" {...guideId(`${guide}.screen`)}>
      <header className="flex h-11 flex-none items-center gap-2 border-b border-line px-4">
        <h1 className="flex-none text-title font-semibold">{title}</h1>
        <span className="min-w-0 flex-1 truncate pt-0.5 text-label text-ink-3" title={subtitle}>
          {subtitle}
        </span>
        <BranchSwitcher />
        <ReportExportMenu {...exports} guide={`${guide}.export`} />
      </header>
      {/* What a borderless chip says stands below the title. */}
      <div
        data-page-controls=""
        className="flex flex-none flex-wrap items-center gap-x-2 gap-y-1 px-4 py-2 [&>.filter-chip:first-child]:-ml-2"
      >
        {controls}
      </div>
      <div className="flex min-h-0 flex-1 flex-col overflow-y-auto">
        {summary && (
          <Answered isCurrent={isCurrent}>
            <div className="flex flex-none flex-col gap-2 px-4 pb-2 empty:hidden">{summary}</div>
          </Answered>
        )}
        {children}
      </div>
    </section>
  );
}

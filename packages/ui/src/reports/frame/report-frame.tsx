import { type ReactNode, useRef } from "react";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { BranchSwitcher } from "#ui/frame/top-bar/branch-switcher.tsx";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { EXPORT_FORMATS } from "#ui/kit/list/export-formats.ts";
import { useSearchOnOpening } from "#ui/kit/list/search-on-opening.ts";
import { type MenuAction, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { type ReportExport, useReportExport } from "./use-report-export.ts";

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

/** What cannot be done now stands in the menu all the same, and does nothing. */
function ReportExportMenu({ give, isBusy, guide }: ReportExportMenuProps) {
  const popover = usePopover();
  const label = translate("common.export");
  return (
    <>
      <Button
        {...popover.button}
        variant="ghost"
        aria-haspopup="menu"
        aria-busy={isBusy}
        leftIcon={isBusy ? <Spinner tone="current" /> : <Icon name="exportTray" />}
        guide={guide}
      >
        {label}
        <Icon name="chevronDown" size={12} />
      </Button>
      <MenuPopover
        {...popover.panel}
        label={label}
        guide={`${guide}-menu`}
        items={[
          ...EXPORT_FORMATS.map((format) =>
            entry(`common.exportFormat.${format}`, give && (() => give(format))),
          ),
          { kind: "separator" },
          entry("words.print", give && (() => give("paper"))),
          entry("reports.export.shareLink"),
          { kind: "separator" },
          entry("reports.export.whatsapp"),
        ]}
      />
    </>
  );
}

interface ReportExportMenuProps extends ReportExport {
  guide: string;
}

const entry = (label: TextKey, onSelect?: () => void): MenuAction => ({
  label: translate(label),
  inert: !onSelect,
  onSelect: onSelect ?? (() => {}),
});

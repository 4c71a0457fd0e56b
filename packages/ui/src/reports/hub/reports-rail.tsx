import { useEffect, useState } from "react";
import { useLocation, useNavigate } from "react-router";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { REPORT_PATHS } from "#ui/paths/reports.ts";
import {
  filterReportsByName,
  type ReportCatalogEntry,
  type ReportCatalogGroup,
  reportIdForPath,
} from "../catalog/catalog.ts";
import { useVisibleReports } from "../catalog/visible-reports.ts";
import { recordReportView } from "./prefs.ts";
import { useReportPrefs, useReportUserKey } from "./use-report-prefs.ts";

/** Leads from one report to the next. Search and open category stay for as long as reports are looked at. */
export function ReportsRail() {
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const userKey = useReportUserKey();
  const groups = useVisibleReports();
  const { pinned } = useReportPrefs(groups);
  const [search, setSearch] = useState("");
  const [opened, open] = useState<string | null>();

  const current = reportIdForPath(pathname);
  useEffect(() => {
    if (current) recordReportView(userKey, current);
  }, [current, userKey]);
  if (pathname === REPORT_PATHS.hub) return null;

  const currentGroup = groups.find(({ reports }) => reports.some(({ id }) => id === current))?.id ?? null;
  const openGroup = opened === undefined ? currentGroup : opened;
  const isSearching = search.trim() !== "";
  const pins = filterReportsByName(pinned, search);
  return (
    <nav
      aria-label={translate("nav.reports")}
      className="flex w-54 flex-none flex-col border-r border-line bg-chrome"
      {...guideId("reports.rail.nav")}
    >
      <div className="flex h-11 flex-none items-center border-b border-line px-2">
        <PlainButton
          className="menu-row h-7.5 font-medium"
          onClick={() => void navigate(REPORT_PATHS.hub)}
          guide="reports.rail.back"
        >
          <Icon name="back" className="text-ink-2" />
          {translate("reports.hub.allReports")}
        </PlainButton>
      </div>
      {/* Without its key: a report's own search takes that first. */}
      <div className="flex-none px-2 pt-2 *:w-full [&_.key-cap]:hidden">
        <ListSearchBox
          value={search}
          onChange={setSearch}
          label={translate("reports.rail.findReport")}
          guide="reports.rail.search"
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto p-2">
        {pins.length > 0 && (
          <section className="mb-2 border-b border-line pb-2">
            <h2 className="flex h-7 items-center gap-2 px-2 text-label font-medium text-ink-2">
              <Icon name="starFilled" className="text-ink-3" />
              {translate("reports.hub.pinned")}
            </h2>
            {pins.map((report) => (
              <RailReportRow
                key={report.id}
                report={report}
                active={report.id === current}
                guide="reports.rail.pinned-row"
              />
            ))}
          </section>
        )}
        {groups.map((group) => {
          const reports = filterReportsByName(group.reports, search);
          if (reports.length === 0) return null;
          const isOpen = isSearching || group.id === openGroup;
          return (
            <RailGroup
              key={group.id}
              group={group}
              isOpen={isOpen}
              isCurrent={group.id === currentGroup}
              onToggle={() => open(isOpen && !isSearching ? null : group.id)}
            >
              {reports.map((report) => (
                <RailReportRow
                  key={report.id}
                  report={report}
                  active={report.id === current && !pins.includes(report)}
                  guide="reports.rail.report-row"
                />
              ))}
            </RailGroup>
          );
        })}
      </div>
    </nav>
  );
}

interface RailGroupProps {
  group: ReportCatalogGroup;
  isOpen: boolean;
  isCurrent: boolean;
  onToggle: () => void;
  children: React.ReactNode;
}

const RailGroup = ({ group, isOpen, isCurrent, onToggle, children }: RailGroupProps) => (
  <section>
    <PlainButton
      aria-expanded={isOpen}
      className={classList("menu-row h-7.5", isCurrent && "font-semibold")}
      onClick={onToggle}
      guide="reports.rail.group"
    >
      <Icon name={group.icon} className="text-ink-2" />
      <span className="min-w-0 flex-1 truncate">{group.label}</span>
      <span className="text-label font-normal text-ink-3">{group.reports.length}</span>
      <Icon name={isOpen ? "chevronDown" : "chevronRight"} size={12} className="text-ink-3" />
    </PlainButton>
    {isOpen && children}
  </section>
);

interface RailReportRowProps {
  report: ReportCatalogEntry;
  active: boolean;
  guide: string;
}

function RailReportRow({ report, active, guide }: RailReportRowProps) {
  const navigate = useNavigate();
  const { name, route, reason } = report;
  return (
    <PlainButton
      data-kb-row=""
      aria-current={active ? "page" : undefined}
      aria-disabled={!route || undefined}
      title={route ? name : (reason ?? translate("reports.notBuilt"))}
      className={classList(
        "menu-row h-6.5 pl-8",
        active && "bg-surface font-medium shadow-[inset_3px_0_0_var(--accent)]",
      )}
      onClick={() => {
        if (route) void navigate(route);
      }}
      guide={guide}
    >
      <span className="truncate">{name}</span>
    </PlainButton>
  );
}

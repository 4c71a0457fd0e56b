import { type ReactNode, useState } from "react";
import { useNavigate } from "react-router";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { filterHubGroups, type ReportCatalogEntry, type ReportCatalogGroup } from "../catalog/catalog.ts";
import { useVisibleReports } from "../catalog/visible-reports.ts";
import { type ReportPins, useReportPrefs } from "./use-report-prefs.ts";

/** Every report of the shop; above them those that the user works with. */
export function ReportsHub() {
  const groups = useVisibleReports();
  const pins = useReportPrefs(groups);
  const [search, setSearch] = useState("");
  const reportCount = groups.reduce((count, { reports }) => count + reports.length, 0);
  usePageHeader({
    title: translate("nav.reports"),
    meta: `${reportCount} ${translate("reports.hub.reportsAcross")} ${groups.length} ${translate("reports.hub.categories")}`,
  });
  const isSearching = search.trim() !== "";
  const found = filterHubGroups(groups, search);
  return (
    <div className="flex min-h-0 flex-1 flex-col" {...guideId("reports.hub.screen")}>
      <ListFilterBar>
        <ListSearchBox
          value={search}
          onChange={setSearch}
          label={translate("reports.rail.findReport")}
          guide="reports.hub.search"
        />
      </ListFilterBar>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-6">
        {!isSearching && (
          <>
            <OwnReports
              title={translate("reports.hub.pinned")}
              reports={pins.pinned}
              empty={translate("reports.hub.pinnedEmpty")}
              groups={groups}
              pins={pins}
              guide="reports.hub.pinned"
            />
            <OwnReports
              title={translate("reports.hub.recentlyViewed")}
              reports={pins.recent}
              empty={translate("reports.hub.recentEmpty")}
              groups={groups}
              pins={pins}
              guide="reports.hub.recent"
            />
          </>
        )}
        <HubSection title={translate(isSearching ? "reports.hub.matches" : "reports.hub.allReports")}>
          {found.length === 0 ? (
            <p className="text-ink-3" {...guideId("reports.hub.no-match")}>
              {translate("reports.hub.noMatch")}
            </p>
          ) : (
            <div className="grid grid-cols-[repeat(auto-fill,minmax(14.375rem,1fr))] gap-x-6 gap-y-4">
              {found.map(({ group, reports }) => (
                <Category key={group.id} group={group} reports={reports} pins={pins} />
              ))}
            </div>
          )}
        </HubSection>
      </div>
    </div>
  );
}

const HubSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <section aria-label={title}>
    <h2 className="flex h-10 items-center pt-2 text-read font-semibold">{title}</h2>
    {children}
  </section>
);

interface OwnReportsProps {
  title: string;
  reports: readonly ReportCatalogEntry[];
  empty: string;
  groups: readonly ReportCatalogGroup[];
  pins: ReportPins;
  guide: string;
}

/** What the user has pinned, or opened last. */
function OwnReports({ title, reports, empty, groups, pins, guide }: OwnReportsProps) {
  const navigate = useNavigate();
  return (
    <HubSection title={title}>
      {reports.length === 0 && (
        <p className="text-ink-3" {...guideId(`${guide}-empty`)}>
          {empty}
        </p>
      )}
      <div className="grid grid-cols-[repeat(auto-fill,minmax(13.125rem,1fr))] gap-2">
        {reports.map((report) => {
          const group = groups.find((one) => one.reports.includes(report));
          return (
            <div
              key={report.id}
              className="group relative flex rounded-(--radius) border border-line-strong bg-button hover:bg-hover"
            >
              <PlainButton
                className="flex h-11 min-w-0 flex-1 items-center gap-3 pr-9 pl-3 text-left"
                onClick={() => void navigate(report.route ?? "")}
                guide={`${guide}-report`}
              >
                {group && <Icon name={group.icon} className="text-ink-2" />}
                <span className="min-w-0">
                  <span className="block truncate font-medium">{report.name}</span>
                  <span className="block text-label text-ink-3">{group?.label}</span>
                </span>
              </PlainButton>
              <PinToggle report={report} pins={pins} />
            </div>
          );
        })}
      </div>
    </HubSection>
  );
}

interface CategoryProps {
  group: ReportCatalogGroup;
  /** Those that the search leaves. */
  reports: readonly ReportCatalogEntry[];
  pins: ReportPins;
}

const Category = ({ group, reports, pins }: CategoryProps) => (
  <section aria-label={group.label} {...guideId("reports.hub.category-card")}>
    <h3 className="flex h-8 items-center gap-2 border-b border-line font-medium">
      <Icon name={group.icon} className="text-ink-2" />
      <span className="flex-1">{group.label}</span>
      <span className="text-label font-normal text-ink-3">{group.reports.length}</span>
    </h3>
    {reports.map((report) => (
      <CategoryRow key={report.id} report={report} pins={pins} />
    ))}
  </section>
);

function CategoryRow({ report, pins }: { report: ReportCatalogEntry; pins: ReportPins }) {
  const navigate = useNavigate();
  const { name, route, reason } = report;
  return (
    <div className="group relative">
      <PlainButton
        data-kb-row=""
        aria-disabled={!route || undefined}
        title={route ? undefined : (reason ?? translate("reports.notBuilt"))}
        className="menu-row h-7 pr-8"
        onClick={() => {
          if (route) void navigate(route);
        }}
        guide="reports.hub.report-row"
      >
        <span className="truncate">{name}</span>
      </PlainButton>
      {route && <PinToggle report={report} pins={pins} />}
    </div>
  );
}

/** A star that is not set shows only where the pointer or the focus is. */
function PinToggle({ report, pins }: { report: ReportCatalogEntry; pins: ReportPins }) {
  const isPinned = pins.isPinned(report.id);
  const label = translate(isPinned ? "reports.hub.unpin" : "reports.hub.pin");
  return (
    <PlainButton
      title={label}
      aria-label={`${label}: ${report.name}`}
      aria-pressed={isPinned}
      className={classList(
        "absolute inset-y-0 right-1 my-auto inline-flex size-6 items-center justify-center rounded-(--radius-sm) text-ink-3 hover:bg-press hover:text-ink",
        !isPinned && "opacity-0 group-hover:opacity-100 focus-visible:opacity-100",
      )}
      onClick={() => pins.togglePin(report.id)}
      guide="reports.hub.pin-toggle"
    >
      <Icon name={isPinned ? "starFilled" : "star"} />
    </PlainButton>
  );
}

import { useState } from "react";
import { useNavigate } from "react-router";
import { chartOfAccountsSections } from "#shared/accounting/chart-of-accounts.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { useRead } from "#ui/data/reads.ts";
import { useExport } from "#ui/export/use-export.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { financialYearStartOf } from "#ui/kit/dates/calendar-days.ts";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { useSought } from "#ui/kit/list/list-state.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { TableBones, TableScroll } from "#ui/kit/list/table.tsx";
import { ToggleChip } from "#ui/kit/list/toggle-chip.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ACCOUNT_TYPE_LABELS } from "../labels.ts";
import { beginsEachYear } from "../ledgers/rows.ts";
import { AccountDialog } from "./account-dialog.tsx";
import { ChartTable, chartExport, sideText } from "./chart-table.tsx";
import { GroupRail } from "./group-rail.tsx";
import { type AccountTypeGroup, CHART_SECTION_TYPE_ORDER, groupTotals, isOfGroup } from "./groups.ts";

const groupBalanceText = ({ balance, direction, isUnusual }: ReturnType<typeof groupTotals>) =>
  formatRupees(balance) + (isUnusual ? ` ${sideText(direction)}` : "");

/** Every account of the shop's books, under its group. */
export function ChartOfAccountsScreen() {
  const navigate = useNavigate();
  const exportFile = useExport();
  const canManage = usePermission("accounting.account.manage");
  const [group, setGroup] = useState<AccountTypeGroup | null>(null);
  const [search, setSearch] = useState("");
  const [includeInactive, setIncludeInactive] = useState(false);
  const [edited, edit] = useState<AccountWithBalance | null>(null);

  const sought = useSought(search);
  const read = useRead(api.accounting.accounts, {
    ...(sought && { search: sought }),
    ...(includeInactive && { includeInactive }),
  });
  const list = useAnswer(null, read);
  const { data: shown, isPending, isError, error, refetch } = list;
  const accounts = shown?.items ?? [];
  const summary = useRead(api.accounting.accountsSummary).data;
  const activeCount = summary?.activeCount ?? "-";
  usePageHeader({
    title: translate("accounting.coa.title"),
    meta: summary && `${activeCount} ${translate("accounting.coa.accountsCount")}`,
  });

  const sections = chartOfAccountsSections(
    accounts.filter(({ type }) => isOfGroup(type, group)),
    CHART_SECTION_TYPE_ORDER,
  );
  return (
    <div className="flex min-h-0 flex-1">
      <GroupRail summary={summary} group={group} onGroup={setGroup} />
      <section className="flex min-w-0 flex-1 flex-col">
        <header className="flex h-15 flex-none items-center gap-4 px-4">
          <div className="min-w-0 flex-1">
            <h2 className="text-title font-semibold">
              {group ? ACCOUNT_TYPE_LABELS[group] : translate("accounting.coa.allAccounts")}
            </h2>
            <p className="truncate text-label text-ink-3">{translate("accounting.coa.blurb")}</p>
          </div>
          <div className={classList("text-right", !summary && "invisible")}>
            <div className="text-figure leading-6 font-semibold">
              {group ? groupBalanceText(groupTotals(summary, group)) : activeCount}
            </div>
            <div className="text-label text-ink-3">{translate("accounting.coa.activeAccounts")}</div>
          </div>
        </header>
        <ListFilterBar>
          <ListSearchBox
            value={search}
            onChange={setSearch}
            label={translate("accounting.coa.searchPlaceholder")}
            guide="accounting.coa.search"
          />
          <ToggleChip
            label={translate(includeInactive ? "accounting.coa.hideInactive" : "accounting.coa.showInactive")}
            active={includeInactive}
            onClick={() => setIncludeInactive(!includeInactive)}
            guide="accounting.coa.show-inactive"
          />
          <span className="flex-1" />
          <ExportButton
            right="accounting.export"
            size="tool"
            disabled={accounts.length === 0}
            list={list}
            onExport={(format) => void exportFile(format, chartExport(accounts, sought))}
            guide="accounting.coa.export"
          />
          {canManage && (
            <ListCreateButton
              label={translate("accounting.coa.addAccount")}
              onClick={() => void navigate(ACCOUNTING_ROUTES.accountNewOf("other"))}
              guide="accounting.coa.add-account"
            />
          )}
        </ListFilterBar>
        {isPending && <TableBones />}
        {isError && !shown && (
          <LoadFailed title={translate("accounting.coa.loadError")} error={error} refetch={refetch} />
        )}
        {shown && sections.length === 0 && <ListNotice title={translate("accounting.coa.empty")} />}
        {sections.length > 0 && (
          <TableScroll className="@container flex-1">
            <ChartTable
              sections={sections}
              onEdit={canManage ? edit : undefined}
              onLedger={({ id, type }) => {
                // From the day on which its balance here begins.
                const from = beginsEachYear(type) ? financialYearStartOf(businessToday()) : undefined;
                void navigate(ACCOUNTING_ROUTES.ledgerFor(id, from));
              }}
            />
          </TableScroll>
        )}
      </section>
      {edited && <AccountDialog key={edited.id} account={edited} onClose={() => edit(null)} />}
    </div>
  );
}

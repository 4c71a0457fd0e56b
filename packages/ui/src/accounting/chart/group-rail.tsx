/*
 * Draws the rail beside the chart, where one group of account types or all accounts can be chosen.
 * The choice is held by the parent: the rail marks the current group and reports clicks through
 * onGroup. Figures come from the summary by way of groupTotals, which folds several account types
 * into one entry where needed. Until the summary is there the entries stay usable, but the balance
 * check is withheld.
 */
import { Fragment } from "react";
import type { AccountsSummary } from "#shared/reports/accounting-overview.ts";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { leadToShown } from "#ui/kit/record/beside-list.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { ACCOUNT_TYPE_LABELS } from "../labels.ts";
import { RailButton } from "../rail-button.tsx";
import { sideText } from "./chart-table.tsx";
import { ACCOUNT_TYPE_GROUPS, type AccountTypeGroup, groupTotals } from "./groups.ts";

/**
 * The rail keeps no state, so a click shows no effect until the parent passes the new group back.
 */
interface GroupRailProps {
  /**
   * Undefined while there are no figures: the count of all accounts shows a dash and the groups
   * are marked unknown.
   */
  summary: AccountsSummary | undefined;
  /** Null for all accounts. */
  group: AccountTypeGroup | null;
  /**
   * Receives null when the entry for all accounts is chosen.
   */
  onGroup: (group: AccountTypeGroup | null) => void;
}

/**
 * Object.keys yields plain strings, so the type guard is there to win back the key type; it drops
 * nothing. The order of the rail is the order in which ACCOUNT_TYPE_GROUPS is written.
 */
const ACCOUNT_GROUPS = Object.keys(ACCOUNT_TYPE_GROUPS).filter(
  (key): key is AccountTypeGroup => key in ACCOUNT_TYPE_GROUPS,
);

/** The kinds of account with what stands on them, and whether the books balance. */
export function GroupRail({ summary, group, onGroup }: GroupRailProps) {
  return (
    <aside onKeyDown={leadToShown} className="flex w-60 flex-none flex-col border-r border-line">
      <h2 className="flex h-11 flex-none items-center px-4 text-read font-semibold">
        {translate("accounting.coa.groupsTitle")}
      </h2>
      <div className="min-h-0 flex-1 overflow-y-auto border-t border-line">
        <RailButton
          label={translate("accounting.coa.allAccounts")}
          sub={`${ACCOUNT_GROUPS.length} ${translate("accounting.coa.typesCount")}`}
          value={String(summary?.activeCount ?? "-")}
          active={group === null}
          onClick={() => onGroup(null)}
          guide="accounting.coa.rail-all"
        />
        {ACCOUNT_GROUPS.map((key) => {
          // The side is printed just when it is the unusual one for the group. Expenses of 500.00
          // on the credit side get a Cr, while the same sum on the debit side stands bare.
          const { count, balance, direction, isUnusual } = groupTotals(summary, key);
          // The rule after equity parts assets, liabilities and equity from income and costs, and
          // relies on equity being the last of the first three.
          return (
            <Fragment key={key}>
              <RailButton
                label={ACCOUNT_TYPE_LABELS[key]}
                sub={pluralize(
                  count,
                  translate("accounting.coa.accountSuffix"),
                  translate("accounting.coa.accountsSuffix"),
                )}
                value={formatRupeesRounded(balance) + (isUnusual ? ` ${sideText(direction)}` : "")}
                active={group === key}
                onClick={() => onGroup(key)}
                isUnknown={!summary}
                guide={`accounting.coa.rail-${key}`}
              />
              {key === "equity" && <hr className="border-line" />}
            </Fragment>
          );
        })}
      </div>
      {summary && <BalanceCheck isBalanced={summary.isBalanced} />}
    </aside>
  );
}

/**
 * The status role lets screen readers announce the result. Text, icon and colour all follow the
 * one flag, so the verdict does not rest on colour alone.
 */
const BalanceCheck = ({ isBalanced }: { isBalanced: boolean }) => (
  <div
    role="status"
    className="flex flex-none gap-2 border-t border-line bg-sunken px-4 py-2 text-label text-ink-3"
    {...guideId("accounting.coa.balance-check")}
  >
    <Icon
      name={isBalanced ? "check" : "alertCircle"}
      className={isBalanced ? "text-success-ink" : "text-danger-ink"}
    />
    <span>
      <span className={classList("block font-medium", isBalanced ? "text-success-ink" : "text-danger-ink")}>
        {translate("accounting.coa.booksAre")}{" "}
        {translate(isBalanced ? "accounting.coa.balanced" : "accounting.coa.unbalanced")}
      </span>
      {translate("accounting.coa.equation")}
    </span>
  </div>
);

/*
 * Condenses the state of the books into one status line: a coloured verdict, the number of entries
 * in the period and the number still unposted. The verdict is picked from a fixed table by two
 * fields of the overview, and the counts are printed whatever the verdict is.
 */
import type { AccountingOverview } from "#shared/reports/accounting-overview.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCount } from "#ui/lib/money-format.ts";

type Health = Pick<AccountingOverview, "isBalanced" | "unpostedCount" | "entryCount">;

/**
 * A new state needs an entry here and a branch in stateOf, which alone chooses among them.
 */
const STATES = {
  unbalanced: { text: "accounting.statusNotBalanced", tone: "text-danger-ink", icon: "alertCircle" },
  unposted: { text: "accounting.statusUnposted", tone: "text-warning-ink", icon: "alertCircle" },
  balanced: { text: "accounting.statusBalanced", tone: "text-success-ink", icon: "check" },
} as const;

/**
 * Balance is tested first, so unposted entries decide the verdict only once the books balance:
 * balanced with 2 unposted gives the warning, not the check mark.
 */
const stateOf = ({ isBalanced, unpostedCount }: Health) =>
  !isBalanced ? STATES.unbalanced : unpostedCount > 0 ? STATES.unposted : STATES.balanced;

/** Whether the books can be trusted as they stand. */
export function BooksHealth(health: Health) {
  const { text, tone, icon } = stateOf(health);
  const { entryCount, unpostedCount } = health;
  return (
    <div
      role="status"
      className="flex items-center gap-3 text-label text-ink-3"
      {...guideId("accounting.hub.health-banner")}
    >
      <span className={classList("flex items-center gap-1.5 font-medium", tone)}>
        <Icon name={icon} />
        {translate(text)}
      </span>
      <span>
        {formatCount(entryCount)} {translate("accounting.entriesThisPeriod")}
      </span>
      <span className={classList(unpostedCount > 0 && "font-medium text-warning-ink")}>
        {formatCount(unpostedCount)} {translate("accounting.unposted")}
      </span>
    </div>
  );
}

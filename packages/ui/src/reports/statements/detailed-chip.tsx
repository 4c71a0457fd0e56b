import { translate } from "#ui/i18n/translate.ts";
import { ToggleChip } from "#ui/kit/list/toggle-chip.tsx";
import type { StatementTree } from "./use-statement.ts";

/** Opens all groups of a statement at once. */
export const DetailedChip = ({ tree, guide }: { tree: StatementTree; guide: string }) => (
  <ToggleChip
    icon="acctLedgerLines"
    label={translate("reports.statement.detailed")}
    active={tree.isDetailed}
    onClick={tree.toggleDetailed}
    guide={guide}
  />
);

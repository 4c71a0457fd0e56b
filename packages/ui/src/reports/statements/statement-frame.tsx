import type { ComponentProps, ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleChip } from "#ui/kit/list/toggle-chip.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import { ReportBody, TableCard } from "../frame/table-card.tsx";
import type { StatementTree } from "./use-statement.ts";

interface StatementFrameProps<Statement>
  extends Omit<ComponentProps<typeof ReportFrame>, "isCurrent" | "children"> {
  read: ComponentProps<typeof ReportBody<Statement>>["read"];
  children: (answer: Statement) => ReactNode;
}

/** A statement of the books. The last one stays in sight while another is on its way. */
export const StatementFrame = <Statement,>({ read, children, ...frame }: StatementFrameProps<Statement>) => (
  <ReportFrame {...frame} isCurrent={read.isCurrent}>
    <ReportBody read={read} keepsLast>
      {(answer) => <TableCard guide={`${frame.guide}.statement`}>{children(answer)}</TableCard>}
    </ReportBody>
  </ReportFrame>
);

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

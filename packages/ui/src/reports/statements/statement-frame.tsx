import type { ComponentProps, ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleChip } from "#ui/kit/list/toggle-chip.tsx";
import type { ExportTable } from "#ui/lib/export-table.ts";
import { ReportFrame } from "../frame/report-frame.tsx";
import { ReportBody, TableCard } from "../frame/table-card.tsx";
import { BalanceCheckChip, BranchScopeNote } from "./notices.tsx";
import type { StatementTree } from "./use-statement.ts";

interface StatementFrameProps<Statement>
  extends Pick<ComponentProps<typeof ReportFrame>, "title" | "subtitle" | "controls" | "guide"> {
  /** Of its file. */
  name: string;
  read: ComponentProps<typeof ReportBody<Statement>>["read"];
  table: (answer: Statement) => ExportTable;
  figures: (answer: Statement) => ReactNode;
  /** Whether the books of the whole business come out even. */
  check?: (answer: Statement) => Omit<ComponentProps<typeof BalanceCheckChip>, "guide"> & { guide?: string };
  children: (answer: Statement) => ReactNode;
}

/** A statement of the books. The last one stays in sight while another is on its way. */
export function StatementFrame<Statement>(props: StatementFrameProps<Statement>) {
  const { name, read, table, figures, controls, check, children, ...frame } = props;
  const { data, isCurrent } = read;
  return (
    <ReportFrame
      {...frame}
      file={data && (() => ({ fileBase: name, table: table(data) }))}
      controls={
        <>
          {controls}
          {check && isCurrent && data && (
            <BalanceCheckChip guide={`${frame.guide}.balance-check`} {...check(data)} />
          )}
        </>
      }
      summary={
        <>
          {check && <BranchScopeNote guide={`${frame.guide}.branch-scope`} />}
          {data && figures(data)}
        </>
      }
      isCurrent={isCurrent}
    >
      <ReportBody read={read} keepsLast>
        {(answer) => <TableCard guide={`${frame.guide}.statement`}>{children(answer)}</TableCard>}
      </ReportBody>
    </ReportFrame>
  );
}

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

/*
 * Sets a statement into a report page: the export file, controls, notices, headline figures and
 * the table, all fed by one read. StatementFrame hands the answer of that read to the caller's
 * callbacks, which turn it into each of these pieces. The outcome of the check is worked out once
 * per render and used twice, as a chip among the controls and as a warning above the figures.
 */
import type { ComponentProps, ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleChip } from "#ui/kit/list/toggle-chip.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import type { ExportTable } from "#ui/lib/export-table.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ReportFrame } from "../frame/report-frame.tsx";
import { ReportBody, TableCard } from "../frame/table-card.tsx";
import { BalanceCheckChip, BranchScopeNote } from "./notices.tsx";
import type { StatementTree } from "./use-statement.ts";

interface Check {
  balanced: boolean;
  label: string;
  /**
   * The warning appears only when this is given and the sides disagree; a check without it shows
   * just the chip.
   */
  difference?: string;
  /** Of what it says, and of its warning. */
  guides?: readonly [string, string];
}

interface StatementFrameProps<Statement>
  extends Pick<ComponentProps<typeof ReportFrame>, "title" | "subtitle" | "controls" | "guide"> {
  /** Of its file. */
  name: string;
  read: ComponentProps<typeof ReportBody<Statement>>["read"];
  /**
   * Wrapped in a function for the frame, so drawing the page does not itself build the export.
   */
  table: (answer: Statement) => ExportTable;
  figures: (answer: Statement) => ReactNode;
  /** Whether the books of the whole business come out even. */
  check?: (answer: Statement) => Check;
  children: (answer: Statement) => ReactNode;
}

/** A statement of the books. The last one stays in sight while another is on its way. */
export function StatementFrame<Statement>(props: StatementFrameProps<Statement>) {
  // The guide stays in `frame` because ReportFrame needs it too, besides being the prefix of the
  // guide ids below.
  const { name, read, table, figures, controls, check, children, ...frame } = props;
  // While a newer answer is on its way the figures still show the last one, but the chip is held
  // back until the answer is current.
  const { data, isCurrent } = read;
  // Undefined before the first answer or when the statement has no check, and then neither chip
  // nor warning is drawn.
  const checked = data && check?.(data);
  // The first name goes to the chip and the second to the warning, each after the frame's guide
  // and a dot.
  const [said, warned] = checked?.guides ?? ["balance-check", "imbalance-banner"];
  return (
    <ReportFrame
      {...frame}
      file={data && (() => ({ fileBase: name, table: table(data) }))}
      controls={
        <>
          {controls}
          {checked && isCurrent && (
            <BalanceCheckChip
              balanced={checked.balanced}
              label={checked.label}
              guide={`${frame.guide}.${said}`}
            />
          )}
        </>
      }
      summary={
        <>
          {check && <BranchScopeNote guide={`${frame.guide}.branch-scope`} />}
          {checked?.difference && !checked.balanced && (
            <div {...guideId(`${frame.guide}.${warned}`)}>
              <Note tone="danger">
                <p className="font-semibold">{checked.label}</p>
                {translate("reports.bs.difference")}: {formatRupees(checked.difference)}.{" "}
                {translate("reports.bs.imbalanceHelp")}
              </Note>
            </div>
          )}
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

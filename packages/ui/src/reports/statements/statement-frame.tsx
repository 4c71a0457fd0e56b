import type { ComponentProps, ReactNode } from "react";
import { ReportFrame } from "../frame/report-frame.tsx";
import { ReportBody, TableCard } from "../frame/table-card.tsx";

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

import type { ReactNode } from "react";
import type { InsightWindow } from "#shared/reports/insights.ts";
import type { PeriodQuery } from "#shared/reports/periods.ts";
import { isForbiddenError } from "#ui/api/errors.ts";
import { FiguresFailed, FiguresLoading } from "#ui/figures/read-state.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";

/** What the frame of the detail pages gives to each of them. */
export interface DetailProps {
  query: PeriodQuery;
  /** The bar above the figures, once more when their days are known. */
  toolbar: (window?: InsightWindow) => ReactNode;
}

interface Read<Answer> {
  data: Answer | undefined;
  error: Error | null;
  isPending: boolean;
  refetch: () => unknown;
}

interface InsightQueryStateProps<Answer> {
  toolbar?: ReactNode;
  query: Read<Answer>;
  children: (answer: Answer) => ReactNode;
}

/** An insight page with its figures, or why they are not there. */
export const InsightQueryState = <Answer,>({ toolbar, ...figures }: InsightQueryStateProps<Answer>) => (
  <>
    {toolbar}
    <Figures {...figures} />
  </>
);

function Figures<Answer>({ query, children }: InsightQueryStateProps<Answer>) {
  const { data, error, isPending, refetch } = query;
  if (isForbiddenError(error)) return <CenteredNotice message="insights.noPermission" />;
  if (isPending) return <FiguresLoading />;
  if (error || data === undefined) {
    return <FiguresFailed message={translate("insights.loadError")} onRetry={refetch} />;
  }
  return <div className="min-h-0 flex-1 overflow-y-auto">{children(data)}</div>;
}

/** Two sections side by side, where there is room. */
export const SectionPair = ({ children }: { children: ReactNode }) => (
  <div className="grid border-b border-line lg:grid-cols-2 lg:*:not-first:border-l lg:*:not-first:border-line">
    {children}
  </div>
);

export const NoSalesNote = () => <p className="px-4 py-8 text-ink-3">{translate("analytics.noSales")}</p>;

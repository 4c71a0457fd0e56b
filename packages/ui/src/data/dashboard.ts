import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import type { DashboardDetailKind } from "#shared/reports/dashboard-details.ts";
import type { PeriodQuery } from "#shared/reports/periods.ts";
import { shopTime } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatHeaderDate, formatTimeOfDay } from "#ui/kit/dates/shown-dates.ts";
import { useRead } from "./reads.ts";

const REFRESH_MS = 5 * 60_000;

export const useDashboardDetail = <Kind extends DashboardDetailKind>(kind: Kind, query: PeriodQuery) =>
  useRead(api.dashboard.detail<Kind>, kind, query);

/**
 * "Friday, 1 January 2027 · As of 2:05 pm". A dashboard stands open all day: its figures are read again from time to
 * time, and where that fails they say how old they are.
 */
export function useFiguresTime(readAt: number): string {
  const queryClient = useQueryClient();
  useEffect(() => {
    const readAgain = () => void queryClient.refetchQueries({ type: "active", stale: true });
    const timer = setInterval(readAgain, REFRESH_MS);
    return () => clearInterval(timer);
  }, [queryClient]);
  if (!readAt) return formatHeaderDate();
  const at = shopTime(readAt);
  return `${formatHeaderDate(at)} · ${translate("analytics.asOf")} ${formatTimeOfDay(at.toISOString())}`;
}

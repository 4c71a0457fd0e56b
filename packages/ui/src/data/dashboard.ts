import { useQuery } from "@tanstack/react-query";
import type { DashboardDetailKind } from "#shared/reports/dashboard-details.ts";
import type { PeriodQuery } from "#shared/reports/periods.ts";
import { api } from "#ui/api/endpoints.ts";

export const DASHBOARD_STALE_MS = 60_000;

/** Whatever changes sales or dues refreshes everything under "dashboard". */
export const DASHBOARD_QUERY_KEYS = {
  summary: (query: PeriodQuery) => ["dashboard", "summary", query],
  detail: (kind: DashboardDetailKind, query: PeriodQuery) => ["dashboard", "detail", kind, query],
  shift: ["dashboard", "shift"],
} as const;

export const useDashboardSummary = (query: PeriodQuery) =>
  useQuery({
    queryKey: DASHBOARD_QUERY_KEYS.summary(query),
    staleTime: DASHBOARD_STALE_MS,
    queryFn: () => api.dashboard.summary(query),
  });

export const useDashboardDetail = <Kind extends DashboardDetailKind>(
  kind: Kind,
  query: PeriodQuery,
  { enabled = true } = {},
) =>
  useQuery({
    queryKey: DASHBOARD_QUERY_KEYS.detail(kind, query),
    enabled,
    staleTime: DASHBOARD_STALE_MS,
    queryFn: () => api.dashboard.detail(kind, query),
  });

/** The counter staff's own day. */
export const useShiftDashboard = () =>
  useQuery({
    queryKey: DASHBOARD_QUERY_KEYS.shift,
    staleTime: DASHBOARD_STALE_MS,
    queryFn: api.dashboard.shift,
  });

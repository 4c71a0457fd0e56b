import { useEffect } from "react";
import { Outlet, useLocation } from "react-router";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { useRefreshSession } from "#ui/session/me.ts";
import { type Closed, usePlaceChecker } from "#ui/session/places.ts";

const REASONS = {
  module: "features.unavailable",
  right: "features.noRight",
  branch: "features.otherBranch",
} as const satisfies Record<Closed, TextKey>;

/** The screen in front, or why it stays closed: before anything can be typed into it. */
export function FeatureGate() {
  const { pathname } = useLocation();
  const closed = usePlaceChecker()(pathname);
  return closed === null ? <Outlet /> : <ClosedPlace key={pathname} reason={closed} />;
}

function ClosedPlace({ reason }: { reason: Closed }) {
  const refreshSession = useRefreshSession();
  // Whoever asked for access may have it by now.
  useEffect(() => void refreshSession(), [refreshSession]);
  return <CenteredNotice message={REASONS[reason]} />;
}

import { useEffect } from "react";
import { Outlet, useLocation } from "react-router";
import { usePinBranchView } from "#ui/data/use-pin-branch-view.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { useRefreshSession } from "#ui/session/me.ts";
import { useLackingRight } from "#ui/session/permissions.ts";
import { type Closed, placeNeeds, useOwnBranchLabel, usePlaceChecker } from "#ui/session/places.ts";

const REASONS = {
  module: "features.unavailable",
  right: "features.noRight",
  branch: "features.otherBranch",
  closedBranch: "features.closedBranch",
} as const satisfies Record<Closed, TextKey>;

/**
 * The screen in front, or why it stays closed: before anything can be typed into it. What is written for the counter's own
 * branch is written with that one in view.
 */
export function FeatureGate() {
  const { pathname, search } = useLocation();
  const path = pathname + search;
  const closed = usePlaceChecker()(path);
  const { isAtCounter = false, keepsView } = placeNeeds(path);
  usePinBranchView(closed === null && isAtCounter && !keepsView);
  return closed === null ? <Outlet /> : <ClosedPlace key={pathname} path={path} reason={closed} />;
}

function ClosedPlace({ path, reason }: { path: string; reason: Closed }) {
  const refreshSession = useRefreshSession();
  const branch = useOwnBranchLabel();
  // The right may have been given since the person signed in.
  useEffect(() => void refreshSession(), [refreshSession]);
  const right = useLackingRight(placeNeeds(path).rights?.flat() ?? []);
  const message = reason === "right" && right ? "features.missingRight" : REASONS[reason];
  return <CenteredNotice message={message} values={{ branch, right: right ?? "" }} />;
}

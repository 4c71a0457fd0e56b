import { Outlet, useLocation } from "react-router";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { type Closed, usePlaceChecker } from "#ui/session/places.ts";

const REASONS = {
  module: "features.unavailable",
  right: "features.noRight",
  branch: "features.otherBranch",
} as const satisfies Record<Closed, TextKey>;

/** The screen in front, or why it stays closed: before anything can be typed into it. */
export function FeatureGate() {
  const closed = usePlaceChecker()(useLocation().pathname);
  if (closed === null) return <Outlet />;
  return <CenteredNotice message={REASONS[closed]} />;
}

import { Outlet, useLocation } from "react-router";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { usePlaceChecker } from "#ui/session/places.ts";

/** The screen in front, or why it stays closed: before anything can be typed into it. */
export function FeatureGate() {
  const closed = usePlaceChecker()(useLocation().pathname);
  if (closed === null) return <Outlet />;
  return <CenteredNotice message={closed === "module" ? "features.unavailable" : "features.noRight"} />;
}

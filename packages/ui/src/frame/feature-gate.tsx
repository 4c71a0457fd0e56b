import { Outlet, useLocation } from "react-router";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { useModuleChecker } from "#ui/session/modules.ts";
import { routeModule } from "./route-module.ts";

/** The screen in front, unless the shop has switched its module off. */
export function FeatureGate() {
  const hasModule = useModuleChecker();
  const { pathname } = useLocation();
  return hasModule(routeModule(pathname)) ? <Outlet /> : <CenteredNotice message="features.unavailable" />;
}

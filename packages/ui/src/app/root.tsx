/*
 * Sets the crash boundary outside the providers, so that it covers them too, and hands the router
 * to the called screen as a prop, since that stands beside the RouterProvider and not under it.
 */
import { type DataRouter, RouterProvider } from "react-router";
import { CrashBoundary } from "#ui/kit/overlay/crash.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { CalledScreen } from "./called-screen.tsx";
import { AppProviders } from "./providers.tsx";

export function AppRoot({ platform, router }: { platform: Platform; router: DataRouter }) {
  return (
    <CrashBoundary>
      <AppProviders platform={platform}>
        <RouterProvider router={router} />
        <CalledScreen router={router} />
      </AppProviders>
    </CrashBoundary>
  );
}

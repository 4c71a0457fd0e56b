/*
 * Lays the shared context around the screens, outermost first: the platform, then the query cache,
 * then the toasts. The three gates enclose only the screens, upgrade before pairing before first
 * run. The hosts and watchers stand beside the gates, so they stay mounted whatever a gate draws
 * in place of its children.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import { DeviceStateWatcher } from "#ui/data/device-state.ts";
import { createQueryClient } from "#ui/data/query-client.ts";
import { SavedFileNotice } from "#ui/export/saved-file-notice.tsx";
import { EnterKeyNavigator } from "#ui/kit/fields/enter-key-navigator.tsx";
import { ScanGuard } from "#ui/kit/fields/scan-guard.tsx";
import { QuestionHost } from "#ui/kit/overlay/question-host.tsx";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { NativeSelectHost } from "#ui/kit/popover/native-select-host.tsx";
import { useUiZoom } from "#ui/kit/theme/use-ui-zoom.ts";
import { PlatformProvider } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { PrintHost } from "#ui/printing/print-host.tsx";
import { SessionChangeWatcher } from "#ui/session/session-change-watcher.tsx";
import { FirstRunGate } from "./gates/first-run-gate.tsx";
import { PairingGate } from "./gates/pairing-gate.tsx";
import { UpgradeGate } from "./gates/upgrade-gate.tsx";
import { ServerWatch } from "./server-watch.tsx";

/** What every screen finds around it. */
export function AppProviders({ platform, children }: { platform: Platform; children: ReactNode }) {
  // The function itself is passed, so React calls it on the first render only. A client built anew
  // on each render would drop the cache every time.
  const [queryClient] = useState(createQueryClient);
  // The platform goes in as an argument because this component stands outside the provider it
  // draws.
  useUiZoom(platform);
  return (
    <PlatformProvider platform={platform}>
      <QueryClientProvider client={queryClient}>
        <ServerWatch />
        <DeviceStateWatcher />
        <ToastProvider>
          <UpgradeGate>
            <PairingGate>
              <FirstRunGate>{children}</FirstRunGate>
            </PairingGate>
          </UpgradeGate>
          <NativeSelectHost />
          <EnterKeyNavigator />
          <ScanGuard />
          <SessionChangeWatcher />
          <PrintHost />
          <QuestionHost />
          <SavedFileNotice />
        </ToastProvider>
      </QueryClientProvider>
    </PlatformProvider>
  );
}

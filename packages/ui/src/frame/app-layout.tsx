import type { ReactNode } from "react";
import { SetPasswordPrompt } from "#ui/auth/set-password-prompt.tsx";
import { GlobalShortcuts } from "#ui/billing/handoff/global-shortcuts.ts";
import { BannerHost } from "./banner-host.tsx";
import { FeatureGate } from "./feature-gate.tsx";
import { NotificationFeedWatcher } from "./notifications/feed-watcher.ts";
import { BannerSuppressionProvider, PageHeaderProvider } from "./page-header.tsx";
import { CommandPalette } from "./search/command-palette.tsx";
import { Sidebar } from "./sidebar/sidebar.tsx";
import { useSidebarHidden } from "./sidebar-store.ts";
import { TopBar } from "./top-bar/top-bar.tsx";

/** The frame of every signed-in screen; `rail` stands between the navigation and the screen. */
export function AppLayout({ rail }: { rail?: ReactNode }) {
  const isSidebarHidden = useSidebarHidden();
  return (
    <PageHeaderProvider>
      <NotificationFeedWatcher />
      <BannerSuppressionProvider>
        <div className="flex h-dvh overflow-hidden">
          {!isSidebarHidden && <Sidebar />}
          {rail}
          <div className="flex min-w-0 flex-1 flex-col">
            <BannerHost />
            <TopBar />
            <main className="flex min-h-0 flex-1 flex-col overflow-hidden">
              <FeatureGate />
            </main>
          </div>
        </div>
        <CommandPalette />
        <GlobalShortcuts />
        <SetPasswordPrompt />
      </BannerSuppressionProvider>
    </PageHeaderProvider>
  );
}

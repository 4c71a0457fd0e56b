import { memo } from "react";
import { ConnectionPill } from "#ui/frame/top-bar/connection-pill.tsx";
import { ThemeToggle } from "#ui/frame/top-bar/theme-toggle.tsx";
import { useEditionCapability } from "#ui/session/modules.ts";
import { BillingModeSwitch, type BillingModeSwitchProps } from "./billing-mode-switch.tsx";
import { OfflineSyncBadge } from "./offline-sync-badge.tsx";

/** At the right end of every billing screen's strip. */
export const BillingCornerControls = memo(function BillingCornerControls(props: BillingModeSwitchProps) {
  const hasCloudSync = useEditionCapability("cloudSync");
  return (
    <div className="ml-auto flex flex-none items-center gap-2 px-3">
      <BillingModeSwitch {...props} />
      <OfflineSyncBadge />
      {hasCloudSync && <ConnectionPill guide="billing.tabs.conn-pill" />}
      <ThemeToggle guide="billing.tabs.theme-btn" />
    </div>
  );
});

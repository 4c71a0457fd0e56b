import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "./class-list.ts";

interface NeedsConnectionProps {
  children: ReactNode;
  /** True while the counter is offline. */
  active?: boolean;
  className?: string;
  reason?: string;
}

/** Switches off controls that need the shop's server, and says why. */
export function NeedsConnection({
  children,
  active = true,
  className,
  reason = translate("common.offlineMode.needsConnection"),
}: NeedsConnectionProps) {
  if (!active) return children;
  return (
    <span title={reason} className={classList("relative inline-flex cursor-not-allowed", className)}>
      <span className="sr-only">{reason}</span>
      <span inert className="contents *:opacity-45">
        {children}
      </span>
    </span>
  );
}

/** Says that a screen shows the counter's own data. */
export function OfflineBanner({ message, className }: { message: string; className?: string }) {
  return (
    <div
      role="status"
      className={classList(
        "flex w-full items-center gap-2 bg-warning-soft px-4 py-2 text-body text-warning-ink",
        className,
      )}
    >
      <Icon name="wifiOff" />
      {message}
    </div>
  );
}

import { useState } from "react";
import type { FormerShopDocuments, SyncStatus } from "#shared/sync/device-state.ts";
import { useDevice } from "#ui/data/device-state.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { pendingAge } from "./pending-age.ts";

const WaitingDocuments = onDemand(async () => (await import("./waiting-documents.tsx")).WaitingDocuments);

/** From this age on, waiting documents are a sign that something is wrong with the connection. */
const SYNC_STALE_HOURS = 24;

const TONES = { muted: "text-ink-2", warning: "text-warning-ink", error: "text-danger-ink" };

interface SyncBadgePillProps {
  tone: keyof typeof TONES;
  icon: IconName;
  label: string;
  title: string;
  suffix?: string | null;
}

const SyncBadgePill = ({ tone, icon, label, title, suffix }: SyncBadgePillProps) => (
  <span
    title={title}
    className={classList("inline-flex items-center gap-1.5 text-label font-medium", TONES[tone])}
  >
    <Icon name={icon} />
    <span className="first-letter:uppercase">{label}</span>
    {suffix && <span className="font-normal">· {suffix}</span>}
  </span>
);

const counted = (count: number, one: TextKey, many: TextKey) =>
  count === 1 ? translate(one) : translate(many, { count });

/** Counts what was made on this counter and has not reached the server yet, and opens it; nothing when all of it has. */
export function OfflineSyncBadge() {
  const sync = useDevice(({ sync: { outbox, signInNeeded } }) => ({ outbox, signInNeeded }));
  const [isOpen, setOpen] = useState(false);
  const pill = sync && pillOf(sync);
  return (
    <>
      {pill && (
        <button
          type="button"
          className="flex h-7 flex-none items-center rounded-(--radius) px-1.5 hover:bg-hover"
          onClick={() => setOpen(true)}
          {...guideId("nav.topbar.sync-badge")}
        >
          {pill}
        </button>
      )}
      {/* It stays open when the last one has arrived. */}
      {isOpen && <WaitingDocuments onClose={() => setOpen(false)} />}
    </>
  );
}

function pillOf({ outbox, signInNeeded }: Pick<SyncStatus, "outbox" | "signInNeeded">) {
  const { pending, quarantined, setAside = [], heldBack, forFormerShops = [] } = outbox;
  if (quarantined > 0) {
    const reasons = setAside.map(({ number, reason }) => `${number ?? "-"}: ${reason}`);
    return (
      <SyncBadgePill
        tone="error"
        icon="alertCircle"
        label={counted(
          quarantined,
          "billing.offline.badge.quarantinedOne",
          "billing.offline.badge.quarantined",
        )}
        title={[translate("billing.offline.badge.titleQuarantined"), ...reasons].join("\n")}
      />
    );
  }

  const label = counted(pending, "billing.offline.badge.pendingOne", "billing.offline.badge.pending");
  if (signInNeeded) {
    const whatHelps = translate("billing.offline.badge.signInNeeded");
    return (
      <SyncBadgePill
        tone="warning"
        icon="alertCircle"
        label={pending ? label : whatHelps}
        suffix={pending ? whatHelps : null}
        title={translate("billing.offline.badge.titleSignInNeeded")}
      />
    );
  }
  if (pending === 0) return formerShopsPill(forFormerShops);
  if (heldBack) {
    return (
      <SyncBadgePill
        tone="warning"
        icon="alertCircle"
        label={label}
        suffix={translate("billing.offline.badge.heldBack")}
        title={translate("billing.offline.badge.titleHeldBack", { reason: heldBack })}
      />
    );
  }

  const age = pendingAge(outbox.oldestPendingAt);
  if (!age || age.hours < SYNC_STALE_HOURS) {
    const title = translate("billing.offline.badge.titlePending");
    return <SyncBadgePill tone="muted" icon="repeat" label={label} title={title} />;
  }
  const stale = translate("billing.offline.badge.titleStale");
  return (
    <SyncBadgePill
      tone="warning"
      icon="wifiOff"
      label={label}
      title={fillPlaceholders(stale, { since: age.label })}
      suffix={age.label}
    />
  );
}

/** What waits for a shop to which this counter belonged before. */
function formerShopsPill(documents: readonly FormerShopDocuments[]) {
  const count = documents.reduce((sum, { numbers }) => sum + numbers.length, 0);
  if (count === 0) return null;
  const named = documents.map(({ shop, numbers }) => `${shop}: ${numbers.join(", ")}`);
  return (
    <SyncBadgePill
      tone="muted"
      icon="alertCircle"
      label={translate("billing.offline.badge.formerShop", { count })}
      title={[translate("billing.offline.badge.titleFormerShop"), ...named].join("\n")}
    />
  );
}

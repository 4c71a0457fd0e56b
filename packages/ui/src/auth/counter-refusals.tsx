/*
 * Draws the two screens that stand in place of the PIN pad when a counter sign-in is refused: a
 * countdown for a locked person, and a notice for a staff list that is too old. Both take the
 * badge and the way back from their caller and keep no state. The stale notice sets the last sync
 * beside the computer's own date, so that a wrongly set clock can be noticed. That date is first
 * written in the Swedish locale, as in 2025-03-09, and then formatted like the other one.
 */
import type { ReactNode } from "react";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { LockCountdown } from "#ui/session/lock-countdown.tsx";
import { CounterAuthFrame } from "./counter-frame.tsx";

/**
 * Shared by both screens; each adds the one fact that its refusal carries.
 */
interface RefusalScreenProps {
  /** Back to the staff list. */
  onBack: () => void;
  badge: ReactNode;
}

/**
 * The lock concerns one person, so the action leads back to the list, where somebody else can be
 * chosen.
 */
export function CounterLockedScreen(props: RefusalScreenProps & { secondsRemaining: number }) {
  const { secondsRemaining, onBack, badge } = props;
  return (
    <CounterAuthFrame badge={badge}>
      <LockCountdown
        secondsRemaining={secondsRemaining}
        title={translate("auth.counterSignIn.lockedTitle")}
        body={translate("auth.counterSignIn.lockedBody")}
        footnote={translate("auth.counterSignIn.lockedOthers")}
        actionLabel={translate("auth.counterSignIn.chooseSomeoneElse")}
        actionAttrs={guideId("auth.counter-sign-in.choose-other")}
        onAction={onBack}
      />
    </CounterAuthFrame>
  );
}

/** As the computer itself shows it, in whatever zone it is set to. */
const formatComputerDate = () => formatDayMonthYear(new Date().toLocaleDateString("sv-SE"));

/** The staff list is too old: somebody may have left the shop since. */
export function StaleCounterScreen(props: RefusalScreenProps & { lastSyncedAt: string | null }) {
  const { lastSyncedAt, onBack, badge } = props;
  // Where this comes out empty, the screen says that the counter has never synced instead of
  // showing a blank date.
  const syncedAt = formatDayMonthYear(lastSyncedAt);
  return (
    <CounterAuthFrame badge={badge}>
      <div className="flex max-w-85 flex-col items-center gap-3 text-center">
        <span className="flex size-11 items-center justify-center rounded-full bg-warning-soft text-warning-ink">
          <Icon name="wifiOff" size={20} />
        </span>
        <h1 className="text-title font-semibold">{translate("auth.counterSignIn.staleTitle")}</h1>
        <p className="text-ink-2">{translate("auth.counterSignIn.staleBody")}</p>
        <p className="flex h-8 items-center gap-1.5 rounded-(--radius) border border-line px-3 text-ink-2">
          <Icon name="clock" />
          {syncedAt
            ? `${translate("auth.counterSignIn.staleLastSynced")} ${syncedAt}`
            : translate("auth.counterSignIn.staleNever")}
        </p>
        <p className="text-ink-2">
          {fillPlaceholders(translate("auth.counterSignIn.staleClock"), { date: formatComputerDate() })}
        </p>
        <p className="text-ink-2">{translate("auth.counterSignIn.staleOutboxSafe")}</p>
        <Button
          // The pad that took the keys is gone.
          autoFocus
          size="lg"
          className="w-full max-w-70"
          onClick={onBack}
          guide="auth.counter-sign-in.stale-retry"
        >
          {translate("auth.counterSignIn.tryAgain")}
        </Button>
      </div>
    </CounterAuthFrame>
  );
}

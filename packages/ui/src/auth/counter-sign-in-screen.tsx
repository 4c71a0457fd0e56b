/*
 * Runs the counter's sign-in as a chain of views chosen from two pieces of state: the person
 * picked and the refusal held by the PIN entry. Without a person the staff list shows; with one,
 * the PIN pad for that person, and a refusal replaces either. Every way back goes through the same
 * function, which drops the person and clears the entry together. A stale staff list also leads to
 * a check whether the server answers after all, in which case password sign-in is offered.
 */
import { type ReactNode, useEffect, useState } from "react";
import { useNavigate } from "react-router";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { CounterUser, LocalSession } from "#shared/staff/local-session.ts";
import { PIN_LENGTH_DEFAULT, type PinLength } from "#shared/staff/pin.ts";
import { authApi } from "#ui/api/auth-client.ts";
import { api } from "#ui/api/endpoints.ts";
import { isApiUnreachable } from "#ui/api/errors.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { AUTH_PATHS } from "#ui/paths/session.ts";
import { LockCountdown } from "#ui/session/lock-countdown.tsx";
import { CounterAuthFrame, CounterBadge } from "./counter-frame.tsx";
import { PinEntry, usePinEntry } from "./pin-entry.tsx";
import { StaffList } from "./staff-list.tsx";
import { StaffAvatar } from "./staff-row.tsx";

interface CounterSignInScreenProps {
  shopName: string;
  counterLabel: string;
  /**
   * Null where no cutoff is known; it is only handed on to the staff list.
   */
  daysUntilCutoff: number | null;
  /**
   * Left out, it becomes PIN_LENGTH_DEFAULT, and both the subtitle and the pad follow that one
   * value.
   */
  pinLength?: PinLength;
  onSignedIn: (session: LocalSession) => void;
}

/** Opens the counter while the shop's server is away: a name from the list, then that person's PIN. */
export function CounterSignInScreen(props: CounterSignInScreenProps) {
  const { shopName, counterLabel, daysUntilCutoff, pinLength = PIN_LENGTH_DEFAULT, onSignedIn } = props;
  // Null means that the list is showing, so this also serves as the step of the sign-in.
  const [person, setPerson] = useState<CounterUser | null>(null);
  // Called on every render, before any of the returns below, as hooks must be. Until somebody is
  // chosen it gets undefined for the id.
  const entry = usePinEntry(person?.id, onSignedIn);
  const { refusal } = entry;
  // Whoever signed in before must not come back by the server's return, while somebody else stands here.
  useEffect(() => void authApi.signOut().catch(() => {}), []);

  // The two belong together: what was entered for one person must not carry over to the next.
  // Since refusals are looked at before the person, setting the person to null would not by itself
  // bring the list back.
  function choose(next: CounterUser | null) {
    setPerson(next);
    entry.clear();
  }
  const backToList = () => choose(null);

  const badge = <CounterBadge shopName={shopName} counterLabel={counterLabel} />;
  // Refusals come first, because the person is still set when one arrives and the PIN pad would
  // otherwise stay in view.
  if (refusal?.reason === "stale-device") {
    return <StaleCounterScreen lastSyncedAt={refusal.lastSyncedAt} onBack={backToList} badge={badge} />;
  }
  if (refusal?.reason === "locked") {
    return (
      <CounterLockedScreen secondsRemaining={refusal.secondsRemaining} onBack={backToList} badge={badge} />
    );
  }
  if (!person) {
    return (
      <CounterAuthFrame badge={badge}>
        <StaffList daysUntilCutoff={daysUntilCutoff} onSelect={choose} />
      </CounterAuthFrame>
    );
  }
  // Any length other than 4 gets the wording for six.
  const length = pinLength === 4 ? "auth.counterSignIn.pinSubtitleFour" : "auth.counterSignIn.pinSubtitleSix";
  return (
    <CounterAuthFrame badge={badge}>
      <AuthColumn heading="auth.counterSignIn.pinTitle" text={translate(length)}>
        <div className="flex items-center gap-3 rounded-(--radius) border border-line p-3">
          <StaffAvatar name={person.name} />
          <p className="min-w-0 flex-1">
            <span className="block truncate font-medium">{person.name}</span>
            <span className="block truncate text-label text-ink-3">
              {`${translate("auth.counterSignIn.signingInTo")} ${counterLabel}`}
            </span>
          </p>
          <LinkButton className="flex-none" onClick={backToList} guide="auth.counter-sign-in.not-you">
            {translate("auth.counterSignIn.notYou")}
          </LinkButton>
        </div>
        <PinEntry entry={entry} length={pinLength} />
      </AuthColumn>
    </CounterAuthFrame>
  );
}

interface RefusalScreenProps {
  /** Back to the staff list. */
  onBack: () => void;
  badge: ReactNode;
}

/**
 * The seconds come from the refusal and are handed to the countdown, which is the only part that
 * deals with time here.
 */
function CounterLockedScreen(props: RefusalScreenProps & { secondsRemaining: number }) {
  const { secondsRemaining, onBack, badge } = props;
  return (
    <CounterAuthFrame badge={badge}>
      <LockCountdown
        secondsRemaining={secondsRemaining}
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
function StaleCounterScreen(props: RefusalScreenProps & { lastSyncedAt: string | null }) {
  const { lastSyncedAt, onBack, badge } = props;
  const syncedAt = formatDayMonthYear(lastSyncedAt);
  const navigate = useNavigate();
  // Starts as false, so the stale notice shows at once and is replaced only when an answer
  // arrives.
  const [isServerThere, setServerThere] = useState(false);
  // Asked once each time this screen mounts. What the server says does not matter, only that it
  // speaks: an error that is not counted as unreachable proves its presence just as a success
  // does.
  useEffect(() => {
    api.me.get().then(
      () => setServerThere(true),
      (error) => setServerThere(!isApiUnreachable(error)),
    );
  }, []);
  // Too old a list blocks only the sign-in by PIN. With the server within reach, a password can be
  // checked there, so that way is offered instead of another try.
  if (isServerThere) {
    return (
      <CounterAuthFrame badge={badge}>
        <AuthColumn heading="auth.login.withPassword" text={translate("auth.counterSignIn.staleServerThere")}>
          <Button
            autoFocus
            size="lg"
            onClick={() => void navigate(AUTH_PATHS.login)}
            guide="auth.counter-sign-in.stale-retry"
          >
            {translate("auth.login.withPassword")}
          </Button>
        </AuthColumn>
      </CounterAuthFrame>
    );
  }
  // Shown while the question is under way and when the server cannot be reached. Trying again goes
  // back to the staff list, and a further stale refusal would mount this screen afresh and ask
  // anew.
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
          {translate("auth.counterSignIn.staleClock", { date: formatComputerDate() })}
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

import { useEffect, useState } from "react";
import type { CounterUser, LocalSession } from "#shared/staff/local-session.ts";
import { PIN_LENGTH_DEFAULT, type PinLength } from "#shared/staff/pin.ts";
import { authApi } from "#ui/api/auth-client.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { CounterAuthFrame, CounterBadge } from "./counter-frame.tsx";
import { CounterLockedScreen, StaleCounterScreen } from "./counter-refusals.tsx";
import { PinEntry, usePinEntry } from "./pin-entry.tsx";
import { StaffList } from "./staff-list.tsx";
import { StaffAvatar } from "./staff-row.tsx";

interface CounterSignInScreenProps {
  shopName: string;
  counterLabel: string;
  daysUntilCutoff: number | null;
  pinLength?: PinLength;
  onSignedIn: (session: LocalSession) => void;
}

/** Opens the counter while the shop's server is away: a name from the list, then that person's PIN. */
export function CounterSignInScreen(props: CounterSignInScreenProps) {
  const { shopName, counterLabel, daysUntilCutoff, pinLength = PIN_LENGTH_DEFAULT, onSignedIn } = props;
  const [person, setPerson] = useState<CounterUser | null>(null);
  const entry = usePinEntry(person?.id, onSignedIn);
  const { refusal } = entry;
  // Whoever signed in before must not come back by the server's return, while somebody else stands here.
  useEffect(() => void authApi.signOut().catch(() => {}), []);

  function choose(next: CounterUser | null) {
    setPerson(next);
    entry.clear();
  }
  const backToList = () => choose(null);

  const badge = <CounterBadge shopName={shopName} counterLabel={counterLabel} />;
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
          <LinkButton className="flex-none" onClick={backToList} {...guideId("auth.counter-sign-in.not-you")}>
            {translate("auth.counterSignIn.notYou")}
          </LinkButton>
        </div>
        <PinEntry entry={entry} length={pinLength} />
      </AuthColumn>
    </CounterAuthFrame>
  );
}

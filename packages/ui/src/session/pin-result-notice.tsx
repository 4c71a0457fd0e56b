/*
 * Turns a refused PIN into alert text for the sign-in screen. The refusal's reason picks the
 * message, and a wrong PIN may add a second line with the attempts that remain. The message itself
 * goes through the plainer error notice, which other code can use with its own text.
 */
import type { ReactNode } from "react";
import type { PinVerifyResult } from "#shared/staff/local-session.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { bringIntoView } from "#ui/lib/bring-into-view.ts";

const REASONS = {
  "no-pin": "auth.counterSignIn.noPinForUser",
  "unknown-user": "auth.counterSignIn.unknownUser",
  "stale-device": "auth.counterSignIn.staleTitle",
  "wrong-pin": "auth.counterSignIn.wrongPin",
} as const;

/** Why the PIN opened nothing; a lock says itself how long it lasts. */
export function PinResultNotice({ refusal }: { refusal: Extract<PinVerifyResult, { ok: false }> }) {
  // REASONS has no entry for "locked", so this must return before the lookup below.
  if (refusal.reason === "locked") return null;
  // Other reasons count as 0, which hides the second line, as does a wrong PIN with none left.
  const left = refusal.reason === "wrong-pin" ? refusal.attemptsRemaining : 0;
  return (
    <div>
      <PinErrorNotice>{translate(REASONS[refusal.reason])}</PinErrorNotice>
      {left > 0 && (
        <p ref={bringIntoView} role="alert" className="text-center text-label text-ink-3">
          {left === 1
            ? translate("auth.counterSignIn.attemptsLeftOne")
            : `${left} ${translate("auth.counterSignIn.attemptsLeftAfter")}`}
        </p>
      )}
    </div>
  );
}

export function PinErrorNotice({ guide, children }: { guide?: string; children: ReactNode }) {
  return (
    <p
      ref={bringIntoView}
      role="alert"
      className="flex justify-center gap-1.5 text-center text-danger-ink"
      {...guideId(guide)}
    >
      <Icon name="alertCircle" className="mt-0.5" />
      {children}
    </p>
  );
}

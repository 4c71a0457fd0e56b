import type { ReactNode } from "react";
import type { PinVerifyResult } from "#shared/staff/local-session.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";

/** Why the PIN opened nothing; a lock says itself how long it lasts. */
export function PinResultNotice({ refusal }: { refusal: Extract<PinVerifyResult, { ok: false }> }) {
  if (refusal.reason === "no-pin") {
    return <PinErrorNotice>{translate("auth.counterSignIn.noPinForUser")}</PinErrorNotice>;
  }
  if (refusal.reason === "unknown-user") {
    return <PinErrorNotice>{translate("auth.counterSignIn.unknownUser")}</PinErrorNotice>;
  }
  if (refusal.reason === "stale-device") {
    return <PinErrorNotice>{translate("auth.counterSignIn.staleTitle")}</PinErrorNotice>;
  }
  if (refusal.reason !== "wrong-pin") return null;
  const left = refusal.attemptsRemaining;
  return (
    <div>
      <PinErrorNotice>{translate("auth.counterSignIn.wrongPin")}</PinErrorNotice>
      {left > 0 && (
        <p role="alert" className="text-center text-label text-ink-3">
          {left === 1
            ? translate("auth.counterSignIn.attemptsLeftOne")
            : `${left} ${translate("auth.counterSignIn.attemptsLeftAfter")}`}
        </p>
      )}
    </div>
  );
}

function PinErrorNotice({ children }: { children: ReactNode }) {
  return (
    <p role="alert" className="flex justify-center gap-1.5 text-center text-danger-ink">
      <Icon name="alertCircle" className="mt-0.5" />
      {children}
    </p>
  );
}

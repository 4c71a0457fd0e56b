/*
 * Shows the seconds left as plain text while the wait runs, and a button to send again once they
 * reach zero. The caller does the counting.
 */
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";

interface ResendLineProps {
  secondsLeft: number;
  onResend: () => void;
  guide?: string;
}

export function ResendLine({ secondsLeft, onResend, guide }: ResendLineProps) {
  if (secondsLeft > 0) {
    return <p className="text-ink-3">{`${translate("auth.login.resendIn")} ${secondsLeft}s`}</p>;
  }
  return (
    <LinkButton onClick={onResend} {...guideId(guide)}>
      {translate("auth.login.resendCode")}
    </LinkButton>
  );
}

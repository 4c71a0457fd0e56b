import type { ReactNode } from "react";
import type { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useCountdown } from "#ui/lib/countdown.ts";
import { minutesAndSeconds } from "#ui/lib/lock-time.ts";

interface LockCountdownProps {
  secondsRemaining: number;
  body?: string;
  footnote?: ReactNode;
  actionLabel?: string;
  onAction: () => void;
  /** Carries the button's guide id. */
  actionAttrs?: ReturnType<typeof guideId>;
}

/** Too many wrong tries: nothing happens by itself at the end, the person tries again. */
export function LockCountdown(props: LockCountdownProps) {
  const { secondsRemaining, footnote, onAction, actionAttrs } = props;
  const { body = translate("auth.counterSignIn.lockedBody") } = props;
  const { actionLabel = translate("auth.counterSignIn.tryAgain") } = props;
  return (
    <div className="flex flex-col items-center gap-3 text-center">
      <span className="flex size-11 items-center justify-center rounded-full bg-danger-soft text-danger-ink">
        <Icon name="authLock" size={20} />
      </span>
      <h2 className="text-title font-semibold">{translate("auth.counterSignIn.lockedTitle")}</h2>
      <p className="text-ink-2">{body}</p>
      <TimeLeft key={secondsRemaining} from={secondsRemaining} />
      {footnote && <p className="text-ink-2">{footnote}</p>}
      <Button
        // The form that had the focus is gone.
        autoFocus
        variant="ghost"
        size="lg"
        className="w-full max-w-70"
        onClick={onAction}
        {...actionAttrs}
      >
        {actionLabel}
      </Button>
    </div>
  );
}

function TimeLeft({ from }: { from: number }) {
  const [seconds] = useCountdown(from);
  return (
    <p
      role="timer"
      className="flex h-8 items-center gap-1.5 rounded-(--radius) border border-line px-3 text-ink-2"
    >
      <Icon name="clock" />
      <strong className="font-semibold text-ink">{minutesAndSeconds(seconds)}</strong>
      {translate("auth.counterSignIn.lockedRemaining")}
    </p>
  );
}

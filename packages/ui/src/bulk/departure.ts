import { useEffect, useRef } from "react";
import { type Blocker, useNavigate } from "react-router";
import { useHeldDeparture } from "#ui/kit/record/departure.ts";
import { useIsGone } from "#ui/lib/is-gone.ts";

export interface Departure {
  /** Blocked while someone has to be asked; then it goes on or stays. */
  blocker: Blocker;
  /** Somebody has said that what is typed may go. */
  discard: () => void;
  /** Back to the list; asks when something would be lost. */
  goBack: () => void;
  /** The same without asking. Whoever has gone to another screen meanwhile stays there. */
  leave: () => void;
}

/** `stop` holds back what is being sent: what the question says must stay true until it is answered. */
export function useDeparture(
  route: string,
  hasUnsaved: boolean,
  stop: () => void,
  onDiscard?: () => void,
): Departure {
  const navigate = useNavigate();
  const isGone = useIsGone();
  const isMeant = useRef(false);
  const blocker = useHeldDeparture(() => hasUnsaved && !isMeant.current);
  const isAsked = blocker.state === "blocked";
  useEffect(() => {
    if (isAsked) stop();
  }, [isAsked, stop]);
  const goBack = () => void navigate(route);
  const leave = () => {
    if (isGone.current) return;
    isMeant.current = true;
    goBack();
  };
  const discard = () => {
    onDiscard?.();
    blocker.proceed?.();
  };
  return { blocker, discard, goBack, leave };
}

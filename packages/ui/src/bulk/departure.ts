import { useRef } from "react";
import { type Blocker, useNavigate } from "react-router";
import { useHeldDeparture } from "#ui/kit/record/departure.ts";

export interface Departure {
  /** Blocked while someone has to be asked; then it goes on or stays. */
  blocker: Blocker;
  /** Back to the list; asks when something would be lost. */
  goBack: () => void;
  /** The same without asking. Whoever has gone to another screen meanwhile stays there. */
  leave: () => void;
}

export function useDeparture(route: string, hasUnsaved: boolean, isHere: () => boolean): Departure {
  const navigate = useNavigate();
  const isMeant = useRef(false);
  const blocker = useHeldDeparture(() => hasUnsaved && !isMeant.current);
  const goBack = () => void navigate(route);
  const leave = () => {
    if (!isHere()) return;
    isMeant.current = true;
    goBack();
  };
  return { blocker, goBack, leave };
}

import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { type Blocker, useBlocker, useNavigate } from "react-router";
import { meQueryKey } from "#ui/session/keys.ts";

/** The back button, the menu and the keys all lead away: none of them drops what was typed unasked. */
export function useHeldDeparture(isHeld: () => boolean): Blocker {
  const queryClient = useQueryClient();
  // The window's own ways: closing it, and loading the page again.
  useEffect(() => {
    const refuse = (event: BeforeUnloadEvent) => {
      if (isHeld()) event.preventDefault();
    };
    window.addEventListener("beforeunload", refuse);
    return () => window.removeEventListener("beforeunload", refuse);
  }, [isHeld]);
  return useBlocker(
    ({ currentLocation, nextLocation }) =>
      isHeld() &&
      currentLocation.pathname !== nextLocation.pathname &&
      // Whoever is signed out must not stay.
      Boolean(queryClient.getQueryData(meQueryKey)),
  );
}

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

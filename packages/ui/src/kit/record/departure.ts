import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { type Blocker, type Location, useBlocker, useNavigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import { meQueryKey } from "#ui/session/keys.ts";

/** What is typed on the screen and in the dialogs over it. The router asks one guard alone, which speaks for all. */
const held = new Set<() => boolean>();
const holdsTyped = () => [...held].some((isTyped) => isTyped());
/** Also what stands in a dialog, which asks by itself before it closes, if at all. */
export const isHalfTyped = () => holdsTyped() || document.querySelector("[data-typed]") !== null;

/** The window's own ways: closing it, and loading the page again. */
export function useHeldWindow(isHeld: () => boolean): void {
  useLayoutEffect(() => {
    const refuse = (event: BeforeUnloadEvent) => {
      if (isHeld()) event.preventDefault();
    };
    window.addEventListener("beforeunload", refuse);
    return () => window.removeEventListener("beforeunload", refuse);
  }, [isHeld]);
}

/** A new record and one being edited may stand on the same path. */
const formAt = ({ pathname, search }: Location) => `${pathname} ${new URLSearchParams(search).get("edit")}`;

/** The back button, the menu and the keys all lead away: none of them drops what was typed unasked. */
export function useHeldDeparture(isHeld: () => boolean): Blocker {
  const queryClient = useQueryClient();
  // Before "Saved" can be seen: who leaves at once would be asked about what is saved.
  useLayoutEffect(() => {
    held.add(isHeld);
    return () => void held.delete(isHeld);
  }, [isHeld]);
  useHeldWindow(isHeld);
  return useBlocker(
    ({ currentLocation, nextLocation }) =>
      holdsTyped() &&
      formAt(currentLocation) !== formAt(nextLocation) &&
      // Whoever is signed out must not stay.
      Boolean(queryClient.getQueryData(meQueryKey)),
  );
}

/** Whether typed work may go; `whose`, when somebody else than its owner is asked. */
export async function askToLeave(whose?: string, until?: AbortSignal): Promise<boolean> {
  const choice = await ask({
    ...(until && { until }),
    title: translate("settings.unsaved.title"),
    text: whose ? translate("settings.unsaved.bodyOf", { whose }) : translate("settings.unsaved.body"),
    isExpected: true,
    choices: [
      { id: "leave", label: translate("settings.unsaved.leave"), loses: true },
      { id: "stay", label: translate("settings.unsaved.stay"), guide: "settings.shell.stay-btn" },
    ],
  });
  return choice === "leave";
}

/** The same for a dialog, which a save that was on its way may close before anybody has answered. */
export function useAskToLeave(): () => Promise<boolean> {
  const asked = useRef<AbortController>(null);
  useEffect(() => () => asked.current?.abort(), []);
  return () => {
    asked.current = new AbortController();
    return askToLeave(undefined, asked.current.signal);
  };
}

/** For a way that leads past the router. */
export const mayLeaveTyped = async (): Promise<boolean> => !holdsTyped() || askToLeave();

/** For a way that leads out from over a dialog: the router asks for what is typed on the screen alone. */
export const mayLeaveDialogs = async (from: Element | null): Promise<boolean> =>
  holdsTyped() ||
  ![...document.querySelectorAll("[data-typed]")].some((dialog) => !dialog.contains(from)) ||
  askToLeave();

/**
 * Asks before a form is left with typed work in it. The answer leaves it without asking, after a save. `discard`: somebody has
 * said that it may go.
 */
export function useAskedDeparture(hasTyped: boolean, discard?: () => void): (to: string | number) => void {
  const navigate = useNavigate();
  const onDiscard = useEffectEvent(() => discard?.());
  const isDone = useRef(false);
  const blocker = useHeldDeparture(() => hasTyped && !isDone.current);
  useLayoutEffect(() => {
    if (blocker.state !== "blocked") return;
    // A save that was on its way when the key was pressed may leave the form before anybody has answered.
    const left = new AbortController();
    void askToLeave(undefined, left.signal).then((mayLeave) => {
      if (left.signal.aborted) return;
      if (!mayLeave) return blocker.reset();
      onDiscard();
      blocker.proceed();
    });
    return () => left.abort();
  }, [blocker]);
  return (to) => {
    isDone.current = true;
    void (typeof to === "number" ? navigate(to) : navigate(to));
  };
}

import { type FocusEvent, useLayoutEffect, useRef } from "react";

/**
 * For a button that goes off when it is pressed, such as Save: switched off, it drops the focus to the page. The focus
 * comes back to it once it is on again, and to where the person came from when it stays off.
 */
export function useKeptFocus({ disabled = false, loading = false }) {
  const reached = useRef<{ button: HTMLElement; from: Element | null } | null>(null);
  useLayoutEffect(() => {
    const { button, from } = reached.current ?? {};
    const { activeElement } = document;
    if (loading || !button || (activeElement !== document.body && activeElement !== button)) return;
    const next = disabled ? from : button;
    if (next instanceof HTMLElement) next.focus();
  }, [disabled, loading]);
  return {
    disabled,
    loading,
    onFocus({ currentTarget, relatedTarget }: FocusEvent<HTMLButtonElement>) {
      reached.current = { button: currentTarget, from: relatedTarget ?? reached.current?.from ?? null };
    },
    onBlur({ currentTarget }: FocusEvent<HTMLButtonElement>) {
      if (!currentTarget.disabled) reached.current = null;
    },
  };
}

/** For a button that is gone once it is pressed: the focus goes back to where the person came from, beside its line. */
export function usePassingFocus(press: () => void) {
  const from = useRef<Element | null>(null);
  return {
    onFocus({ currentTarget, relatedTarget }: FocusEvent<HTMLButtonElement>) {
      if (!currentTarget.parentElement?.contains(relatedTarget)) from.current = relatedTarget;
    },
    onClick() {
      press();
      if (from.current instanceof HTMLElement) from.current.focus();
    },
  };
}

/** The same for whatever goes off with `busy`, buttons or fields: what had the focus has it again after a refusal. */
export function useFocusAfter(busy: boolean): void {
  const before = useRef<Element | null>(null);
  useLayoutEffect(() => {
    if (busy) {
      before.current = document.activeElement;
      return;
    }
    const focused = before.current;
    before.current = null;
    if (focused instanceof HTMLElement && document.activeElement === document.body) focused.focus();
  }, [busy]);
}

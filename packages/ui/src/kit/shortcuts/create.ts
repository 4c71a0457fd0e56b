import { useEffectEvent, useLayoutEffect } from "react";
import { create } from "zustand";

type CreateHandler = () => unknown;

const useHandlers = create<{ handlers: readonly CreateHandler[] }>(() => ({ handlers: [] }));

/** What the create key does on the screen in front, if it claims the key. */
export const currentCreateHandler = (): CreateHandler | null =>
  useHandlers.getState().handlers.at(-1) ?? null;

export const useCurrentCreateHandler = (): CreateHandler | null =>
  useHandlers(({ handlers }) => handlers.at(-1) ?? null);

/** Claims the create key while the screen is shown and the handler is not null. */
export function useCreateShortcut(handler: CreateHandler | null): void {
  const handle = useEffectEvent(() => handler?.());
  const claims = handler !== null;
  useLayoutEffect(() => {
    if (!claims) return;
    useHandlers.setState(({ handlers }) => ({ handlers: [...handlers, handle] }));
    return () =>
      useHandlers.setState(({ handlers }) => ({ handlers: handlers.filter((other) => other !== handle) }));
  }, [claims]);
}

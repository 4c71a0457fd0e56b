import { useEffect, useRef } from "react";

type CreateHandler = () => unknown;

const handlers: CreateHandler[] = [];

/** What the create key does on the screen in front, if it claims the key. */
export function currentCreateHandler(): CreateHandler | null {
  return handlers.at(-1) ?? null;
}

/** Claims the create key while the screen is shown and the handler is not null. */
export function useCreateShortcut(handler: CreateHandler | null): void {
  const latest = useRef(handler);
  useEffect(() => {
    latest.current = handler;
  });
  const claims = handler !== null;
  useEffect(() => {
    if (!claims) return;
    const create = () => latest.current?.();
    handlers.push(create);
    return () => {
      handlers.splice(handlers.lastIndexOf(create), 1);
    };
  }, [claims]);
}

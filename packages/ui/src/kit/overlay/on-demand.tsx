import { type ComponentType, useLayoutEffect, useState } from "react";
import { flushSync } from "react-dom";
import { isPersonActing } from "#ui/kit/shortcuts/acting.ts";
import { giveTyping, keepTyping } from "#ui/kit/shortcuts/early-keys.ts";

/** Parts are fetched ahead this long after the start, so that the first screen's own work goes first. */
const AHEAD_MS = 2_000;

interface Part<Props> {
  Loaded?: ComponentType<Props>;
  fetch: () => Promise<ComponentType<Props>>;
}

/**
 * A part that its screen does not wait for: `onDemand(async () => (await import("./dialog.tsx")).Dialog)`.
 * It is fetched ahead as soon as nothing else is, so that a dialog opens at once and takes the keys that follow.
 */
export function onDemand<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  const part: Part<Props> = { fetch: async () => (part.Loaded ??= await load()) };
  // What fails here is tried again when the part is shown.
  setTimeout(() => requestIdleCallback(() => void part.fetch().catch(() => {})), AHEAD_MS);
  return (props: Props) => <WhenLoaded part={part} props={props} />;
}

/** In place of React's own `lazy`, which holds back what it has loaded for up to 300 ms. A closed dialog can wait. */
function WhenLoaded<Props extends object>({ part, props }: { part: Part<Props>; props: Props }) {
  const [Loaded, show] = useState(() => part.Loaded);
  const isClosed = "open" in props && props.open === false;
  useLayoutEffect(() => {
    if (Loaded || isClosed) return;
    const isCalled = isPersonActing();
    if (isCalled) keepTyping();
    const fail = (error: unknown) => {
      // Thrown while drawing, it reaches the nearest error screen.
      show(() => {
        throw error;
      });
    };
    // At once with its effects: no key falls between the page and the focus of a dialog.
    const draw = (component: ComponentType<Props>) => flushSync(() => show(() => component));
    void part
      .fetch()
      .then(draw, fail)
      .finally(() => isCalled && giveTyping());
  }, [Loaded, isClosed, part]);
  return Loaded && <Loaded {...props} />;
}

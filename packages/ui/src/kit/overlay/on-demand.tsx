import { type ComponentType, useLayoutEffect, useState } from "react";
import { flushSync } from "react-dom";
import { hearPerson, isPersonActing } from "#ui/kit/shortcuts/acting.ts";
import { giveTyping, keepTyping } from "#ui/kit/shortcuts/early-keys.ts";

/** Parts are fetched ahead once nobody has pressed anything for so long: on a slow computer a scan would wait for them. */
const AHEAD_AFTER_MS = 2_000;

interface Part<Props> {
  Loaded?: ComponentType<Props>;
  fetch: () => Promise<ComponentType<Props>>;
}

const ahead: (() => Promise<unknown>)[] = [];
let rest: ReturnType<typeof setTimeout> | undefined;

function waitForRest() {
  if (ahead.length === 0) return;
  clearTimeout(rest);
  rest = setTimeout(fetchAhead, AHEAD_AFTER_MS);
}

/** One after the other, until somebody goes on. */
async function fetchAhead() {
  for (const mine = rest; mine === rest && ahead.length > 0; ) {
    await new Promise((idle) => requestIdleCallback(idle));
    await ahead.shift()?.();
  }
}

hearPerson(waitForRest, new AbortController().signal);

/**
 * A part that its screen does not wait for: `onDemand(async () => (await import("./dialog.tsx")).Dialog)`.
 * It is fetched ahead as soon as nothing else is, so that a dialog opens at once and takes the keys that follow.
 */
export function onDemand<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  const part: Part<Props> = { fetch: async () => (part.Loaded ??= await load()) };
  // What fails here is tried again when the part is shown.
  ahead.push(() => part.fetch().catch(() => {}));
  waitForRest();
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

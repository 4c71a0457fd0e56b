import { useState } from "react";

/** An impatient hand means the same goods once: no further Enter or click counts while the first is at work. */
export function useEnteredOnce() {
  const [once] = useState(() => {
    let running: Promise<unknown> | null = null;
    return {
      enter(work: () => Promise<unknown>) {
        if (running) return;
        const run = work().finally(() => {
          if (running === run) running = null;
        });
        running = run;
      },
      isRunning: () => running !== null,
      /** The text has changed. */
      reset() {
        running = null;
      },
    };
  });
  return once;
}

import { useState } from "react";

/** An impatient hand means the same goods once: no further Enter or click counts while the first is at work. */
export function useEnteredOnce() {
  const [once] = useState(() => {
    let running: { itemId: string | undefined } | null = null;
    return {
      /** `itemId`: what is chosen from a list. Another one there is meant as well. */
      enter(work: () => Promise<unknown>, itemId?: string) {
        const isOther = itemId !== undefined && running?.itemId !== undefined && itemId !== running.itemId;
        if (running && !isOther) return;
        const run = { itemId };
        running = run;
        void work().finally(() => {
          if (running === run) running = null;
        });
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

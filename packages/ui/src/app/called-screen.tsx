import { startTransition, useLayoutEffect, useState } from "react";
import type { DataRouter } from "react-router";
import { isPersonActing } from "#ui/kit/shortcuts/acting.ts";
import { giveTyping, keepTyping } from "#ui/kit/shortcuts/early-keys.ts";
import { leadFirstTab } from "#ui/kit/shortcuts/first-tab.ts";

/**
 * Stands behind the router's screens: what is typed between calling a screen and seeing it goes into its first field, and
 * Tab leads into a screen that has taken no focus.
 */
export function CalledScreen({ router }: { router: DataRouter }) {
  const [arrival, setArrival] = useState({});
  useLayoutEffect(() => {
    let shown = router.state.location.pathname;
    return router.subscribe(({ location, navigation }) => {
      const called = navigation.location ?? location;
      if (called.pathname !== shown && isPersonActing()) keepTyping();
      if (navigation.state !== "idle") return;
      shown = location.pathname;
      // Drawn together with the screen, which the router changes in a transition too.
      startTransition(() => setArrival({}));
    });
  }, [router]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each screen that has come.
  useLayoutEffect(
    () =>
      queueMicrotask(() => {
        giveTyping();
        leadFirstTab();
      }),
    [arrival],
  );
  return null;
}

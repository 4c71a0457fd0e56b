import { create } from "zustand";

interface LeftScreen {
  userId: string;
  path: string;
  /** Nobody had touched the counter for a while. */
  wasIdle: boolean;
}

let left: LeftScreen | null = null;

/** Where somebody was when they signed out; null once they, or somebody else, are at work again. */
export const keepLeftScreen = (screen: LeftScreen | null) => {
  left = screen;
};
export const leftScreen = () => left;

/** Whether somebody has gone who is still signed in, since the server takes its time. */
export const useIsLeaving = create(() => false);

/** For what stands over all screens: it goes with its person. The next one must neither read nor answer it. */
export const closeWithPerson = (close: () => void) =>
  void useIsLeaving.subscribe((isLeaving) => isLeaving && close());

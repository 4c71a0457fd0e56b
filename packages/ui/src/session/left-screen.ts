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

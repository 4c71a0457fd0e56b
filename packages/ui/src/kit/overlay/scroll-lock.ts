let locks = 0;
let overflowBefore = "";

/** Keeps the page still. The first lock remembers how the page scrolled, the last one to go restores it. */
export function lockScroll(): () => void {
  if (locks === 0) {
    overflowBefore = document.body.style.overflow;
    document.body.style.overflow = "hidden";
  }
  locks += 1;
  return () => {
    locks -= 1;
    if (locks === 0) document.body.style.overflow = overflowBefore;
  };
}

/** An answer that stays out until the test lets it go: no machine is too slow or too fast for it. */
export function heldBack(): { wait: Promise<void>; letGo: () => void } {
  let letGo = () => {};
  const wait = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  return { wait, letGo };
}

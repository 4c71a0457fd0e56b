/**
 * While an input method puts a word together, the keys are its own: its Escape empties no bill, and its Enter picks
 * nothing. Called once for the page, before anybody else listens.
 */
export function leaveKeysToInputMethods(): void {
  const keepToItself = (event: KeyboardEvent) => {
    if (event.isComposing) event.stopImmediatePropagation();
  };
  window.addEventListener("keydown", keepToItself, true);
}

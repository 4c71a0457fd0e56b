/** Dialogs and drawers stand at the end of the page: the newest one is the last. */
export function topDialog(): Element | null {
  return [...document.querySelectorAll('[aria-modal="true"]')].at(-1) ?? null;
}

/** Whether another dialog or drawer lies above the one that holds the element. */
export function isUnderDialog(element: Element | null): boolean {
  const top = topDialog();
  return top !== null && !top.contains(element);
}

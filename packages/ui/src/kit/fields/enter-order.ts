/** Input types in which Enter does something else, or nothing. */
export const ENTER_SKIPPED_TYPES = [
  "checkbox",
  "radio",
  "button",
  "submit",
  "reset",
  "file",
  "hidden",
  "range",
  "color",
  "image",
];

export const ENTER_FIELD_SELECTOR = 'input, select, textarea, [role="combobox"]';

const HIDDEN = '[hidden], [aria-hidden="true"]';

export function isTextEntry(element: Element | null): element is HTMLInputElement {
  return element instanceof HTMLInputElement && !ENTER_SKIPPED_TYPES.includes(element.type);
}

/** Where Enter leads from a field: the next one, then the control that submits. Null leaves Enter alone. */
export function enterTarget(pressed: HTMLElement): HTMLElement | null {
  if (pressed.ariaExpanded === "true") return null;
  const scope = pressed.closest('form, [data-enter-scope], [role="dialog"]');
  if (!scope) return null;
  const isPlainDialog = !scope.matches("form, [data-enter-scope]");
  if (isPlainDialog && !scope.querySelector("[data-enter-submit]")) return null;

  const group = enterGroup(pressed, scope);
  const stops = enterStops(scope);
  const position = stops.findIndex((stop) => stop === pressed || group?.contains(stop));
  // A form of one field submits by itself; nothing else does.
  if (position === -1 || (scope.matches("form") && stops.length < 2 && !group)) return null;
  return stops[position + 1] ?? scopeSubmitControl(scope);
}

/** Several inputs that count as one field, such as the boxes of a code. */
function enterGroup(element: Element, scope: Element): Element | null {
  const group = element.closest("[data-enter-group]");
  return group && scope.contains(group) ? group : null;
}

function enterStops(scope: Element): HTMLElement[] {
  const met = new Set<Element>();
  return [...scope.querySelectorAll<HTMLElement>(ENTER_FIELD_SELECTOR)].filter(isEnterStop).filter((stop) => {
    const group = enterGroup(stop, scope);
    if (!group) return true;
    const first = !met.has(group);
    met.add(group);
    return first;
  });
}

function isEnterStop(element: HTMLElement): boolean {
  if (element instanceof HTMLInputElement && !isTextEntry(element)) return false;
  if (element.matches(":disabled, :read-only:is(input, textarea)") || element.tabIndex < 0) return false;
  return isReachable(element);
}

function isReachable(element: Element): boolean {
  return !element.closest(`${HIDDEN}, [inert]`) && element.checkVisibility({ visibilityProperty: true });
}

function scopeSubmitControl(scope: Element): HTMLElement | null {
  const controls = [
    ...scope.querySelectorAll<HTMLElement>('[data-enter-submit], button[type="submit"], button:not([type])'),
  ].filter((control) => !control.matches(":disabled") && isReachable(control));
  return controls.find((control) => control.matches("[data-enter-submit]")) ?? controls[0] ?? null;
}

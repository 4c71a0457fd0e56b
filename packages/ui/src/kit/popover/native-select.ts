import type { SelectOption } from "./options.ts";

/** The select under an event whose list of choices the kit shows in place of the platform. */
export function nativeSelectOf(target: EventTarget | null): HTMLSelectElement | null {
  const select = target instanceof Element ? target.closest("select") : null;
  if (!select || select.matches(":disabled") || select.multiple || select.size > 1) return null;
  return select.hasAttribute("data-native-menu") ? null : select;
}

export function selectOptionsOf(select: HTMLSelectElement): SelectOption[] {
  return [...select.options].map((option) => {
    const group = option.closest("optgroup");
    return {
      value: option.value,
      label: option.label || option.value,
      disabled: option.disabled || group?.disabled,
      group: group?.label,
      more: group?.hasAttribute("data-more"),
    };
  });
}

export function nativeSelectLabel(select: HTMLSelectElement): string | undefined {
  const labelledBy = select.getAttribute("aria-labelledby");
  return (
    [
      select.getAttribute("aria-label"),
      labelledBy && document.getElementById(labelledBy)?.textContent.trim(),
      select.labels[0]?.textContent.trim(),
      select.name,
    ].find((name) => name) ?? undefined
  );
}

/** Chooses as a user would. The type's own setter: the one on the element is watched, and would hide the change. */
export function commitNativeSelect(select: HTMLSelectElement, value: string): void {
  Object.getOwnPropertyDescriptor(HTMLSelectElement.prototype, "value")?.set?.call(select, value);
  select.dispatchEvent(new Event("change", { bubbles: true }));
}

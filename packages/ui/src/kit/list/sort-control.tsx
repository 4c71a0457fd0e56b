/*
 * Draws a chip that names the current sort, and a popover with the options as radio buttons. Both
 * the sort and the open state belong to the caller: the chip asks for `open` to be flipped, an
 * option or the direction button reports through `onChange`, and the display follows once new
 * props come back. Picking an option does not ask for the popover to close, so the direction can
 * be turned straight afterwards.
 */
import { useRef } from "react";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { FilterChip } from "./filter-chip.tsx";

export type SortOrder = "asc" | "desc";

export interface SortOption<Field extends string = string> {
  field: Field;
  labelKey: TextKey;
  /** Shorter, for the control itself. */
  triggerLabelKey?: TextKey;
  /**
   * Stays in the list, but is never marked as chosen and reports nothing when clicked.
   */
  inert?: boolean;
  /** Tells options of the same field apart. */
  key?: string;
}

interface SortControlProps<Field extends string> {
  options: readonly SortOption<Field>[];
  sort: Field;
  order: SortOrder;
  /**
   * Gets both values each time, though a click changes at most one of them.
   */
  onChange: (field: Field, order: SortOrder) => void;
  /** Whether the direction can be turned. */
  showDirection?: boolean;
  open: boolean;
  onOpenChange: (open: boolean) => void;
  guide?: string;
  panelGuide?: string;
  panelWidth?: number;
  /**
   * On the chip when no option that can be chosen has the field in `sort`.
   */
  fallbackLabelKey?: TextKey;
}

/**
 * Inert wins over a matching field: of two options for "name", one of them inert, only the other
 * is ticked.
 */
const isChosen = <Field extends string>(option: SortOption<Field>, sort: Field) =>
  !option.inert && option.field === sort;

/** Says what a list is sorted by, and opens the choice. */
export function SortControl<Field extends string>(props: SortControlProps<Field>) {
  const { options, sort, order, onChange, showDirection = true, open, onOpenChange } = props;
  const { guide, panelGuide, panelWidth = 200, fallbackLabelKey = "common.sortBy" } = props;
  const chipRef = useRef<HTMLButtonElement>(null);
  const chosen = options.find((option) => isChosen(option, sort));
  // The first label that exists wins: the short one, then the full one, then the fallback. With no
  // option chosen, both lookups give undefined instead of failing.
  const shown = translate(chosen?.triggerLabelKey ?? chosen?.labelKey ?? fallbackLabelKey);
  const label = translate("common.sortBy");
  const turn = translate("common.sortToggleDirection");
  return (
    <>
      <FilterChip
        ref={chipRef}
        icon="sortArrows"
        label={showDirection ? `${shown} ${order === "asc" ? "↑" : "↓"}` : shown}
        active={open}
        onClick={() => onOpenChange(!open)}
        guide={guide}
      />
      <PopoverPanel
        anchorRef={chipRef}
        open={open}
        onClose={() => onOpenChange(false)}
        label={label}
        guide={panelGuide}
        width={panelWidth}
      >
        <div role="radiogroup" aria-label={label} className="p-1" onKeyDown={moveFocusByArrows}>
          {options.map((option) => {
            // Decides the tick, `data-start` and whether the direction button stands in this row.
            const isOn = isChosen(option, sort);
            const choice = { role: "radio", "aria-checked": isOn } as const;
            return (
              <div key={option.key ?? option.field} className="flex h-8.5 items-center gap-1">
                <PlainButton
                  {...choice}
                  aria-disabled={option.inert || undefined}
                  data-start={isOn || undefined}
                  className={classList("menu-row min-w-0 flex-1", isOn && "font-medium")}
                  onClick={() => {
                    // `aria-disabled` alone does not stop a click in the browser, hence the check.
                    // Another field keeps the present direction: going from "name" to "date" under
                    // "desc" reports "date" and "desc".
                    if (!option.inert) onChange(option.field, order);
                  }}
                >
                  <span className="flex w-4 flex-none justify-center text-accent-ink">
                    {isOn && <Icon name="check" />}
                  </span>
                  <span className="truncate">{translate(option.labelKey)}</span>
                </PlainButton>
                {isOn && showDirection && (
                  <PlainButton
                    title={turn}
                    aria-label={turn}
                    className="inline-flex size-5.5 flex-none items-center justify-center rounded-(--radius-sm) text-ink-2 hover:bg-press hover:text-ink"
                    onClick={() => onChange(option.field, order === "asc" ? "desc" : "asc")}
                  >
                    <Icon name={order === "asc" ? "sortAsc" : "sortDesc"} />
                  </PlainButton>
                )}
              </div>
            );
          })}
        </div>
      </PopoverPanel>
    </>
  );
}

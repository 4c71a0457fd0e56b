/*
 * Lays out a popover with a head, a scrolling body of filter rows and a footer, and holds the id
 * of the one open row. The rows read and change that id through `FilterPanelContext`, so opening
 * one closes another without the rows knowing of each other. The draft stays with the caller: the
 * panel shows how many filters are set in it and reports clearing, cancelling, applying and saving
 * through callbacks.
 */
import { type ReactNode, type RefObject, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { FilterPanelContext } from "./filter-row.tsx";
import type { FilterSaveState } from "./saved-filters.ts";

export const FILTER_PANEL_MAX_HEIGHT = 500;

interface FilterPanelProps {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  /**
   * Handed to the popover, while the Cancel button calls `onCancel`, so a caller can treat the two
   * ways out differently.
   */
  onClose: () => void;
  title?: string;
  applyLabel?: string;
  /** How many filters are set in the draft. */
  activeCount: number;
  onClearAll: () => void;
  onCancel: () => void;
  onApply: () => void;
  guide: string;
  /** What the ids of the panel's own buttons begin with, where it is not `guide`. */
  buttonGuide?: string;
  width?: number;
  /**
   * Read once, when the panel mounts; changing it later opens no other row.
   */
  initialOpenRow?: string;
  /** From `filterSaveState`. */
  save?: { state: FilterSaveState; onSave: () => void };
  /** The filters, as `FilterRow`s. */
  children: ReactNode;
}

export function FilterPanel(props: FilterPanelProps) {
  const { anchorRef, open, onClose, onCancel, onApply, guide, width = 290, initialOpenRow, children } = props;
  const { title = translate("common.filters.title"), applyLabel = translate("common.filters.apply") } = props;
  // Settled here and passed to `PanelHead` after the spread props, as the title is, so that the
  // defaults reach the head too.
  const { buttonGuide = guide } = props;
  const [openRow, setOpenRow] = useState(initialOpenRow ?? null);
  return (
    <PopoverPanel
      anchorRef={anchorRef}
      open={open}
      onClose={onClose}
      label={title}
      guide={guide}
      width={width}
      maxHeight={FILTER_PANEL_MAX_HEIGHT}
      watch={openRow}
      scroll="inner"
    >
      <PanelHead {...props} title={title} buttonGuide={buttonGuide} />
      <div data-filter-body="" className="min-h-0 flex-1 overflow-y-auto">
        <FilterPanelContext value={{ openRow, setOpenRow }}>{children}</FilterPanelContext>
      </div>
      <footer className="flex flex-none justify-end gap-2 border-t border-line px-3 py-2">
        <Button variant="ghost" onClick={onCancel} guide={`${buttonGuide}-cancel`}>
          {translate("common.cancel")}
        </Button>
        <Button data-enter-submit="" onClick={onApply} guide={`${buttonGuide}-apply`}>
          {applyLabel}
        </Button>
      </footer>
    </PopoverPanel>
  );
}

/**
 * Takes the panel's own props. The count and the button that clears are left out at zero, and the
 * save toggle is left out when the caller gives no `save`.
 */
function PanelHead({ title, activeCount, onClearAll, onApply, buttonGuide, save }: FilterPanelProps) {
  const isSaved = save?.state === "saved";
  return (
    <header className="flex h-10 flex-none items-center gap-1 border-b border-line pr-2 pl-3">
      <span className="text-read font-semibold">{title}</span>
      {activeCount > 0 && <span className="ml-1 text-label text-ink-3">{activeCount}</span>}
      <span className="flex-1" />
      {activeCount > 0 && (
        <Button variant="subtle" size="sm" onClick={onClearAll} guide={`${buttonGuide}-clear-all`}>
          {translate("common.filters.clearAll")}
        </Button>
      )}
      {save && (
        <Button
          variant="subtle"
          size="sm"
          aria-pressed={isSaved}
          title={translate("common.filters.saveHint")}
          disabled={save.state === "none"}
          icon={isSaved ? "starFilled" : "star"}
          className={classList(isSaved && "text-accent-ink")}
          onClick={() => {
            // Only a draft that differs from what is kept is stored; pressing the toggle on saved
            // filters just applies them. Applying follows in both cases, so saving never leaves
            // the list behind.
            if (save.state === "dirty") save.onSave();
            onApply();
          }}
          guide={`${buttonGuide}-save`}
        >
          {translate(isSaved ? "common.filters.saved" : "common.filters.save")}
        </Button>
      )}
    </header>
  );
}

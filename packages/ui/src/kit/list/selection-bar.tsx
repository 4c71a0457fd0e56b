/*
 * Draws a status bar for a list's ticked rows: their count, the caller's actions, a button for
 * more rows where a `list` is given, and one that clears the selection. `BulkSelectionBar` fills
 * in `SelectionBar` with a single edit button. Neither holds the selection: the count comes in as
 * a prop, and clearing goes back out through `onClear`.
 */
import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { usePassingFocus } from "#ui/kit/button/kept-focus.ts";
import { LoadMoreButton, type PagedList } from "./load-more-footer.tsx";
import "./list.css";

interface SelectionBarProps {
  /**
   * Printed as it is, 0 too: whoever draws the bar decides when it goes.
   */
  count: number;
  onClear: () => void;
  clearLabel?: string;
  guide?: string;
  clearGuide?: string;
  /** The bar covers the footer, and with it the way to more rows: it then offers that itself. */
  list?: PagedList;
  loadMoreGuide?: string;
  /** What can be done with the selection, as `Button`s. */
  children?: ReactNode;
}

/** Stands in a `ListPane` in the footer's place while rows are ticked. */
export function SelectionBar(props: SelectionBarProps) {
  const {
    count,
    onClear,
    clearLabel = translate("common.clearSelection"),
    guide,
    clearGuide,
    list,
    loadMoreGuide,
    children,
  } = props;
  // Spread onto the clear button below in place of a plain `onClick`, so clearing runs only
  // through what this hook returns.
  const clear = usePassingFocus(onClear);
  return (
    <div role="status" className="selection-bar" {...guideId(guide)}>
      <span className="mr-2 text-body font-semibold">
        {count} {translate("common.selected")}
      </span>
      {children}
      <span className="flex-1" />
      {list && <LoadMoreButton list={list} guide={loadMoreGuide} />}
      <Button variant="subtle" icon="close" {...clear} guide={clearGuide}>
        {clearLabel}
      </Button>
    </div>
  );
}

interface BulkSelectionBarProps {
  count: number;
  onEdit: () => void;
  onClear: () => void;
  list?: PagedList;
  /**
   * A prefix, not a whole name: "x" gives "x.bulk-pill", "x.bulk-clear", "x.load-more" and
   * "x.bulk-edit".
   */
  guide: string;
}

export function BulkSelectionBar({ count, onEdit, onClear, list, guide }: BulkSelectionBarProps) {
  return (
    <SelectionBar
      count={count}
      onClear={onClear}
      clearLabel={translate("common.clear")}
      guide={`${guide}.bulk-pill`}
      clearGuide={`${guide}.bulk-clear`}
      list={list}
      loadMoreGuide={`${guide}.load-more`}
    >
      <Button variant="ghost" icon="edit" onClick={onEdit} guide={`${guide}.bulk-edit`}>
        {translate("inventory.list.bulkEdit")}
      </Button>
    </SelectionBar>
  );
}

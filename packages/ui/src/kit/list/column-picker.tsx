/*
 * Draws the popover in which a user switches columns on and off and drags them into order. It
 * keeps neither the order nor the choice: both come in as `items` and `visible`, changes go out
 * through `onToggle`, `onMove` and `onReset`, and a row changes only when the caller passes new
 * props. `ColumnPicker` splits the items into shown and hidden ones, while each keeps its position
 * in `items` for the drag code. `ColumnPickerRow` and `DragHandle` then decide what a row lets the
 * user do.
 */
import { Fragment, type HTMLAttributes, type RefObject } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { MenuDivider, SwitchGlyph } from "#ui/kit/popover/menu-parts.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useDragReorder } from "./drag-reorder.ts";

export interface ColumnPickerItem<Key extends string = string> {
  /**
   * Must be unique among the items: `visible` and `onToggle` refer to a column by it, and it keeps
   * the row's identity when the row changes sides.
   */
  key: Key;
  label: string;
  /** Shown, but can be neither switched nor moved. */
  inert?: boolean;
  /** Cannot be switched off. */
  alwaysOn?: boolean;
}

/**
 * Unlike a column, an option brings its own state and its own handler, and `visible` plays no part
 * in it.
 */
export interface ColumnOption {
  key: string;
  label: string;
  on: boolean;
  onToggle: () => void;
  guide?: string;
}

interface ColumnPickerProps<Key extends string> {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
  guide?: string;
  title: string;
  subtitle?: string;
  /** Always shown, in front of all others. */
  fixedItems?: readonly ColumnPickerItem[];
  /**
   * In column order. The picker shows those that are on in this order, then the others in this
   * order.
   */
  items: readonly ColumnPickerItem<Key>[];
  /**
   * Keys of the columns that are on. Their order has no effect, and a key that matches no item is
   * ignored.
   */
  visible: readonly string[];
  /**
   * Not called for an item that is `inert` or `alwaysOn`.
   */
  onToggle: (key: Key) => void;
  /** Positions among `items`. */
  onMove: (from: number, to: number) => void;
  onReset: () => void;
  resetGuide?: string;
  options?: readonly ColumnOption[];
}

export function ColumnPicker<Key extends string>(props: ColumnPickerProps<Key>) {
  const { anchorRef, open, onClose, guide, title, subtitle, fixedItems = [], items, visible } = props;
  const { onToggle, onMove, onReset, resetGuide, options = [] } = props;
  // `dragIndex` is compared with positions in `items`, not with places on the screen, which differ
  // as soon as a column is off.
  const { dragIndex, rowProps, handleProps } = useDragReorder(onMove);

  // `inert` wins over the other two: such an item counts as off even when it is `alwaysOn` or its
  // key is in `visible`, so it stands among the hidden ones and has no working handle.
  const isOn = (item: ColumnPickerItem<Key>) => !item.inert && (item.alwaysOn || visible.includes(item.key));
  // The index is taken before the split, because `onMove` counts among all `items`. With A, B, C,
  // D and B off, the picker lists A, C, D, B, yet C is still 2. Its neighbours are then 0 and 3,
  // so a step from C goes past the hidden B. The first and last shown columns have no neighbour on
  // one side and get their own index there.
  const places = items.map((item, index) => ({ item, index, on: isOn(item) }));
  const shown = places.filter((place) => place.on);
  // The divider stands before the first of these, and only if a shown column comes before it.
  const hidden = places.filter((place) => !place.on);

  return (
    <PopoverPanel
      anchorRef={anchorRef}
      open={open}
      onClose={onClose}
      label={title}
      guide={guide}
      width={210}
      scroll="inner"
    >
      <header className="px-3 pt-2 pb-1">
        <div className="font-semibold">{title}</div>
        {subtitle && <div className="text-label text-ink-3">{subtitle}</div>}
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto p-1">
        {fixedItems.map((item) => (
          <ColumnPickerRow key={item.key} item={{ ...item, alwaysOn: true }} on />
        ))}
        {/* One list, so that a switch keeps the focus when its row changes sides. */}
        {[...shown, ...hidden].map(({ item, index, on }, position) => (
          <Fragment key={item.key}>
            {position === shown.length && position > 0 && <MenuDivider />}
            <ColumnPickerRow
              item={item}
              on={on}
              draggable={on}
              dragging={dragIndex === index}
              onToggle={() => onToggle(item.key)}
              rowProps={rowProps(index, on)}
              // Past the columns that are off: they stand elsewhere in the picker.
              handleProps={handleProps(
                index,
                shown[position - 1]?.index ?? index,
                shown[position + 1]?.index ?? index,
              )}
            />
          </Fragment>
        ))}
        {options.map((option, index) => (
          <Fragment key={option.key}>
            {index === 0 && <MenuDivider />}
            <ColumnPickerOption option={option} />
          </Fragment>
        ))}
      </div>
      <footer className="border-t border-line p-1">
        <Button variant="subtle" className="w-full" onClick={onReset} guide={resetGuide}>
          {translate("common.columnsReset")}
        </Button>
      </footer>
    </PopoverPanel>
  );
}

interface ColumnPickerRowProps {
  item: ColumnPickerItem;
  on: boolean;
  draggable?: boolean;
  dragging?: boolean;
  onToggle?: () => void;
  rowProps?: HTMLAttributes<HTMLElement>;
  handleProps?: HTMLAttributes<HTMLElement>;
}

/**
 * Serves the fixed columns as well, which pass no handlers and so get a handle that cannot be
 * dragged.
 */
export function ColumnPickerRow({
  item,
  on,
  draggable = false,
  dragging = false,
  onToggle,
  rowProps,
  handleProps,
}: ColumnPickerRowProps) {
  // Both kinds are locked, but they look different: an `alwaysOn` column shows a switch that is
  // on, an `inert` one among `items` a switch that is off.
  const stays = item.inert || item.alwaysOn;
  return (
    <div className={classList("flex items-center", dragging && "opacity-50")} {...rowProps}>
      <DragHandle label={item.label} active={draggable} {...handleProps} />
      <PlainButton
        role="switch"
        aria-checked={on}
        aria-disabled={stays || undefined}
        className={classList("menu-row min-w-0 flex-1", stays && !item.inert && "text-ink-2!")}
        onClick={() => {
          // `aria-disabled` only announces the state and does not stop a click, so the locked rows
          // are held back here.
          if (!stays) onToggle?.();
        }}
      >
        <span className="min-w-0 flex-1 truncate">{item.label}</span>
        <SwitchGlyph on={on} dim={stays} />
      </PlainButton>
    </div>
  );
}

/** A further switch below the columns. */
export function ColumnPickerOption({ option }: { option: ColumnOption }) {
  return (
    <PlainButton
      role="switch"
      aria-checked={option.on}
      className="menu-row"
      onClick={option.onToggle}
      guide={option.guide}
    >
      <span className="min-w-0 flex-1 truncate">{option.label}</span>
      <SwitchGlyph on={option.on} />
    </PlainButton>
  );
}

interface DragHandleProps extends HTMLAttributes<HTMLElement> {
  label: string;
  active?: boolean;
}

/**
 * `rest` carries the handlers from `handleProps`. It is spread last on the button, so a
 * `className` or `aria-label` in it would replace the one set here.
 */
export function DragHandle({ label, active = true, ...rest }: DragHandleProps) {
  // A row that cannot move gets a pale icon in place of a button, and `rest` is dropped, so the
  // drag handlers that `ColumnPicker` also works out for hidden columns are never attached.
  if (!active) return <Icon name="dragHandle" className="mx-1 text-ink-off opacity-50" />;
  return (
    <PlainButton
      aria-label={`${translate("common.columnsMove")} ${label}`}
      className="inline-flex h-6 w-6 flex-none cursor-grab items-center justify-center rounded-(--radius-sm) text-ink-3 hover:text-ink"
      {...rest}
    >
      <Icon name="dragHandle" />
    </PlainButton>
  );
}

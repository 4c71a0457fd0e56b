/*
 * Joins the button of a list's bar to the panel where its columns are picked. One popover state
 * feeds both, and what people do in the panel goes straight to the handlers in `columns`, whose
 * new order and visibility are then drawn.
 */
import { translate } from "#ui/i18n/translate.ts";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { type ColumnOption, ColumnPicker, type ColumnPickerItem } from "./column-picker.tsx";
import { FilterChip } from "./filter-chip.tsx";
import type { ColumnPrefsControl } from "./use-column-prefs.ts";

interface ColumnsPopoverProps<Id extends string> {
  columns: ColumnPrefsControl<Id>;
  /**
   * Looked up by each id in `columns.order`, for the text of its entry.
   */
  labels: Readonly<Record<Id, string>>;
  /**
   * Passed on beside the ordered columns, so these are no part of `columns.order`.
   */
  fixed?: readonly ColumnPickerItem[];
  /**
   * Heads the panel only; the button keeps the common name.
   */
  title?: string;
  subtitle?: string;
  /** Its button shows only the icon. */
  iconOnly?: boolean;
  /** Shown, but can be neither switched nor moved. */
  inert?: readonly string[];
  /**
   * Prefix of three guide names: those of the button, the panel and the reset.
   */
  guide: string;
  options?: readonly ColumnOption[];
}

/** The button that lets people choose and order the columns of a list. */
export function ColumnsPopover<Id extends string>(props: ColumnsPopoverProps<Id>) {
  const { columns, labels, fixed, subtitle = translate("common.columnsSubtitle"), inert = [] } = props;
  // The icon alone is the default here, unlike in `FilterChip` itself.
  const { guide, options, iconOnly = true } = props;
  const popover = usePopover();
  const name = translate("common.columnsTitle");
  return (
    <>
      <FilterChip
        {...popover.chip}
        icon="columns"
        iconOnly={iconOnly}
        label={name}
        guide={`${guide}.columns-btn`}
      />
      <ColumnPicker
        {...popover.panel}
        guide={`${guide}.columns-panel`}
        title={props.title ?? name}
        subtitle={subtitle}
        fixedItems={fixed}
        items={columns.order.map((key) => ({ key, label: labels[key], inert: inert.includes(key) }))}
        visible={columns.visible}
        onToggle={columns.toggle}
        onMove={columns.move}
        onReset={columns.reset}
        resetGuide={`${guide}.columns-reset`}
        options={options}
      />
    </>
  );
}

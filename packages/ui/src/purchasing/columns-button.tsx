/*
 * Draws a chip that opens and closes a column picker anchored to it. Whether the picker is open is
 * kept here, while order, visibility and their changes belong to the columns control passed in.
 */
import { useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { ColumnPicker, type ColumnPickerItem } from "#ui/kit/list/column-picker.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";

interface PurchasingColumnsButtonProps<Id extends string> {
  columns: ColumnPrefsControl<Id>;
  labels: Readonly<Record<Id, string>>;
  subtitle: string;
  /** Always shown. */
  fixed: readonly ColumnPickerItem[];
  /** Switched off by the shop's settings. */
  locked?: readonly Id[];
  guide: string;
}

/**
 * The picker's items follow the saved order, and a column found in locked is marked inert but
 * stays in the list: with the order a, b and b locked, both are listed and only b is inert.
 */
export function PurchasingColumnsButton<Id extends string>(props: PurchasingColumnsButtonProps<Id>) {
  const { columns, labels, subtitle, fixed, locked = [], guide } = props;
  // Shared by the chip and the picker, which takes its place from it.
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const title = translate("common.columnsTitle");
  return (
    <>
      <FilterChip
        ref={buttonRef}
        icon="columns"
        iconOnly
        label={title}
        active={open}
        onClick={() => setOpen(!open)}
        guide={`${guide}.columns-btn`}
      />
      <ColumnPicker
        anchorRef={buttonRef}
        open={open}
        onClose={() => setOpen(false)}
        guide={`${guide}.columns-panel`}
        title={title}
        subtitle={subtitle}
        fixedItems={fixed}
        items={columns.order.map((key) => ({ key, label: labels[key], inert: locked.includes(key) }))}
        visible={columns.visible}
        onToggle={columns.toggle}
        onMove={columns.move}
        onReset={columns.reset}
        resetGuide={`${guide}.columns-reset`}
      />
    </>
  );
}

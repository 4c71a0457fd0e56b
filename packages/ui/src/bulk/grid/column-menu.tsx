/*
 * Draws the chip that opens the column picker of a grid, and the picker itself. Both are tied
 * together by one popover state, while the choice of columns lives in the set that the caller
 * passes in.
 */
import { translate } from "#ui/i18n/translate.ts";
import { ColumnPicker } from "#ui/kit/list/column-picker.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { columnLabel } from "../columns.ts";
import type { GridColumnSet } from "../use-grid-columns.ts";

export function BulkGridColumnMenu({ columns, guide }: { columns: GridColumnSet; guide: string }) {
  const popover = usePopover();
  // Identity columns are listed as fixed items. Those of the menu can be toggled and moved, except
  // that a locked key is marked as always on.
  const { identity, menu, lockedKeys, prefs } = columns;
  return (
    <>
      <FilterChip
        {...popover.chip}
        icon="columns"
        label={translate("common.columnsTitle")}
        guide={`${guide}.columns-btn`}
      />
      <ColumnPicker
        {...popover.panel}
        guide={`${guide}.columns-panel`}
        title={translate("common.columnsTitle")}
        subtitle={translate("inventory.list.columnsSubtitle")}
        fixedItems={identity.map((column) => ({ key: column.key, label: columnLabel(column) }))}
        items={menu.map((column) => ({
          key: column.key,
          label: columnLabel(column),
          alwaysOn: lockedKeys.includes(column.key),
        }))}
        visible={prefs.visible}
        onToggle={prefs.toggle}
        onMove={prefs.move}
        onReset={prefs.reset}
      />
    </>
  );
}

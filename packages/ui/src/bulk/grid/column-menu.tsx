import { useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { ColumnPicker } from "#ui/kit/list/column-picker.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { columnLabel } from "../columns.ts";
import type { GridColumnSet } from "../use-grid-columns.ts";

export function BulkGridColumnMenu({ columns, guide }: { columns: GridColumnSet; guide: string }) {
  const chipRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const { identity, menu, lockedKeys, prefs } = columns;
  return (
    <>
      <FilterChip
        ref={chipRef}
        icon="columns"
        label={translate("inventory.bulk.columns")}
        active={open}
        onClick={() => setOpen(!open)}
        guide={`${guide}.columns-btn`}
      />
      <ColumnPicker
        anchorRef={chipRef}
        open={open}
        onClose={() => setOpen(false)}
        guide={`${guide}.columns-panel`}
        title={translate("inventory.bulk.columnsTitle")}
        subtitle={translate("inventory.bulk.columnsSub")}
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

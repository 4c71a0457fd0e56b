/*
 * Lists the units with their size, use and an on/off switch, and opens a dialog to add or edit
 * one. The panel owns which dialog is open, while each row runs its own switch. Adding, switching,
 * editing and deleting are offered only with canManage. Deleting goes through a question first,
 * and a unit of the system has no delete button.
 */
import { useState } from "react";
import type { UnitResponse } from "#shared/commerce/units.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { useUnits } from "#ui/data/properties.ts";
import { useUpdate } from "#ui/data/writes.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { turned } from "#ui/kit/record/changes.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { ItemCount, PanelHeader, PanelList, ROW_CLASS, RowActions } from "../panel.tsx";
import { UnitDialog } from "./unit-dialog.tsx";

/**
 * A wrapper is needed because there are three cases: closed is null, adding is { unit: null }, and
 * editing is { unit }. A bare unit could not tell the first two apart.
 */
interface Opened {
  /** Null adds a new one. */
  unit: UnitResponse | null;
}

export function UnitsPanel({ canManage }: { canManage: boolean }) {
  const list = useUnits();
  // Holds the unit as it was when its edit button was pressed; a list that loads anew does not
  // replace it in an open dialog.
  const [opened, setOpened] = useState<Opened | null>(null);
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <PanelHeader title={translate("inventory.properties.tabUnits")}>
        {canManage && (
          <Button icon="plus" onClick={() => setOpened({ unit: null })} guide="inventory.units.new-unit-btn">
            {translate("inventory.units.newUnit")}
          </Button>
        )}
      </PanelHeader>
      <PanelList list={list} guide="inventory.units.list" empty={null}>
        {(list.data ?? []).map((unit) => (
          <UnitRow
            key={unit.id}
            unit={unit}
            canManage={canManage}
            onEdit={() => setOpened({ unit })}
            onDelete={() => void deleteUnit(unit)}
          />
        ))}
      </PanelList>
      {opened && <UnitDialog unit={opened.unit} onClose={() => setOpened(null)} />}
    </div>
  );
}

/**
 * The size of a unit in words, by the base of its family.
 */
function measure({ family, baseFactor }: UnitResponse): string {
  // A family alone is not enough: a unit with "weight" and a null factor is shown as one that only
  // counts, just as UnitDialog opens it without a family.
  if (!family || !baseFactor) return translate("inventory.units.countOnly");
  return translate("inventory.units.equals", {
    factor: stripTrailingZeros(baseFactor),
    base: translate(`inventory.units.base.${family}`),
  });
}

interface UnitRowProps {
  unit: UnitResponse;
  canManage: boolean;
  onEdit: () => void;
  onDelete: () => void;
}

function UnitRow({ unit, canManage, onEdit, onDelete }: UnitRowProps) {
  const toast = useToast();
  // Each row has its own update, so a pending one disables this switch and leaves those of the
  // other rows usable.
  const { mutateAsync, isPending } = useUpdate(api.units.update);
  const setActive = (isActive: boolean) => {
    // mutateAsync rejects when the server refuses; the catch tells it in a toast and keeps the
    // rejection from going unhandled. The switch shows unit.isActive and not a state of its own,
    // so it moves only when the row is given a changed unit.
    mutateAsync({ id: unit.id, input: turned(unit, { isActive }) }).catch((error: unknown) =>
      toast({ tone: "error", message: errorText(error) }),
    );
  };
  // A unit that is switched off stays in the list with its name in a paler colour, so that it can
  // be switched on again.
  return (
    <li className={ROW_CLASS} {...guideId("inventory.units.row")}>
      <span title={unit.code} className="input-mono w-14 flex-none truncate text-label text-ink-3">
        {unit.code}
      </span>
      <span
        title={unit.name}
        className={classList("min-w-0 flex-1 truncate font-medium", !unit.isActive && "text-ink-3")}
      >
        {unit.name}
      </span>
      <span className="w-48 flex-none truncate text-ink-2 max-sm:hidden">{measure(unit)}</span>
      <ItemCount count={unit.itemCount} />
      {canManage && (
        <>
          <ToggleSwitch
            checked={unit.isActive}
            disabled={isPending}
            onChange={setActive}
            ariaLabel={`${translate("inventory.units.activeLabel")} ${unit.name}`}
            guide="inventory.units.active-toggle"
          />
          <RowActions
            name={unit.name}
            onEdit={onEdit}
            editGuide="inventory.units.row-edit-btn"
            onDelete={unit.isSystem ? undefined : onDelete}
            deleteGuide="inventory.units.delete-btn"
          />
        </>
      )}
    </li>
  );
}

/**
 * Names the unit in the question, as the row may no longer be in sight behind it.
 */
const deleteUnit = ({ id, name }: UnitResponse) =>
  askDeed({
    title: translate("inventory.units.deleteTitle"),
    text: translate("inventory.units.deleteBody", { name }),
    // Only handed over here; the request is made when run is called.
    run: () => api.units.delete(id),
    done: translate("inventory.units.deleted"),
    guide: "inventory.units.confirm-delete-btn",
  });

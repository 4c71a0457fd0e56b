/*
 * Two toolbar pieces for table reports: a fixed label that takes the place of a date choice, and a
 * select that narrows a report to one stock reason. Neither keeps state; the select shows the
 * value it is handed and passes each pick back to its caller.
 */
import { STOCK_REASONS, type StockReason } from "#shared/commerce/stock.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ToolbarSelect } from "../frame/controls.tsx";

/**
 * Stands for null inside the select. It must differ from every entry of STOCK_REASONS, or picking
 * it would filter.
 */
const ALL_MOVEMENTS = "all";

/** In the place of the dates: such a report knows only how things stand now. */
export const AsOfToday = () => (
  <span className="inline-flex h-7 items-center gap-1.5 px-2 text-label text-ink-3">
    <Icon name="calendar" />
    {translate("reports.table.asOfToday")}
  </span>
);

interface MovementTypeSelectProps {
  value: StockReason | null;
  onChange: (reason: StockReason | null) => void;
}

export const MovementTypeSelect = ({ value, onChange }: MovementTypeSelectProps) => (
  <ToolbarSelect
    label={translate("reports.table.movementType")}
    value={value ?? ALL_MOVEMENTS}
    resting={ALL_MOVEMENTS}
    options={[
      { value: ALL_MOVEMENTS, label: translate("reports.table.allTypes") },
      ...STOCK_REASONS.map((reason) => ({
        value: reason,
        label: translate(`reports.movementType.${reason}`),
      })),
    ]}
    onChange={(chosen) => onChange(STOCK_REASONS.find((reason) => reason === chosen) ?? null)}
    guide="reports.table.movement-type"
  />
);

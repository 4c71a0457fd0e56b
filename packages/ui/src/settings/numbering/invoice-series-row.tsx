/*
 * Draws one invoice series as a table row with its status and, for someone who may manage it, its
 * buttons. It keeps no state and sends nothing itself; clicks go to the callbacks. The flags of
 * the series decide the buttons: a retired one can be renamed or restored, while another can gain
 * or lose the default, be renamed, and be either retired or deleted.
 */
import type { InvoiceSeries, UpdateInvoiceSeries } from "#shared/commerce/invoice-series.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { RowButton } from "../kit/table-part.tsx";

interface InvoiceSeriesRowProps {
  series: InvoiceSeries;
  canManage: boolean;
  onChange: (changes: UpdateInvoiceSeries) => void;
  onRename: () => void;
  /** Retires or deletes it, after a question. */
  onLeave: () => void;
}

/**
 * Retired is tested first, so a retired series that still carries the default flag reads as
 * retired.
 */
function statusBadge({ retired, isDefault }: InvoiceSeries) {
  if (retired) return <ToneBadge>{translate("invoiceSeries.statusRetired")}</ToneBadge>;
  if (isDefault) return <ToneBadge tone="accent">{translate("invoiceSeries.statusDefault")}</ToneBadge>;
  return <ToneBadge tone="success">{translate("invoiceSeries.statusActive")}</ToneBadge>;
}

export function InvoiceSeriesRow(props: InvoiceSeriesRowProps) {
  const { series, canManage, onChange, onRename, onLeave } = props;
  // The used flag chooses between Retire and Delete, yet both call onLeave, so the receiver has to
  // look at the series to know which was meant.
  const { retired, isDefault, used } = series;
  const action = (label: TextKey, guide: string, onClick: () => void) => (
    <RowButton label={translate(label)} onClick={onClick} guide={`settings.numbering.series-${guide}`} />
  );
  return (
    <TableRow named={series.name}>
      <TableCell className="input-mono font-medium">{series.prefix}</TableCell>
      <TableCell className="w-1/2 max-w-0" title={series.name}>
        {series.name}
      </TableCell>
      <TableCell>{statusBadge(series)}</TableCell>
      <TableCell>
        {canManage && (
          <span className="flex justify-end gap-1">
            {!retired &&
              action(isDefault ? "invoiceSeries.removeDefault" : "invoiceSeries.makeDefault", "default", () =>
                onChange({ isDefault: !isDefault }),
              )}
            {action("invoiceSeries.rename", "rename", onRename)}
            {retired && action("invoiceSeries.restore", "restore", () => onChange({ retired: false }))}
            {!retired && used && action("invoiceSeries.retire", "retire", onLeave)}
            {!retired && !used && action("common.delete", "delete", onLeave)}
          </span>
        )}
      </TableCell>
    </TableRow>
  );
}

/*
 * Renders one table cell of an estimate, choosing text and styling by the column's key. The switch
 * has a case for each key of `EstimateColumn`, so a new column needs one here too.
 */
import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import type { EstimateColumn } from "./columns.ts";
import { formatDateOrDash } from "./estimate.ts";
import { EstimateStatusPill } from "./status-pill.tsx";

/** One value of an estimate in the list. */
export function EstimateCell({ column, estimate }: { column: EstimateColumn; estimate: EstimateResponse }) {
  const { customerName, estimateDate, validUntil, total, status } = estimate;
  switch (column) {
    case "customer": {
      // `||` catches an empty name as well as null, and the muted class below marks the fallback.
      const name = customerName || translate("estimates.list.walkin");
      return (
        <TableCell title={name} className={customerName ? "font-medium" : "text-ink-2"}>
          {name}
        </TableCell>
      );
    }
    case "date":
      return <TableCell>{formatDateOrDash(estimateDate)}</TableCell>;
    case "valid":
      // The status decides before the date: a converted estimate shows the word even if
      // `validUntil` is set, while an expired one keeps its date in a warning colour.
      return status === "converted" ? (
        <TableCell className="text-ink-3">{translate("estimates.list.converted")}</TableCell>
      ) : (
        <TableCell className={status === "expired" ? "text-warning-ink" : undefined}>
          {formatDateOrDash(validUntil)}
        </TableCell>
      );
    case "items":
      // A fixed dash, in step with `items` being listed as inert in the column constants.
      return <TableCell align="right">-</TableCell>;
    case "amount":
      return (
        <TableCell align="right" className="font-medium">
          {formatRupeesRounded(total)}
        </TableCell>
      );
    case "status":
      return (
        <TableCell>
          <EstimateStatusPill status={status} />
        </TableCell>
      );
  }
}

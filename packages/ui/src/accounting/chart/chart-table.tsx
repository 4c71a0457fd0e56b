import type { ChartSection } from "#shared/accounting/chart-of-accounts.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ACCOUNT_TYPE_LABELS } from "../labels.ts";
import { ChartRow, RowButton, sideText } from "./account-rows.tsx";

interface ChartTableProps {
  sections: readonly ChartSection<AccountWithBalance>[];
  onEdit: ((account: AccountWithBalance) => void) | undefined;
  onLedger: (account: AccountWithBalance) => void;
}

/** The accounts under their groups. */
export const ChartTable = ({ sections, onEdit, onLedger }: ChartTableProps) => (
  <Table className="table-fixed">
    <TableHead>
      <tr>
        <TableHeadCell>{translate("accounting.coa.col.account")}</TableHeadCell>
        <TableHeadCell align="right" className="w-40 pr-7! @3xl:w-1/5">
          {translate("accounting.coa.col.balance")}
        </TableHeadCell>
        <TableHeadCell className="w-44" />
      </tr>
    </TableHead>
    {sections.map(({ key, group, type, total, direction, items }) => (
      <TableBody key={key}>
        <TableRow group className="group">
          <TableCell>{group?.name ?? ACCOUNT_TYPE_LABELS[type]}</TableCell>
          <TableCell align="right">
            {formatRupees(total)}
            <span className="inline-block w-5 text-label font-normal text-ink-3">{sideText(direction)}</span>
          </TableCell>
          <RowActionsCell of={group?.name ?? ""}>
            {group && onEdit && (
              <RowButton
                label={translate("accounting.coa.edit")}
                onClick={() => onEdit(group)}
                guide="accounting.coa.group-edit"
              />
            )}
          </RowActionsCell>
        </TableRow>
        {items.map((item) => (
          <ChartRow key={item.account.id} item={item} onEdit={onEdit} onLedger={onLedger} />
        ))}
      </TableBody>
    ))}
  </Table>
);

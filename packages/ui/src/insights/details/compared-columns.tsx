import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ChangeBadge, type DetailColumn } from "../detail-table.tsx";

interface Compared {
  revenue: string;
  previousRevenue: string | null;
}

/** What was sold in the period before, and the change. */
export const comparedColumns = <Row extends Compared>(): DetailColumn<Row>[] => [
  {
    head: translate("analytics.col.previous"),
    cell: ({ previousRevenue }) => (previousRevenue === null ? "—" : formatRupees(previousRevenue)),
  },
  changeColumn(),
];

export const changeColumn = <Row extends Compared>(): DetailColumn<Row> => ({
  head: translate("analytics.col.change"),
  cell: ({ revenue, previousRevenue }) => <ChangeBadge current={revenue} previous={previousRevenue} />,
});

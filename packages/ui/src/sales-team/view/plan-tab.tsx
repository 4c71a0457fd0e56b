/*
 * Shows the plan a salesperson earns by: its name and type, its terms, its rates as a table, and
 * the month's sales and commission below. The caller does the reading and passes in the facts;
 * `planRateRows` turns the plan into bands and rates, whatever its type. Which slab has been
 * reached is not worked out here, so the status column holds a dash, which for a tiered plan is
 * explained in words. `SalespersonFacts` is shared with the details tab, which adds the person to
 * it.
 */
import type { CommissionSummary } from "#shared/commerce/commission.ts";
import type { CommissionPlanResponse } from "#shared/commerce/commission-plans.ts";
import type { SalespersonStatsResponse } from "#shared/commerce/salespersons.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { formatSlabAmount, planRateRows } from "../plan-terms.ts";
import { PlanTypePill } from "../plan-type-pill.tsx";

/** What the salesperson earns by, and has earned this month. */
export function SalespersonPlanTab({ stats, plan, earnings, effectiveFrom }: SalespersonFacts) {
  // What follows needs a plan, so without one the notice takes the place of the whole tab, the
  // month's figures included.
  if (!plan) {
    return (
      <ListNotice
        icon="commission"
        title={translate("salespersons.viewModal.planNone")}
        hint={translate("salespersons.viewModal.planNoneHint")}
      />
    );
  }
  // Affects just the heading of the first column. A plan that is not tiered gets the revenue
  // heading, as does a tiered one measured by revenue.
  const isByCount = plan.type === "tiered" && plan.tieredMetric === "count";
  // Used twice: as the title of the status cells and as the note below the table. For a plan
  // without slabs it is undefined, which leaves out both.
  const unknown = plan.type === "tiered" ? translate("salespersons.viewModal.slabUnknown") : undefined;
  // Pairs of label and value. The labels are the React keys as well, so no two may be the same.
  // `effectiveFrom` can be null, and an empty result of the formatting shows as "-"; a count of 0
  // is still shown as 0.
  const facts = [
    [translate("salespersons.viewModal.planPeriod"), translate("salespersons.viewModal.planMonthlyReset")],
    [translate("salespersons.viewModal.planEffective"), formatDayMonthYear(effectiveFrom) || "-"],
    [translate("salespersons.viewModal.planAssigned"), plan.assignedSalespersonCount],
  ];
  return (
    <div className="flex flex-col gap-4 p-4">
      <header>
        <h3 className="flex items-center gap-2 text-read font-semibold">
          {plan.name} <PlanTypePill type={plan.type} />
        </h3>
        <p className="mt-1 flex gap-6 text-ink-2">
          {facts.map(([label, value]) => (
            <span key={label}>
              <span className="text-ink-3">{label}</span> {value}
            </span>
          ))}
        </p>
      </header>
      <section>
        <Table rows="compact">
          <TableHead>
            <tr>
              <TableHeadCell>
                {/* An element, since a plain text would be cut short. */}
                <span>
                  {translate(
                    isByCount
                      ? "salespersons.viewModal.slabRangeCount"
                      : "salespersons.viewModal.slabRangeRevenue",
                  )}
                </span>
              </TableHeadCell>
              <TableHeadCell align="right">{translate("salespersons.viewModal.slabRate")}</TableHeadCell>
              <TableHeadCell align="right">{translate("salespersons.viewModal.slabStatus")}</TableHeadCell>
            </tr>
          </TableHead>
          <TableBody>
            {planRateRows(plan, formatSlabAmount).map(({ band, rate }) => (
              <TableRow key={band}>
                <TableCell>{band}</TableCell>
                <TableCell align="right" className="font-medium">
                  {rate}
                </TableCell>
                <TableCell align="right" className="text-ink-3" title={unknown}>
                  -
                </TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
        {unknown && <p className="mt-2 text-label text-ink-3">{unknown}</p>}
      </section>
      <section>
        <h3 className="mb-2 font-semibold">{translate("salespersons.viewModal.monthSummary")}</h3>
        <RecordFigures>
          <RecordFigure
            label={translate("salespersons.viewModal.revenueSoFar")}
            value={formatRupeesTrim(stats?.thisMonthSales)}
          />
          <RecordFigure
            label={translate("salespersons.viewModal.commEarned")}
            value={formatRupeesTrim(earnings?.totalEarned)}
            tone="text-success-ink"
          />
          <RecordFigure
            label={translate("words.outstanding")}
            value={formatRupeesTrim(earnings?.outstanding)}
            tone="text-warning-ink"
          />
        </RecordFigures>
      </section>
    </div>
  );
}

/** What is read about a salesperson; undefined while it is not known. */
export interface SalespersonFacts {
  /**
   * May be undefined while the plan is known, so the figures are read with `?.` and the formatter
   * has to cope with undefined.
   */
  stats: SalespersonStatsResponse | undefined;
  /**
   * When undefined, the plan tab shows its notice, while the details tab keeps its layout and
   * leaves the values of the plan open.
   */
  plan: CommissionPlanResponse | undefined;
  /** Of this month. */
  earnings: CommissionSummary | undefined;
  /** Since when the plan's terms hold. */
  effectiveFrom: string | null;
}

/*
 * Lets the user choose a commission plan and previews what the chosen one pays. The choice is
 * written straight to the shared form values, and the preview follows those values, so it changes
 * before anything is saved. The plan is looked up first among the offered ones and otherwise read
 * by its id. That keeps a plan visible in the select even when the list does not hold it.
 */
import { Link } from "react-router";
import { api } from "#ui/api/endpoints.ts";
import { useCommissionPlans } from "#ui/data/commission.ts";
import { useRead } from "#ui/data/reads.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectField } from "#ui/kit/fields/select-field.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { planOptionLabel, planRateRows } from "../plan-terms.ts";
import { PlanTypePill } from "../plan-type-pill.tsx";
import type { SalespersonFormControl } from "./details-section.tsx";

/** By which plan the salesperson earns. */
export function SalespersonPlanSection({ form }: { form: SalespersonFormControl }) {
  // While the list is loading or has failed this is empty, and the select offers "no plan" plus
  // the current plan if one is set.
  const plans = useCommissionPlans().data ?? [];
  // An empty string stands for no plan; it is the value of the first option.
  const planId = form.values.commissionPlanId;
  // Hooks must run on every render, so the read below is not put behind a condition. Its argument
  // changes instead: null when the list already has the plan, the id when it does not.
  const listed = plans.find(({ id }) => id === planId);
  // The one they have shows also while the others could not be read.
  const { data: unlisted } = useRead(api.commissionPlans.get, listed ? null : planId);
  // The list wins over the single read. Undefined here means that no preview is drawn.
  const plan = listed ?? unlisted;
  const rows = plan ? planRateRows(plan) : [];
  // The extra option is added just when the list lacks the current plan, so the select has an
  // option for its value and no second one. With "p9" chosen and "p1" and "p2" offered, the
  // options are no plan, p9, p1, p2, and p9 reads "-" until its own read answers.
  return (
    <>
      <SectionCard
        title={translate("salespersons.form.sectionPlan")}
        action={
          <Link
            to={SALES_TEAM_ROUTES.commissionPlans}
            className="text-label text-accent-ink"
            {...guideId("commission.salesperson-form.manage-plans-link")}
          >
            {translate("salespersons.form.managePlans")}
          </Link>
        }
        density="default"
      >
        <FieldGrid cols={2}>
          <SelectField
            label={translate("salespersons.form.planLabel")}
            hint={translate("salespersons.form.planHint")}
            value={planId}
            onChange={(commissionPlanId) => form.change({ commissionPlanId })}
            guide="commission.salesperson-form.plan-select"
          >
            <option value="">{translate("salespersons.form.noPlan")}</option>
            {planId && !listed && (
              // Also while nobody here may know the plan: "no plan" would be untrue.
              <option value={planId}>{unlisted ? planOptionLabel(unlisted) : "-"}</option>
            )}
            {plans.map((offered) => (
              <option key={offered.id} value={offered.id}>
                {planOptionLabel(offered)}
              </option>
            ))}
          </SelectField>
          <FormField
            label={translate("salespersons.form.effectiveFromLabel")}
            hint={translate("salespersons.form.effectiveFromHint")}
          >
            {(field) => <DateInput {...field} disabled value="" onChange={() => {}} />}
          </FormField>
        </FieldGrid>
        {plan && (
          <div className="rounded-(--radius) border border-line">
            <h3 className="flex items-center gap-2 px-3 py-2 font-semibold">
              {plan.name} <PlanTypePill type={plan.type} />
            </h3>
            <Table rows="compact">
              <TableHead>
                <tr>
                  <TableHeadCell>
                    {translate(
                      plan.type === "tiered"
                        ? "salespersons.form.previewBand"
                        : "salespersons.form.previewBasis",
                    )}
                  </TableHeadCell>
                  <TableHeadCell align="right">{translate("words.commission")}</TableHeadCell>
                </tr>
              </TableHead>
              <TableBody>
                {rows.map(({ band, rate }, index) => {
                  // The last row is taken as the best, so the order from planRateRows matters. Of
                  // three rows the one at index 2 is bold; a single row stays plain, having
                  // nothing to stand out from.
                  const isBest = rows.length > 1 && index === rows.length - 1;
                  // The band text is the row key, so bands must differ within a plan.
                  return (
                    <TableRow key={band}>
                      <TableCell className={classList(isBest && "font-semibold")}>{band}</TableCell>
                      <TableCell align="right" className={isBest ? "font-semibold" : undefined}>
                        {rate}
                      </TableCell>
                    </TableRow>
                  );
                })}
              </TableBody>
            </Table>
          </div>
        )}
      </SectionCard>
      <SectionCard
        inert
        title={translate("salespersons.form.sectionPlanHistory")}
        subtitle={translate("salespersons.form.planHistorySubtitle")}
      >
        <p>{translate("salespersons.form.planHistoryEmpty")}</p>
      </SectionCard>
    </>
  );
}

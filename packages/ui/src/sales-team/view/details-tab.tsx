/*
 * Sums up a salesperson: four figures on top, then the contact details beside the terms of the
 * plan. It reads nothing itself; the caller passes the person, who must be known, and the facts,
 * which may still be undefined. Values that are not known are passed on as undefined or shown as
 * "-", so that they are not taken for a zero.
 */
import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import type { SalespersonFacts } from "./plan-tab.tsx";

interface SalespersonDetailsTabProps extends SalespersonFacts {
  /**
   * Required, unlike the facts it joins, so the contact block can be filled while stats, plan and
   * earnings are still unknown.
   */
  person: SalespersonResponse;
}

export function SalespersonDetailsTab(props: SalespersonDetailsTabProps) {
  const { person, stats, plan, earnings, effectiveFrom } = props;
  // In the order in which they are written out. Empty parts are dropped before joining, so a
  // person with just a city and a state gets "city, state" with no stray commas.
  const address = [
    person.addressLine1,
    person.addressLine2,
    person.area,
    person.city,
    person.state,
    person.pincode,
  ];
  // Stands in the row for the current slab, which is there for a tiered plan alone. The dash says
  // that the slab is not known, and the title says so in words.
  const unknownSlab = (
    <span className="text-ink-3" title={translate("salespersons.viewModal.slabUnknown")}>
      -
    </span>
  );
  return (
    <div className="flex flex-col gap-4 p-4">
      <RecordFigures>
        <RecordFigure
          label={translate("salespersons.viewModal.thisMonthSales")}
          value={formatRupeesRounded(stats?.thisMonthSales)}
          sub={stats && translate("salespersons.viewModal.billsCount", { n: stats.thisMonthBills })}
        />
        <RecordFigure
          label={translate("salespersons.viewModal.commissionEarned")}
          value={formatRupeesRounded(earnings?.totalEarned)}
          sub={translate("salespersons.viewModal.thisMonth")}
        />
        <RecordFigure
          label={translate("salespersons.viewModal.outstandingComm")}
          value={formatRupeesRounded(earnings?.outstanding)}
          sub={translate("salespersons.viewModal.unpaid")}
        />
        <RecordFigure
          label={translate("salespersons.viewModal.totalBills")}
          value={String(stats?.totalBills ?? "-")}
          sub={translate("salespersons.viewModal.sinceJoining")}
        />
      </RecordFigures>
      <div className="grid gap-x-8 sm:grid-cols-2">
        <DetailBlock
          label={translate("words.contact")}
          facts={[
            ["words.phone", person.phone],
            ["words.email", person.email],
            ["words.address", address.filter(Boolean).join(", ")],
            ["salespersons.viewModal.joined", person.joiningDate && formatDayMonthYear(person.joiningDate)],
          ]}
        />
        <DetailBlock
          label={translate("salespersons.form.planLabel")}
          facts={[
            ["commission.editor.planNameLabel", plan?.name],
            ["words.type", plan && translate(`commission.type.${plan.type}`)],
            plan?.type === "tiered" && ["salespersons.viewModal.currentSlab", unknownSlab],
            ["salespersons.form.effectiveFromLabel", effectiveFrom && formatDayMonthYear(effectiveFrom)],
          ]}
        />
      </div>
    </div>
  );
}

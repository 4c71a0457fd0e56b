import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailLine, DetailValue } from "#ui/kit/record/detail-line.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import type { SalespersonFacts } from "./plan-tab.tsx";

interface SalespersonDetailsTabProps extends SalespersonFacts {
  person: SalespersonResponse;
}

export function SalespersonDetailsTab(props: SalespersonDetailsTabProps) {
  const { person, stats, plan, earnings, effectiveFrom } = props;
  const address = [
    person.addressLine1,
    person.addressLine2,
    person.area,
    person.city,
    person.state,
    person.pincode,
  ];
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
        <DetailBlock label={translate("salespersons.viewModal.contact")}>
          <DetailValue label={translate("salespersons.viewModal.phone")} value={person.phone} />
          <DetailValue label={translate("salespersons.viewModal.email")} value={person.email} />
          <DetailValue
            label={translate("salespersons.viewModal.address")}
            value={address.filter(Boolean).join(", ")}
          />
          <DetailValue
            label={translate("salespersons.viewModal.joined")}
            value={person.joiningDate && formatDayMonthYear(person.joiningDate)}
          />
        </DetailBlock>
        <DetailBlock label={translate("salespersons.viewModal.commissionPlan")}>
          <DetailValue label={translate("salespersons.viewModal.planName")} value={plan?.name} />
          <DetailValue
            label={translate("salespersons.viewModal.planType")}
            value={plan && translate(`commission.type.${plan.type}`)}
          />
          {plan?.type === "tiered" && (
            <DetailLine label={translate("salespersons.viewModal.currentSlab")}>
              <span className="text-ink-3" title={translate("salespersons.viewModal.slabUnknown")}>
                -
              </span>
            </DetailLine>
          )}
          <DetailValue
            label={translate("salespersons.viewModal.effectiveFrom")}
            value={effectiveFrom && formatDayMonthYear(effectiveFrom)}
          />
        </DetailBlock>
      </div>
    </div>
  );
}

import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { PartyDetailLine, PartyDetailValue } from "#ui/kit/record/detail-line.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatIsoDayMonthYear } from "#ui/lib/date-format.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { PartyFigure, PartyFigures } from "#ui/parties/figure.tsx";
import { COMMISSION_TYPE_LABELS } from "../plan-terms.ts";
import type { SalespersonFacts } from "./facts.ts";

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
      <PartyFigures>
        <PartyFigure
          label={translate("salespersons.viewModal.thisMonthSales")}
          value={stats ? formatRupeesRounded(stats.thisMonthSales) : "-"}
          sub={
            stats &&
            fillPlaceholders(translate("salespersons.viewModal.billsCount"), { n: stats.thisMonthBills })
          }
        />
        <PartyFigure
          label={translate("salespersons.viewModal.commissionEarned")}
          value={earnings ? formatRupeesRounded(earnings.totalEarned) : "-"}
          sub={translate("salespersons.viewModal.thisMonth")}
        />
        <PartyFigure
          label={translate("salespersons.viewModal.outstandingComm")}
          value={earnings ? formatRupeesRounded(earnings.outstanding) : "-"}
          sub={translate("salespersons.viewModal.unpaid")}
        />
        <PartyFigure
          label={translate("salespersons.viewModal.totalBills")}
          value={String(stats?.totalBills ?? "-")}
          sub={translate("salespersons.viewModal.sinceJoining")}
        />
      </PartyFigures>
      <div className="grid gap-x-8 sm:grid-cols-2">
        <DetailBlock label={translate("salespersons.viewModal.contact")}>
          <PartyDetailValue label={translate("salespersons.viewModal.phone")} value={person.phone} />
          <PartyDetailValue label={translate("salespersons.viewModal.email")} value={person.email} />
          <PartyDetailValue
            label={translate("salespersons.viewModal.address")}
            value={address.filter(Boolean).join(", ")}
          />
          <PartyDetailValue
            label={translate("salespersons.viewModal.joined")}
            value={person.joiningDate && formatIsoDayMonthYear(person.joiningDate)}
          />
        </DetailBlock>
        <DetailBlock label={translate("salespersons.viewModal.commissionPlan")}>
          <PartyDetailValue label={translate("salespersons.viewModal.planName")} value={plan?.name} />
          <PartyDetailValue
            label={translate("salespersons.viewModal.planType")}
            value={plan && translate(COMMISSION_TYPE_LABELS[plan.type])}
          />
          <PartyDetailLine label={translate("salespersons.viewModal.currentSlab")}>
            <span className="text-ink-3" title={translate("salespersons.viewModal.slabUnknown")}>
              -
            </span>
          </PartyDetailLine>
          <PartyDetailValue
            label={translate("salespersons.viewModal.effectiveFrom")}
            value={effectiveFrom && formatIsoDayMonthYear(effectiveFrom)}
          />
        </DetailBlock>
      </div>
    </div>
  );
}

/*
 * Shows one posted GST settlement: its set-off table, the payment facts below it, and buttons to
 * open the journal entry or void the settlement. The amounts arrive as text by head and by pair,
 * and go through the helpers of setoff.ts into the shape the table takes. No change handler is
 * passed on, which is what makes the table read-only here.
 */
import { useNavigate } from "react-router";
import type { GstSettlementResponse } from "#shared/accounting/gst-settlements.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { DetailLine } from "#ui/kit/record/detail-line.tsx";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { askVoid } from "../entries/ask-void.ts";
import { headsToPaise, setoffEntriesOf } from "./setoff.ts";
import { SetoffTable } from "./setoff-table.tsx";

interface GstSettledCardProps {
  settlement: GstSettlementResponse;
  isUtgst: boolean;
  /**
   * Decides only whether the void button is drawn; the card does not look at the settlement's own
   * status.
   */
  canVoid: boolean;
}

/** A month that is settled, as it was posted. */
export function GstSettledCard({ settlement, isUtgst, canVoid }: GstSettledCardProps) {
  const navigate = useNavigate();
  const { number, journalEntryId, interest, lateFee } = settlement;
  // Gives false for a zero amount, and the list below drops a false value together with its label.
  // Interest of "0.00" therefore leaves no line, while "150.00" is formatted and shown.
  const amount = (text: string) => !isZeroAmount(text) && formatRupees(text);
  // The order here is the order on screen, and the label doubles as the React key, so two facts
  // must not share one. An empty or null value is left out like a false one. The total skips the
  // zero test and is shown even when nothing was paid in cash.
  const facts = [
    [translate("accounting.gstSettle.paymentDate"), formatDayMonthYear(settlement.paymentDate)],
    [translate("accounting.money.paidFrom"), settlement.paidFromName],
    [translate("accounting.gstSettle.interest"), amount(interest)],
    [translate("accounting.gstSettle.lateFee"), amount(lateFee)],
    [translate("accounting.gstSettle.cpin"), settlement.challanCpin],
    [translate("accounting.gstSettle.cin"), settlement.challanCin],
    [translate("accounting.gstSettle.totalPaid"), formatRupees(settlement.totalPaid)],
  ] as const;
  return (
    <section className="flex-none" {...guideId("accounting.gst-settle.settled")}>
      <header className="flex h-11 items-center gap-2 px-4">
        <h2 className="flex-1 text-read font-semibold">
          {translate("accounting.gstSettle.settledTitle")} · {number}
        </h2>
        {journalEntryId && (
          <Button
            variant="ghost"
            onClick={() => void navigate(ACCOUNTING_ROUTES.entry(journalEntryId))}
            guide="accounting.gst-settle.entry"
          >
            {translate("accounting.gstSettle.viewEntry")}
          </Button>
        )}
        {canVoid && (
          <Button
            variant="danger"
            onClick={() =>
              askVoid({
                number,
                text: translate("accounting.gstSettle.voidHint"),
                // Runs with the reason that askVoid hands over, so the click on the button alone
                // voids nothing.
                run: (reason) => api.accounting.voidGstSettlement(settlement.id, { reason }),
                guide: "accounting.gst-settle",
              })
            }
            guide="accounting.gst-settle.void"
          >
            {translate("accounting.voucher.voidAction")}
          </Button>
        )}
      </header>
      <SetoffTable
        liability={headsToPaise(settlement.liability)}
        credit={headsToPaise(settlement.credit)}
        entries={setoffEntriesOf(settlement.setoff)}
        isUtgst={isUtgst}
      />
      <div className="px-4 py-3">
        {facts.map(
          ([label, value]) =>
            value && (
              <DetailLine key={label} label={label}>
                {value}
              </DetailLine>
            ),
        )}
      </div>
    </section>
  );
}

/*
 * Draws the hub section that sets money coming in beside money going out: a bar for receivables, a
 * bar for payables and a block for GST. PartyBalances takes the figures ready-made from the
 * overview, pairs each age bucket with a label and a colour, and hands them to AgeingBar, which
 * turns amounts into widths through segmentWidth. GstPosition reads the sign of its amount to tell
 * a payable from a credit. These parts do not navigate themselves: they call back, and
 * PartyBalances picks the route.
 */
import { useNavigate } from "react-router";
import { toPaiseSigned } from "#shared/money/paise.ts";
import type { AccountingOverview } from "#shared/reports/accounting-overview.ts";
import { addDays, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { BAND_COLOURS } from "../band-colours.ts";
import { HubSection } from "./section.tsx";

/** What customers owe the shop, and what the shop owes suppliers and the state. */
export function PartyBalances({ overview }: { overview: AccountingOverview }) {
  const { receivables, payables, gstPayable, gstDueDate } = overview;
  const navigate = useNavigate();
  // Takes a whole bucket and pulls out its amount, so receivables.current or payables.notDue can
  // be passed as they stand. Amounts stay strings here and become numbers only where a width is
  // worked out.
  const segment = (label: string, { amount }: { amount: string }, colour: string) => ({
    label,
    amount,
    colour,
  });
  return (
    <HubSection
      title={translate("accounting.receivablesPayables")}
      className="border-t border-line lg:border-t-0 lg:border-l"
    >
      <AgeingBar
        label={translate("accounting.youAreOwed")}
        total={receivables.total}
        segments={[
          segment(translate("accounting.current"), receivables.current, BAND_COLOURS.fine),
          segment(translate("accounting.days1to60"), receivables.dueSoon, BAND_COLOURS.late),
          segment(translate("accounting.overdue"), receivables.overdue, BAND_COLOURS.overdue),
        ]}
        onOpen={() => void navigate(ACCOUNTING_ROUTES.receivables)}
        guide="accounting.hub.ar-block"
      />
      <AgeingBar
        label={translate("accounting.youOwe")}
        total={payables.total}
        segments={[
          segment(translate("accounting.notDue"), payables.notDue, BAND_COLOURS.fine),
          segment(translate("accounting.dueSoon"), payables.dueSoon, BAND_COLOURS.late),
          segment(translate("accounting.overdue"), payables.overdue, BAND_COLOURS.overdue),
        ]}
        onOpen={() => void navigate(ACCOUNTING_ROUTES.payables)}
        guide="accounting.hub.ap-block"
      />
      <GstPosition
        amount={gstPayable}
        dueDate={gstDueDate}
        onSettle={() => {
          // Due on a day of the month after it.
          const month = addDays(`${gstDueDate.slice(0, 7)}-01`, -1).slice(0, 7);
          // A due date of 2024-05-20 becomes 2024-05-01, one day back is 2024-04-30, and the
          // settlement opens for 2024-04. Going through the first of the month also carries
          // January back into December of the year before.
          void navigate(
            gstDueDate ? ACCOUNTING_ROUTES.gstSettlementOf(month) : ACCOUNTING_ROUTES.gstSettlement,
          );
        }}
      />
    </HubSection>
  );
}

interface GstPositionProps {
  /** Output tax less input tax. */
  amount: string;
  /**
   * When empty, the date is left out of the filing line.
   */
  dueDate: string;
  onSettle: () => void;
}

/**
 * The sign selects the wording, so the minus is taken off before formatting: -1200.00 reads as a
 * credit of 1200, not as a negative payable. Zero is not below zero and therefore shows as
 * payable.
 */
function GstPosition({ amount, dueDate, onSettle }: GstPositionProps) {
  const isCredit = Number(amount) < 0;
  // Stays an empty string without a due date, so that the filing text joined to it stands alone. A
  // credit shows its own note and leaves this value unused.
  const due = dueDate && `${translate("accounting.due")} ${formatDayMonthYear(dueDate)} · `;
  return (
    <div className="border-t border-line-soft px-4 py-2" {...guideId("accounting.hub.gst-block")}>
      <div className="flex items-baseline justify-between gap-3">
        <span className="text-label font-medium text-ink-2">
          {translate(isCredit ? "accounting.gstCredit" : "accounting.gstPayable")}
        </span>
        <span className="text-title font-semibold">{formatRupeesRounded(amount.replace("-", ""))}</span>
      </div>
      <div className="flex items-center justify-between gap-3 text-label text-ink-3">
        <span>
          {isCredit ? translate("accounting.gstCreditNote") : due + translate("accounting.fileGstr3b")}
        </span>
        <Button variant="ghost" onClick={onSettle} guide="accounting.hub.gst-settle">
          {translate("accounting.settleGst")} →
        </Button>
      </div>
    </div>
  );
}

interface AgeingSegment {
  label: string;
  amount: string;
  colour: string;
}

interface AgeingBarProps {
  label: string;
  /**
   * Widths are shares of this figure, not of the sum of the segments; where the segments add up to
   * less, the rest of the bar keeps its background.
   */
  total: string;
  /**
   * Drawn from left to right in this order, once as the bar and once as the legend. The labels
   * serve as React keys and must differ within one bar.
   */
  segments: readonly AgeingSegment[];
  onOpen: () => void;
  guide: string;
}

/** A segment's share of the whole, in percent. */
function segmentWidth(amount: string, total: string): number {
  // Both amounts go through paise, so the ratio is taken between whole numbers: 250.00 of 1000.00
  // is 25000 / 100000, which gives 25.
  const whole = toPaiseSigned(total);
  // A total of zero or less yields 0 and leaves the bar empty; dividing by zero would put NaN or
  // Infinity into the CSS width.
  return whole > 0n ? (Number(toPaiseSigned(amount)) / Number(whole)) * 100 : 0;
}

/** How much of a debt is due when. */
const AgeingBar = ({ label, total, segments, onOpen, guide }: AgeingBarProps) => (
  <PlainButton
    className="block w-full border-t border-line-soft px-4 py-2 text-left hover:bg-hover focus-visible:-outline-offset-2"
    onClick={onOpen}
    guide={guide}
  >
    <span className="flex items-baseline justify-between gap-3">
      <span className="text-label font-medium text-ink-2">{label}</span>
      <span className="text-title font-semibold">{formatRupeesRounded(total)}</span>
    </span>
    <span className="my-1.5 flex h-2 overflow-hidden rounded-(--radius-sm) bg-press">
      {segments.map((segment) => (
        <span
          key={segment.label}
          style={{ width: `${segmentWidth(segment.amount, total)}%`, background: segment.colour }}
        />
      ))}
    </span>
    <span className="flex flex-wrap gap-x-4 text-label text-ink-3">
      {segments.map((segment) => (
        <span key={segment.label} className="flex items-center gap-1.5">
          <span className="size-2 flex-none rounded-[2px]" style={{ background: segment.colour }} />
          {segment.label} <span className="text-ink-2">{formatRupeesRounded(segment.amount)}</span>
        </span>
      ))}
    </span>
  </PlainButton>
);

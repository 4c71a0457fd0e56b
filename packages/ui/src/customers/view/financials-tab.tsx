/*
 * Shows how one customer stands on credit: the balance, the limit and what is left of it, the last
 * payment, spending figures, and the overdue amounts by age. The tab reads the financials by the
 * customer's id and shows a pending or error panel until they arrive. The balance comes from the
 * customer record passed in, the spending and the bands from the financials, and the credit left
 * is worked out from both. The parts below the tab get the loaded object as props, so they do no
 * reading and keep no state.
 */
import {
  type CustomerFinancials,
  OVERDUE_BANDS,
  type OverdueBand,
} from "#shared/commerce/customer-financials.ts";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { creditStanding } from "#ui/data/credit-standing.ts";
import { dueAndAdvance } from "#ui/data/customers.ts";
import { useRead } from "#ui/data/reads.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { RecordFigure, RecordFigures } from "#ui/kit/record/record-figures.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { BALANCE_TONE_CLASSES, formatBalance, formatRupees } from "#ui/lib/money-format.ts";

/**
 * `satisfies` makes the compiler ask for an entry for each `OverdueBand`, while `as const` keeps
 * the label keys as literals. A band added to the type fails to compile here until it has a label
 * and a colour. Tailwind generates only class names it finds whole in the source, so keep the bar
 * classes written out and don't build them from parts.
 */
const BANDS = {
  current: { labelKey: "customers.financials.bandCurrent", bar: "bg-success-ink" },
  days1To30: { labelKey: "customers.financials.band1To30", bar: "bg-warning-ink" },
  days31To60: { labelKey: "customers.financials.band31To60", bar: "bg-warning-ink" },
  days61To90: { labelKey: "customers.financials.band61To90", bar: "bg-danger-ink" },
  days90Plus: { labelKey: "customers.financials.band90Plus", bar: "bg-danger-ink" },
} as const satisfies Record<OverdueBand, { labelKey: TextKey; bar: string }>;

/** Where a customer stands: what is owed, how late, and how much more may go on credit. */
export function CustomerFinancialsTab({ customer }: { customer: CustomerWithBalanceResponse }) {
  const { data: financials, error, refetch } = useRead(api.customers.financials, customer.id);
  // The test is on the data, not on the error: financials that are present are shown even if an
  // error is set too. Past this point the children can rely on a loaded object.
  if (!financials) {
    return (
      <DetailPending error={error} title={translate("customers.financials.loadError")} refetch={refetch} />
    );
  }
  return (
    <div
      className="flex min-h-0 flex-1 flex-col gap-6 overflow-y-auto p-4"
      {...guideId("customers.customer-modal.financials")}
    >
      <StandingFigures customer={customer} financials={financials} />
      <RecordFigures>
        <RecordFigure
          label={translate("customers.financials.lifetimeSpend")}
          value={formatRupees(financials.lifetimeSpend)}
          sub={pluralize(financials.billCount, translate("words.billOne"), translate("words.billMany"))}
        />
        <RecordFigure
          label={translate("customers.financials.yearSpend")}
          value={formatRupees(financials.currentYearSpend)}
          sub={translate("customers.financials.yearMonths")}
        />
        <RecordFigure
          label={translate("customers.financials.avgOrder")}
          value={formatRupees(financials.avgOrderValue)}
          sub={translate("customers.financials.perBill")}
        />
      </RecordFigures>
      <OverdueBands financials={financials} />
    </div>
  );
}

interface FinancialsProps {
  customer: CustomerWithBalanceResponse;
  financials: CustomerFinancials;
}

/**
 * The line under the balance is chosen in order. Partial financials come first and say that only
 * own branches are counted. Next comes the text for a customer who both owes and has money in
 * advance, such as "₹1,000 due, ₹400 in advance" for a balance of 600.00 with 400.00 held. If that
 * is undefined, the tone decides between the advance text and the number of open invoices.
 */
function StandingFigures({ customer, financials }: FinancialsProps) {
  // A settled balance is printed as a zero amount without colour; the other tones pick their class
  // from `BALANCE_TONE_CLASSES`.
  const balance = formatBalance(customer.balanceDue);
  // Without a result there is no limit, and both credit figures say so. A limit of "0.00" does
  // give a result, with nothing available. `over` is null until the limit is passed: 12500.00 owed
  // against 10000.00 gives "0.00" available and "2500.00" over, which turns the figure red.
  const credit = creditStanding(customer, financials);
  const { lastPayment } = financials;
  const noLimit = translate("customers.financials.noLimit");
  return (
    <RecordFigures>
      <RecordFigure
        label={translate("words.outstanding")}
        value={balance.tone === "settled" ? formatRupees(0) : balance.text}
        tone={balance.tone === "settled" ? undefined : BALANCE_TONE_CLASSES[balance.tone]}
        sub={
          financials.partial
            ? translate("customers.financials.ownBranches")
            : (dueAndAdvance(customer) ??
              (balance.tone === "advance"
                ? translate("customers.financials.advanceHeld")
                : pluralize(
                    financials.openInvoiceCount,
                    translate("customers.financials.openInvoiceOne"),
                    translate("customers.financials.openInvoiceMany"),
                  )))
        }
      />
      <RecordFigure
        label={translate("customers.financials.creditLimit")}
        value={formatRupees(credit?.limit)}
        sub={credit ? translate("customers.financials.limitOnRecord") : noLimit}
      />
      <RecordFigure
        label={translate("customers.financials.available")}
        value={formatRupees(credit?.available)}
        tone={credit?.over ? "text-danger-ink" : undefined}
        sub={
          !credit
            ? noLimit
            : credit.over
              ? translate("customers.financials.overLimit", { amount: formatRupees(credit.over) })
              : translate("customers.financials.leftToBill")
        }
      />
      <RecordFigure
        label={translate("customers.financials.lastPayment")}
        value={formatRupees(lastPayment?.amount)}
        sub={
          lastPayment ? formatDayMonthYear(lastPayment.date) : translate("customers.financials.noPayments")
        }
      />
    </RecordFigures>
  );
}

/**
 * Bars are drawn against the largest band, not against the total, so the largest fills its track:
 * with bands of 500 and 2000 the widths are 25% and 100%.
 */
function OverdueBands({ financials }: { financials: CustomerFinancials }) {
  const { overdue, openInvoiceCount, oldestOpenInvoiceDate } = financials;
  // A band missing from `overdue` counts as zero, so each band keeps its row, in the order of
  // `OVERDUE_BANDS`. The amount stays a string for display; the number serves just the bar width
  // and the text weight.
  const bands = OVERDUE_BANDS.map((band) => ({
    band,
    amount: overdue[band] ?? "0.00",
    size: Number(overdue[band] ?? 0),
  }));
  // The leading 0 keeps the result from being -Infinity for an empty list. When every band is zero
  // `largest` is 0, and the width below falls back to 0% instead of dividing by zero.
  const largest = Math.max(0, ...bands.map(({ size }) => size));
  return (
    <section>
      <header className="mb-2 flex items-baseline justify-between gap-3">
        <h3 className="font-semibold">{translate("customers.filter.overdue")}</h3>
        {oldestOpenInvoiceDate && (
          <span className="text-label text-ink-3">
            {translate("customers.financials.oldestOpen", {
              date: formatDayMonthYear(oldestOpenInvoiceDate),
            })}
          </span>
        )}
      </header>
      {openInvoiceCount === 0 ? (
        <p className="text-ink-2">{translate("customers.financials.nothingOwed")}</p>
      ) : (
        bands.map(({ band, amount, size }) => (
          <div key={band} className="flex h-6.5 items-center gap-3">
            <span className="w-24 flex-none text-ink-2">{translate(BANDS[band].labelKey)}</span>
            <span className="h-2 min-w-0 flex-1 rounded-full bg-press">
              <span
                className={classList("block h-full rounded-full", BANDS[band].bar)}
                style={{ width: `${largest > 0 ? (size / largest) * 100 : 0}%` }}
              />
            </span>
            <span className={classList("w-28 flex-none text-right", size > 0 ? "font-medium" : "text-ink-3")}>
              {formatRupees(amount)}
            </span>
          </div>
        ))
      )}
      <p className="mt-2 text-label text-ink-3">{translate("customers.financials.overdueHint")}</p>
    </section>
  );
}

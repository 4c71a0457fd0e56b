/*
 * Draws the rows that dashboard cards are filled with: payment methods with their shares, ranked
 * items and customers who owe. The lists get their rows and the text for an empty list from the
 * caller, and keep the order given. `RankedRow` has no columns of its own and takes them from the
 * grid around it, which `RankedList` supplies for items.
 */
import type { ReactNode } from "react";
import type {
  DashboardDueCustomer,
  DashboardPaymentSplit,
  DashboardTopItem,
} from "#shared/reports/dashboards.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { initialsOf } from "#ui/lib/avatar.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { SectionNote } from "../card-section.tsx";
import { paymentMethodLabel, sumOf } from "../labels.ts";

interface ShortListProps<Row> {
  rows: readonly Row[];
  emptyLabel: string;
}

/** How the money came in, each method with its share. */
export function PaymentMixBars({ rows, emptyLabel }: ShortListProps<DashboardPaymentSplit>) {
  // Shares are parts of this sum: 750 and 250 give 75% and 25%. Each is rounded by itself, so
  // three equal amounts show 33% each and add up to 99%. With a sum of 0 or less every share is 0,
  // which also avoids a division by zero.
  const total = sumOf(rows, (row) => row.amount);
  if (rows.length === 0) return <SectionNote>{emptyLabel}</SectionNote>;
  return (
    <ul className="flex flex-col gap-2.5">
      {rows.map(({ method, amount }) => {
        // Where more was given back than taken there is no bar.
        const share = total > 0 ? Math.max(0, Math.round((Number(amount) / total) * 100)) : 0;
        return (
          <li key={method}>
            <div className="flex items-baseline gap-2">
              <span className="min-w-0 flex-1 truncate">{paymentMethodLabel(method)}</span>
              <span className="font-medium">{formatRupeesRounded(amount)}</span>
              <span className="w-9 text-right text-label text-ink-3">{share}%</span>
            </div>
            <div className="mt-1 h-1.5 overflow-hidden rounded-full bg-line-soft">
              <div className="h-full rounded-full bg-accent" style={{ width: `${share}%` }} />
            </div>
          </li>
        );
      })}
    </ul>
  );
}

interface RankedRowProps {
  /**
   * Counted from 1.
   */
  place: number;
  name: string;
  /** Small, before the figure. */
  note: ReactNode;
  children: ReactNode;
}

/** In a grid of four columns. */
export const RankedRow = ({ place, name, note, children }: RankedRowProps) => (
  <li className="col-span-full grid h-6.5 grid-cols-subgrid items-center">
    <span className="text-label text-ink-3">{place}</span>
    <span className="truncate" title={name}>
      {name}
    </span>
    <span className="text-right text-label text-ink-3">{note}</span>
    <span className="text-right font-medium">{children}</span>
  </li>
);

/** What sold best. */
export function RankedList({ rows, emptyLabel }: ShortListProps<DashboardTopItem>) {
  // A row without `itemId` is keyed by its name. `Number` strips the padding zeros of a quantity,
  // so 2.500 is shown as ×2.5.
  if (rows.length === 0) return <SectionNote>{emptyLabel}</SectionNote>;
  return (
    <ol className="grid grid-cols-[1rem_minmax(0,1fr)_auto_auto] gap-x-2">
      {rows.map(({ itemId, itemName, quantity, revenue }, index) => (
        <RankedRow key={itemId ?? itemName} place={index + 1} name={itemName} note={`×${Number(quantity)}`}>
          {formatRupeesRounded(revenue)}
        </RankedRow>
      ))}
    </ol>
  );
}

interface DueCustomerRowProps {
  customer: DashboardDueCustomer;
  /**
   * The number appears only when this is set and the customer has one. The row writes +91 before
   * it, so `phone` has to come without the country code.
   */
  showPhone?: boolean;
  /** Without it the row leads nowhere. */
  onOpen: (() => void) | undefined;
  guide?: string;
}

/**
 * The whole row is one button. Without `onOpen` it is disabled but still shows the name and the
 * balance.
 */
export const DueCustomerRow = ({ customer, showPhone, onOpen, guide }: DueCustomerRowProps) => (
  <PlainButton
    data-kb-row=""
    className="flex min-h-8 w-full items-center gap-2 border-t border-line-soft px-4 py-1 text-left hover:bg-hover focus-visible:-outline-offset-2"
    disabled={!onOpen}
    onClick={onOpen}
    guide={guide}
  >
    <span
      aria-hidden="true"
      className="flex size-6 flex-none items-center justify-center rounded-full bg-press text-cap font-medium text-ink-2"
    >
      {initialsOf(customer.name)}
    </span>
    <span className="min-w-0 flex-1">
      <span className="block truncate" title={customer.name}>
        {customer.name}
      </span>
      {showPhone && customer.phone && (
        <span className="block text-label text-ink-3">+91 {customer.phone}</span>
      )}
    </span>
    <span className="flex-none font-medium text-warning-ink">{formatRupeesRounded(customer.balance)}</span>
  </PlainButton>
);

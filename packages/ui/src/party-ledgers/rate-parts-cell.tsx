import { rateTagLabel } from "#shared/accounting/rate-ledgers.ts";
import type { StatementRatePart } from "#shared/reports/party-statements.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { rateLedgerLabels } from "./statement.ts";

/** The GST rates of a voucher; with several, also what was taxed at each. */
export function RatePartsCell({ parts = [] }: { parts?: readonly StatementRatePart[] | undefined }) {
  const words = rateLedgerLabels();
  return parts.map(({ rate, amount }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a voucher never change their order.
    <div key={index} className="flex gap-2 text-label text-ink-3">
      <span className="min-w-0 flex-1 truncate">
        {parts.length > 1 && "↳ "}
        {rateTagLabel(rate, words)}
      </span>
      {parts.length > 1 && formatRupeesTrim(amount)}
    </div>
  ));
}

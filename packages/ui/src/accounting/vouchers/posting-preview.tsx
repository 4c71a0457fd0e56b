/*
 * Shows what a voucher will do and whether it can be posted. PostingPreview lists debits and
 * credits with an optional note below them, and VoucherBalanceRow is a status line with the
 * difference between the sides. Both draw only what their props hold and keep no state.
 */
import type { PostingPreviewRow } from "#shared/accounting/voucher-lines.ts";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";

interface PostingPreviewProps {
  /**
   * Null and an empty list look the same: both bring up the text for an empty preview. The note is
   * drawn whether or not there are rows.
   */
  rows: readonly PostingPreviewRow[] | null;
  note: string | null;
}

/** Which accounts the simple form moves. */
export const PostingPreview = ({ rows, note }: PostingPreviewProps) => (
  <section {...guideId("accounting.voucher.preview")}>
    <h2 className="text-read font-semibold">{translate("accounting.voucher.preview")}</h2>
    {!rows?.length && <p className="pt-1 text-ink-3">{translate("accounting.voucher.previewEmpty")}</p>}
    <ul className="pt-1">
      {rows?.map(({ accountName, partyName, debit, credit }, index) => {
        // The debit alone decides the side. A row with debit "0" and credit "500.00" is marked Cr,
        // indented and shows 500.00; a row with zero on both sides would also read as Cr.
        const isDebit = Number(debit) > 0;
        return (
          <li
            // biome-ignore lint/suspicious/noArrayIndexKey: the lines have nothing else to tell them apart.
            key={index}
            className={`flex min-h-8 items-center gap-2 border-b border-line-soft ${isDebit ? "" : "pl-6"}`}
          >
            <span className="w-5 flex-none text-label text-ink-3">{isDebit ? "Dr" : "Cr"}</span>
            <span className="min-w-0 flex-1">
              {accountName}
              {partyName && ` · ${partyName}`}
            </span>
            <span className="font-medium">{formatRupees(isDebit ? debit : credit)}</span>
          </li>
        );
      })}
    </ul>
    {note && <p className="pt-2 text-label text-ink-2">{note}</p>}
  </section>
);

interface VoucherBalanceRowProps {
  /**
   * Comes before the two fields below: while it is true, neither of them affects the row.
   */
  ready: boolean;
  /** Nothing is entered yet, so nothing is wrong. */
  isEmpty: boolean;
  /** What is wrong with lines that balance. */
  problem: string | null;
  /**
   * Shown in every state, also when it is zero.
   */
  difference: Paise;
}

/**
 * An empty voucher gets a neutral colour and icon instead of the warning, though its text is still
 * the problem or the message that the sides do not balance.
 */
export const VoucherBalanceRow = ({ ready, isEmpty, problem, difference }: VoucherBalanceRowProps) => (
  <div
    role="status"
    className={classList(
      "flex min-h-9 items-center gap-2 px-4 py-1 font-medium",
      ready && "bg-success-soft text-success-ink",
      !ready && (isEmpty ? "text-ink-3" : "bg-danger-soft text-danger-ink"),
    )}
    {...guideId("accounting.voucher.balance-row")}
  >
    <Icon name={ready ? "check" : isEmpty ? "infoCircle" : "alertCircle"} />
    <span className="flex-1">
      {ready
        ? translate("accounting.voucher.balanced")
        : (problem ?? translate("accounting.journal.notBalanced"))}
    </span>
    <span>
      {translate("accounting.journal.difference")} ₹{toRupees(difference)}
    </span>
  </div>
);

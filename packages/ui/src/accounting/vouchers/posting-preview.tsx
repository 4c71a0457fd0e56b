import type { PostingPreviewRow } from "#shared/accounting/voucher-lines.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";

interface PostingPreviewProps {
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

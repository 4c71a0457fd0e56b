import type { ReactNode } from "react";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";

/** A fact of a record: its label, and what is known of it. */
export function DetailLine({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex gap-3 py-1">
      <span className="w-(--label-width,7rem) flex-none text-ink-3">{label}</span>
      <span className="min-w-0 flex-1 wrap-break-word">{children}</span>
    </div>
  );
}

interface FactLook {
  /** A remark after the value. */
  note?: string | null | false;
  /** For codes. */
  mono?: boolean;
  /** The counter's own copy does not have it, which is not the same as empty. */
  notStored?: boolean;
}

interface DetailValueProps extends FactLook {
  label: string;
  value?: ReactNode;
}

export const DetailValue = ({ label, value, note, mono, notStored }: DetailValueProps) => (
  <DetailLine label={label}>
    {notStored ? (
      <NotStoredHereMark />
    ) : mono ? (
      <span className="input-mono">{value || "-"}</span>
    ) : (
      value || "-"
    )}
    {note && !notStored && <span className="ml-2 text-label text-ink-3">{note}</span>}
  </DetailLine>
);

/** A fact by its text, or none. */
type Fact = readonly [label: TextKey, value: ReactNode, look?: FactLook] | false | null | undefined | "";
export type Facts = readonly Fact[];

/** What is known of a record, one fact a row. */
export const DetailFacts = ({ of }: { of: Facts }) =>
  of.map(
    (fact) => fact && <DetailValue key={fact[0]} label={translate(fact[0])} value={fact[1]} {...fact[2]} />,
  );

export function NotStoredHereMark() {
  return <span className="text-ink-3">— {translate("common.offlineMode.notStoredHere")}</span>;
}

import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

/** A fact of a record: its label, and what is known of it. */
export function DetailLine({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex gap-3 py-1">
      <span className="w-(--label-width,7rem) flex-none text-ink-3">{label}</span>
      <span className="min-w-0 flex-1 wrap-break-word">{children}</span>
    </div>
  );
}

interface DetailValueProps {
  label: string;
  value?: string | null;
  /** A remark after the value. */
  note?: string | null | false;
  /** For codes. */
  mono?: boolean;
  /** The counter's own copy does not have it, which is not the same as empty. */
  notStored?: boolean;
}

export function DetailValue({ label, value, note, mono = false, notStored = false }: DetailValueProps) {
  return (
    <DetailLine label={label}>
      {notStored ? (
        <NotStoredHereMark />
      ) : (
        <>
          <span className={classList(mono && "input-mono")}>{value || "-"}</span>
          {note && <span className="ml-2 text-label text-ink-3">{note}</span>}
        </>
      )}
    </DetailLine>
  );
}

export function NotStoredHereMark() {
  return <span className="text-ink-3">— {translate("common.offlineMode.notStoredHere")}</span>;
}

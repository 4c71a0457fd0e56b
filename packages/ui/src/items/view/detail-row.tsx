import type { ReactNode } from "react";
import { NotStoredHereMark } from "#ui/kit/record/detail-line.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface DetailRowProps {
  label: string;
  children?: ReactNode;
  /** A remark after the value. */
  note?: string;
  /** For codes and amounts. */
  mono?: boolean;
  /** The counter's own copy does not have it, which is not the same as empty. */
  notStored?: boolean;
}

export function DetailRow({ label, children, note, mono = false, notStored = false }: DetailRowProps) {
  return (
    <div className="flex gap-3 py-0.5">
      <span className="w-37.5 flex-none text-ink-3">{label}</span>
      <span className={classList("min-w-0 flex-1 wrap-break-word", mono && "input-mono")}>
        {notStored ? <NotStoredHereMark /> : children}
        {note && !notStored && <span className="ml-2 text-label text-ink-3">{note}</span>}
      </span>
    </div>
  );
}

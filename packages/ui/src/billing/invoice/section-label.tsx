import type { ReactNode } from "react";

interface InvoiceSectionLabelProps {
  required?: boolean;
  /** Small words after the heading. */
  note?: string;
  children: ReactNode;
}

/** Heads a part of the editor's page. */
export const InvoiceSectionLabel = ({ required = false, note, children }: InvoiceSectionLabelProps) => (
  <h2 className="flex h-6 flex-none items-center gap-1 text-body font-semibold">
    {children}
    {required && <span className="text-danger-ink">*</span>}
    {note && <span className="text-label font-normal text-ink-3">{note}</span>}
  </h2>
);

import type { ReactNode } from "react";
import "./header.css";

interface BillFieldSlotProps {
  label: string;
  required?: boolean;
  children: ReactNode;
}

/** One labelled cell of the bill's header. */
export const BillFieldSlot = ({ label, required = false, children }: BillFieldSlotProps) => (
  <div className="flex h-6 min-w-0 items-center gap-2">
    <span title={label} className="w-20 flex-none truncate text-label font-medium text-ink-2">
      {label}
      {required && <span className="text-danger-ink"> *</span>}
    </span>
    <div className="flex h-full min-w-0 flex-1 items-center">{children}</div>
  </div>
);

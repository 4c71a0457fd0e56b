import type { ReactNode } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";
import "./rail.css";

interface PurchaseRailProps {
  /** Its width. */
  className: string;
  children: ReactNode;
}

/** Beside the lines of an order, a delivery or a return: what it comes to, and how it is saved. */
export const PurchaseRail = ({ className, children }: PurchaseRailProps) => (
  <aside
    className={classList(
      "purchase-rail flex flex-none flex-col gap-2 overflow-y-auto border-l border-line bg-sunken p-3",
      className,
    )}
  >
    {children}
  </aside>
);

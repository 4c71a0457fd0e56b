import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface PurchaseRailProps {
  /** Its width. */
  className: string;
  children: ReactNode;
}

/** Beside the lines of an order, a delivery or a return: what it comes to, and how it is saved. */
export const PurchaseRail = ({ className, children }: PurchaseRailProps) => (
  <aside
    className={classList(
      "flex flex-none flex-col gap-2 overflow-y-auto border-l border-line bg-sunken p-3",
      className,
    )}
  >
    {children}
  </aside>
);

interface RailButtonsProps {
  label: string;
  canSave: boolean;
  onSave: () => void;
  onLeave: () => void;
  /** The guide ids of the two. */
  guides: readonly [save: string, leave: string];
}

/** Posts a delivery or a debit note, or leaves it. */
export const RailButtons = ({ label, canSave, onSave, onLeave, guides }: RailButtonsProps) => (
  <>
    <Button size="railSave" disabled={!canSave} onClick={onSave} guide={guides[0]}>
      {label}
      <ShortcutKey id="complete" />
    </Button>
    <Button variant="ghost" size="commitGhost" onClick={onLeave} guide={guides[1]}>
      {translate("common.cancel")}
    </Button>
  </>
);

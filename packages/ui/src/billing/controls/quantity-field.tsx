import type { KeyboardEvent, RefObject } from "react";
import { useStore } from "zustand";
import { boxText, lineOfBox } from "#ui/goods/quantity-box.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { CartLine } from "../cart/line.ts";
import type { ItemEntry } from "./use-item-entry.ts";

/** With Ctrl it leads to the next bill, with Shift back. */
export const isPlainTab = ({ key, shiftKey, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  key === "Tab" && !shiftKey && !ctrlKey && !metaKey && !altKey;

interface QuantityFieldProps {
  entry: Pick<ItemEntry, "box" | "typeQuantity" | "leaveQuantity">;
  lines: readonly CartLine[];
  ref: RefObject<HTMLInputElement | null>;
  /** Enter leads back to the search; at the point of sale so does Tab. */
  onLeave: () => void;
  takesTab?: boolean;
  guide: string;
}

/** How many: of the next item, or of the line that was added last, which it names. */
export function QuantityField({ entry, lines, ref, onLeave, takesTab = false, guide }: QuantityFieldProps) {
  const box = useStore(entry.box);
  const line = lineOfBox(box, lines);
  return (
    <label className="field-box flex h-9 w-36 flex-none items-center gap-1.5 text-read">
      <span className="max-w-20 truncate text-body text-ink-3">
        {line?.name ?? translate("billing.pos.qty")}
      </span>
      <input
        ref={ref}
        inputMode="decimal"
        value={boxText(box, lines)}
        onChange={(event) => entry.typeQuantity(event.target.value)}
        onBlur={() => entry.leaveQuantity(box.lineUid)}
        onKeyDown={(event) => {
          if (event.key !== "Enter" && !(takesTab && isPlainTab(event))) return;
          event.preventDefault();
          onLeave();
        }}
        aria-label={translate("billing.pos.qty")}
        autoComplete="off"
        className="field-bare h-full text-right font-medium"
        {...guideId(guide)}
      />
    </label>
  );
}

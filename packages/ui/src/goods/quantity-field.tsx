import { type RefObject, useLayoutEffect, useRef, useState } from "react";
import { useStore } from "zustand";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { FieldInput } from "#ui/kit/fields/field-input.tsx";
import { Heard } from "#ui/kit/fields/heard.tsx";
import { isPlainTab } from "#ui/kit/shortcuts/match.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { boxText, emptyQuantityBox, isUnreadable, lineOfBox, shareOfBox } from "./quantity-box.ts";
import type { GoodsEntryState, GoodsLine } from "./use-goods-entry.ts";

interface QuantityFieldProps<Line> {
  entry: Pick<GoodsEntryState, "box" | "typeQuantity" | "leaveQuantity" | "endCount" | "giveUp">;
  lines: readonly Line[];
  /** What all of them come to, where somebody has to pay it. */
  total?: string | undefined;
  ref: RefObject<HTMLInputElement | null>;
  /** Back to the search: by Enter, and at the till by Tab too. */
  onLeave: () => void;
  returnsTab?: boolean | undefined;
  returnsEscape?: boolean;
  /** Why there cannot be so many of the line. */
  problemOf?: ((line: Line) => string | null) | undefined;
  guide: string;
}

/** "Toor dal 1 kg, 2, total ₹290" */
function heardOf({ name, quantity }: GoodsLine, total: string | undefined): string {
  const text = translate(total === undefined ? "billing.pos.goodsHeard" : "billing.pos.goodsHeardTotal");
  return fillPlaceholders(text, { name, quantity, total: formatRupeesTrim(total) });
}

/** How many: of the next item, or of the line that was added last, which it names. */
export function QuantityField<Line extends GoodsLine>(props: QuantityFieldProps<Line>) {
  const { entry, lines, total, ref, onLeave, returnsTab = false, returnsEscape = false, guide } = props;
  const box = useStore(entry.box);
  const line = lineOfBox(box, lines);
  const unit = shareOfBox(box, line)?.unit ?? line?.unit;
  const label = translate("billing.pos.qty");
  const value = boxText(box, lines);
  const [hasFocus, setFocus] = useState(false);
  // Who still types it knows.
  const problem = hasFocus
    ? null
    : isUnreadable(value)
      ? translate("common.unreadableNumber")
      : ((line && props.problemOf?.(line)) ?? null);
  const isTyped = useRef(false);
  // An item may arrive while the hand is on its way: its quantity is replaced by the first digit, not lengthened.
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each value.
  useLayoutEffect(() => {
    if (!isTyped.current && document.activeElement === ref.current) ref.current?.select();
  }, [value]);
  const last = lines.find(({ uid }) => uid === box.lastUid);
  return (
    <label
      title={problem ?? undefined}
      className={classList(
        "field-box flex h-9 w-[clamp(11rem,16vw,18rem)] flex-none items-center gap-1.5 text-read",
        problem && "is-wrong",
      )}
    >
      <span
        className={classList("min-w-0 flex-1 truncate text-body", problem ? "text-danger-ink" : "text-ink-3")}
        onPointerEnter={({ currentTarget: shown }) => {
          shown.title = shown.scrollWidth > shown.clientWidth ? (line?.name ?? "") : "";
        }}
      >
        {problem ?? (line?.name ? `${label} · ${line.name}` : label)}
      </span>
      <FieldInput
        ref={ref}
        inputMode="decimal"
        value={value}
        // Typed over a "1", a "1" is no change, and yet the first digit of a 12.
        onInput={({ currentTarget }) => {
          isTyped.current = true;
          if (currentTarget.value === value) entry.typeQuantity(value);
        }}
        onChange={({ target, currentTarget }) => entry.typeQuantity(target.value || currentTarget.value)}
        onFocus={({ target }) => {
          isTyped.current = false;
          setFocus(true);
          target.select();
        }}
        onBlur={() => {
          setFocus(false);
          entry.leaveQuantity(box.line?.uid ?? null);
        }}
        onKeyDown={(event) => {
          const isForNext = !line && value !== emptyQuantityBox.text;
          if (event.key === "Escape" && isForNext) {
            event.preventDefault();
            entry.giveUp();
          }
          const isBack =
            event.key === "Enter" ||
            (returnsTab && isPlainTab(event)) ||
            (returnsEscape && event.key === "Escape");
          if (!isBack) return;
          event.preventDefault();
          entry.endCount();
          onLeave();
        }}
        aria-label={label}
        className="field-bare h-full w-10 flex-none text-right font-medium"
        // A long number is read to its last digit.
        style={{ minWidth: `${value.length + 1}ch` }}
        guide={guide}
      />
      {unit && <span className="text-body text-ink-3">{unitShortLabel(unit)}</span>}
      {/* The focus stays in the search: whoever cannot see the list hears what came onto it. */}
      <Heard text={last?.quantity ? heardOf(last, total) : ""} />
    </label>
  );
}

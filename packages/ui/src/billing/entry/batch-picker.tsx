import { type KeyboardEvent, useEffect, useId, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import type { StockBatchOption } from "#shared/commerce/stock.ts";
import { LETS_SCANS_THROUGH } from "#ui/goods/use-scanner.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useLateDialog } from "#ui/kit/overlay/late-dialog.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { matchesShortcut } from "#ui/kit/shortcuts/match.ts";
import { SCAN_KEY_GAP_MS } from "#ui/kit/shortcuts/scanner-keys.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { ExpiryMark } from "../lines/expiry-mark.tsx";

interface BatchPickerModalProps {
  itemName: string;
  quantity: string;
  /** " / Kg", where the item is counted in another unit than it is priced in. */
  priceUnit?: string;
  batches: readonly StockBatchOption[];
  onPick: (batchId: string) => void;
}

/** Asks which batch an item is sold from, when its batches sell at different prices. */
export function BatchPickerModal({ itemName, quantity, ...list }: BatchPickerModalProps) {
  const { batches, onPick } = list;
  // Whoever does not choose sells what the shop would sell first, as with Enter.
  const pickFirst = () => batches[0] && onPick(batches[0].id);
  const subtitle = translate("billing.batchPicker.subtitle");
  useLateDialog();
  return (
    <Modal
      open
      size="sm"
      onClose={pickFirst}
      guide="billing.batch-picker.modal"
      title={
        <>
          {translate("billing.batchPicker.title")}
          <span className="sr-only"> · {itemName}</span>
        </>
      }
      footer={
        <>
          <span className="mr-auto self-center text-label text-ink-3">
            {translate("billing.batchPicker.hint")}
          </span>
          <Button variant="ghost" onClick={pickFirst} guide="billing.batch-picker.auto-btn">
            {translate("billing.batchPicker.auto")}
          </Button>
        </>
      }
    >
      <p className="mb-3 text-ink-2">{fillPlaceholders(subtitle, { qty: quantity, name: itemName })}</p>
      <BatchList {...list} label={translate("billing.batchPicker.title")} />
    </Modal>
  );
}

/** Behind them nobody waits for a question: the next customer's goods would come onto this sale. */
const SAVE_KEYS = ["complete", "completePrint"] as const;

interface BatchListProps extends Pick<BatchPickerModalProps, "priceUnit" | "batches" | "onPick"> {
  label: string;
}

function BatchList({ priceUnit = "", batches, onPick, label }: BatchListProps) {
  // The first is what the shop would sell, so Enter alone takes it.
  const [active, setActive] = useState(0);
  const id = useId();
  const activeRow = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: follows the active row.
  useEffect(() => {
    activeRow.current?.scrollIntoView({ block: "nearest" });
  }, [active]);
  // The next item that is asked about starts at its first batch again.
  const pick = (batch: StockBatchOption | undefined) => {
    setActive(0);
    if (batch) onPick(batch.id);
  };

  const last = Math.max(batches.length - 1, 0);
  const moves: Readonly<Record<string, number>> = {
    ArrowDown: Math.min(active + 1, last),
    ArrowUp: Math.max(active - 1, 0),
    Home: 0,
    End: last,
  };
  const whenAlone = useLoneKey();
  const pickFirst = useRef(() => {});
  useLayoutEffect(() => {
    pickFirst.current = () => pick(batches[0]);
  });
  function handleKey(event: KeyboardEvent<HTMLElement>) {
    const list = event.currentTarget;
    if (SAVE_KEYS.some((id) => matchesShortcut(event.nativeEvent, id))) {
      // Also for the items that wait to be asked about; then the key reaches the screen.
      while (list.isConnected) flushSync(() => pickFirst.current());
      return;
    }
    const target = moves[event.key];
    const digit = /^[1-9]$/.test(event.key) ? batches[Number(event.key) - 1] : undefined;
    // A busy page hears this key together with the digit before it, which has chosen already.
    if (whenAlone(event.timeStamp, digit && (() => pick(digit)))) return event.preventDefault();
    if (target !== undefined) setActive(target);
    else if (event.key === "Enter") pick(batches[active]);
    else if (!digit) return;
    event.preventDefault();
  }

  return (
    <div
      role="listbox"
      tabIndex={0}
      aria-label={label}
      aria-activedescendant={batches.length ? `${id}-${active}` : undefined}
      onKeyDown={handleKey}
      {...LETS_SCANS_THROUGH}
      className="max-h-80 overflow-y-auto"
      {...guideId("billing.batch-picker.list")}
    >
      {batches.map((batch, index) => (
        // biome-ignore lint/a11y/useKeyWithClickEvents: the list has the keys.
        // biome-ignore lint/a11y/useFocusableInteractive: the list keeps the focus.
        <div
          key={batch.id}
          ref={index === active ? activeRow : undefined}
          id={`${id}-${index}`}
          role="option"
          aria-selected={index === active}
          onPointerMove={() => setActive(index)}
          onClick={() => pick(batch)}
          className={classList("menu-row h-auto py-1.5", index === active && "menu-row-active")}
        >
          <span className="w-4 text-ink-3">{index + 1}</span>
          <span className="min-w-0 flex-1">
            <span className="font-medium">{formatRupees(batch.effectiveSellingPrice) + priceUnit}</span>
            {batch.isPriced && (
              <span className="ml-2 text-label text-ink-3">{translate("billing.batchPicker.pinned")}</span>
            )}{" "}
            <ExpiryMark date={batch.expiryDate} />
            <span className="block text-label text-ink-2">{batchText(batch)}</span>
          </span>
        </div>
      ))}
    </div>
  );
}

/**
 * Acts on a key with silence before and after it: the digits of the next scan choose no batch. Answers whether it has just
 * acted on the key before.
 */
function useLoneKey() {
  const lastAt = useRef(0);
  const waiting = useRef<(() => void) | undefined>(undefined);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const act = () => {
    const due = waiting.current;
    waiting.current = undefined;
    due?.();
    return due !== undefined;
  };
  return (at: number, next: (() => void) | undefined): boolean => {
    const silence = at - lastAt.current;
    lastAt.current = at;
    clearTimeout(timer.current);
    if (silence > 2 * SCAN_KEY_GAP_MS && act()) return true;
    waiting.current = silence > SCAN_KEY_GAP_MS ? next : undefined;
    timer.current = setTimeout(act, 2 * SCAN_KEY_GAP_MS);
    return false;
  };
}

/** "Batch #5 · 10 left · MRP ₹300.00 · expires 2027-01-31" */
function batchText({ batchSeq, qtyRemaining, mrp, expiryDate }: StockBatchOption): string {
  const line = translate("billing.batchPicker.batchLine");
  const texts = [fillPlaceholders(line, { seq: batchSeq, qty: formatQty(qtyRemaining) })];
  if (mrp) texts.push(translate("billing.batchPicker.mrp", { mrp: formatRupees(mrp) }));
  if (expiryDate) {
    texts.push(translate("billing.batchPicker.expires", { date: expiryDate }));
  }
  return texts.join(" · ");
}

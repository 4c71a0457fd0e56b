/*
 * Draws the queue as a list of rows, under a header that can give all of them the same number of
 * copies. The queue and prices objects own the data: a row calls back, they change their state by
 * item id, and the new values come down as props. Just two drafts are kept here: the number in the
 * header, which reaches the queue when the apply button is pressed, and the text of a row's field
 * while it is edited. What the caller passes as children is drawn below the scrolling part, so it
 * does not scroll away with the rows.
 */
import { type ReactNode, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { GoodsName } from "#ui/goods/model-note.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ItemAvatar } from "#ui/items/item-avatar.tsx";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput, type TextInputProps } from "#ui/kit/fields/text-input.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { MAX_LABEL_COPIES } from "./sizes.ts";
import type { LabelPrices } from "./use-label-prices.ts";
import type { LabelQueue } from "./use-label-queue.ts";

const GUIDE = "inventory.labels";

/**
 * Only exactly 1 takes the singular text; 0 takes the same one as 2 or more.
 */
const itemCount = (n: number) =>
  translate(n === 1 ? "inventory.labels.itemCountOne" : "inventory.labels.itemCount", { n });

interface PrintQueueProps {
  queue: LabelQueue;
  prices: LabelPrices;
  children: ReactNode;
}

/** The items that get labels; below them how the labels are printed. */
export function PrintQueue({ queue, prices, children }: PrintQueueProps) {
  // Kept as text so that the field can be emptied while typing. It becomes a number on apply: an
  // emptied field gives 0, which queue.setAll raises to 1.
  const [forAll, setForAll] = useState("1");
  return (
    <section className="flex min-w-0 flex-1 flex-col">
      <header className="flex h-10.5 flex-none items-center gap-2 border-b border-line px-4">
        <h2 className="text-read font-semibold">{translate("inventory.labels.printQueue")}</h2>
        <span className="text-ink-3">{itemCount(queue.items.length)}</span>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the field is inside. */}
        <label className="ml-auto flex items-center gap-2 text-label whitespace-nowrap text-ink-2">
          {translate("inventory.labels.setAllQty")}
          <CopiesInput
            value={forAll}
            onChange={({ target }) => setForAll(target.value)}
            {...guideId(`${GUIDE}.global-qty`)}
          />
        </label>
        <Button
          variant="ghost"
          disabled={queue.items.length === 0}
          onClick={() => queue.setAll(Number(forAll))}
          guide={`${GUIDE}.apply-all`}
        >
          {translate("inventory.labels.applyToAll")}
        </Button>
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto">
        {queue.isLoading && <RowsPending />}
        {!queue.isLoading && queue.items.length === 0 && (
          <ListNotice
            icon="barcode"
            title={translate("inventory.labels.emptyTitle")}
            hint={translate("inventory.labels.emptySub")}
          />
        )}
        <ul>
          {queue.items.map((item) => (
            <LabelQueueRow
              key={item.id}
              item={item}
              prices={prices}
              qty={queue.copies.get(item.id) ?? 1}
              onQty={(copies) => queue.setCopies(item.id, copies)}
              onRemove={() => queue.remove(item.id)}
            />
          ))}
        </ul>
      </div>
      {children}
    </section>
  );
}

/**
 * The limits steer the browser's own arrows, but a number outside them can still be typed, so the
 * queue clamps whatever it is handed. The caller's props are spread first: type, limits, look and
 * focus handler cannot be replaced from outside. Selecting on focus lets the first key replace the
 * old number.
 */
const CopiesInput = (props: TextInputProps) => (
  <TextInput
    {...props}
    type="number"
    min={1}
    max={MAX_LABEL_COPIES}
    shape="gridCell"
    className="h-7! w-16 text-center"
    onFocus={({ target }) => target.select()}
  />
);

interface LabelQueueRowProps {
  item: ItemWithCostResponse;
  prices: LabelPrices;
  qty: number;
  /**
   * Takes the number as it comes, with no check by the caller: the queue cuts off fractions and
   * keeps it between 1 and MAX_LABEL_COPIES. That is why the minus button may ask for 0 at a
   * quantity of 1; the row then stays at 1.
   */
  onQty: (copies: number) => void;
  onRemove: () => void;
}

/**
 * A row shows the queue's number except while its field is edited; then the typed text wins until
 * the field loses focus.
 */
function LabelQueueRow({ item, prices, qty, onQty, onRemove }: LabelQueueRowProps) {
  // An empty displayName falls back to name as well, which ?? would not do.
  const name = item.displayName || item.name;
  const named = (text: string) => fillPlaceholders(text, { name });
  const removeLabel = named(translate("inventory.labels.removeFromQueue"));
  /** Emptied for another number, the field must not fill itself. */
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <li
      className="flex h-12 items-center gap-3 border-b border-line-soft pr-3 pl-4"
      {...guideId(`${GUIDE}.queue-row`)}
    >
      <ItemAvatar name={name} imageUrl={item.imageUrl} icon="itemBox" className="size-8 rounded-(--radius)" />
      <span className="min-w-0 flex-1">
        <GoodsName name={name} model={item.model} className="font-medium" />
        <span className="input-mono block truncate text-label text-ink-3">{item.itemCode}</span>
      </span>
      <PriceChoice item={item} prices={prices} />
      <span className="flex flex-none items-center gap-1">
        <StepButton
          sign="−"
          label={translate("inventory.labels.decrease")}
          name={name}
          onClick={() => onQty(qty - 1)}
        />
        <CopiesInput
          aria-label={named(translate("inventory.labels.qtyFor"))}
          value={typed ?? qty}
          onChange={({ target }) => {
            setTyped(target.value);
            // The queue follows each keystroke, though the field shows the raw text. Typing 1500
            // stores 999 and still shows 1500; on blur the field shows 999. An emptied field
            // stores 1 and stays empty until then.
            onQty(Number(target.value));
          }}
          onBlur={() => setTyped(null)}
          {...guideId(`${GUIDE}.qty`)}
        />
        <StepButton
          sign="+"
          label={translate("inventory.labels.increase")}
          name={name}
          onClick={() => onQty(qty + 1)}
        />
      </span>
      <IconButton icon="close" label={removeLabel} onClick={onRemove} guide={`${GUIDE}.remove`} />
    </li>
  );
}

/** Goods of one kind that cost differently: the labels are for some of them. */
function PriceChoice({ item, prices }: Pick<LabelQueueRowProps, "item" | "prices">) {
  // The select works with lot ids: choose stores the id for this item, and priceOf looks it up
  // among these same choices, so the field and the printed label agree.
  const choices = prices.pricesOf(item);
  // A single price leaves nothing to choose, and priceOf falls back on it without any pick.
  if (choices.length === 1) return null;
  return (
    <SelectInput
      className="h-7!"
      wrapperClassName="w-44! flex-none"
      aria-label={`${translate("billing.pos.colPrice")} - ${item.displayName || item.name}`}
      value={prices.priceOf(item).lot?.id}
      onChange={({ target }) => prices.choose(item.id, target.value)}
      guide={`${GUIDE}.price`}
    >
      {choices.map(({ amount, lot }) => (
        <option key={lot?.id} value={lot?.id}>
          {formatRupees(amount)} ·{" "}
          {fillPlaceholders(translate("billing.batchPicker.batchTag"), { seq: lot?.batchSeq ?? "" })}
        </option>
      ))}
    </SelectInput>
  );
}

interface StepButtonProps {
  sign: string;
  label: string;
  /** Of the item whose labels they are. */
  name: string;
  onClick: () => void;
}

/**
 * A bare sign says little when read aloud, and all rows share the same label, so the accessible
 * name adds the item's name. The tooltip does without it.
 */
const StepButton = ({ sign, label, name, onClick }: StepButtonProps) => (
  <PlainButton
    title={label}
    aria-label={`${label} - ${name}`}
    className={ICON_BUTTON_CLASS}
    onClick={onClick}
  >
    {sign}
  </PlainButton>
);

/*
 * Draws the list from which items are picked for labels: search box and barcode filter on top,
 * rows with tick boxes, and a footer with the count and the button that adds all. Search, filter
 * and rows come in by props and changes go out by callbacks, while the choice itself lives in the
 * queue. Ticking a row calls queue.toggle, and the row then shows what queue.has says of its item.
 * Rows may for a while answer an earlier search; isCurrent is false then, and the button for all
 * is off.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useActiveItemCount } from "#ui/data/items.ts";
import { GoodsName } from "#ui/goods/model-note.tsx";
import { isStockUnknown } from "#ui/goods/stock-on-hand.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ItemAvatar } from "#ui/items/item-avatar.tsx";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListFilterBar, ListFooter } from "#ui/kit/list/bars.tsx";
import { enterRowsByTab } from "#ui/kit/list/keyboard-rows.ts";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import type { LabelQueue } from "./use-label-queue.ts";

/**
 * The guide ids below all start with this, so changing it renames them together.
 */
const GUIDE = "inventory.labels";

export type BarcodeFilter = "all" | "with" | "without";

/**
 * The values stay literal types that fit BarcodeFilter thanks to "as const". The labels are only
 * keys here and are translated on each render.
 */
const FILTERS = [
  { value: "all", labelKey: "words.all" },
  { value: "with", labelKey: "inventory.labels.filterWith" },
  { value: "without", labelKey: "inventory.labels.filterWithout" },
] as const;

interface ItemSelectorProps {
  search: string;
  onSearch: (text: string) => void;
  filter: BarcodeFilter;
  onFilter: (filter: BarcodeFilter) => void;
  /** Nothing while they are read. */
  listed: readonly ItemWithCostResponse[] | undefined;
  /** False while they answer an earlier search. */
  isCurrent: boolean;
  /**
   * Handed on to RowsPending while there are no rows, so that a failed read can be shown there and
   * tried again.
   */
  read: { error: unknown; refetch: () => unknown };
  queue: LabelQueue;
}

export function ItemSelector(props: ItemSelectorProps) {
  const { search, onSearch, filter, onFilter, listed, isCurrent, read, queue } = props;
  // While this is undefined the footer uses the number of rows shown as the total: 20 rows give n
  // 20 and total 20.
  const { data: activeCount } = useActiveItemCount();
  const searchLabel = translate("inventory.labels.searchPlaceholder");
  // Also 0 while nothing has been read, which keeps the button for all disabled until there are
  // rows.
  const shown = listed?.length ?? 0;
  // Only a count of exactly 0 says that the shop has no items. An undefined count, or a filter
  // that leaves nothing, gets the neutral text.
  const unsearched = activeCount === 0 ? "inventory.list.empty" : "common.noneNow";
  // Because of the trim, a search of spaces alone counts as no search.
  const emptyTitle = search.trim() ? "inventory.list.noMatch" : unsearched;
  return (
    <section className="flex min-w-0 flex-1 flex-col border-r border-line">
      <header className="flex h-10.5 flex-none items-center gap-2 border-b border-line px-4">
        <h2 className="text-read font-semibold">{translate("inventory.labels.selectItems")}</h2>
        <span className="text-ink-3" {...guideId(`${GUIDE}.selected-count`)}>
          {queue.items.length}
        </span>
      </header>
      <ListFilterBar>
        <ListSearchBox
          value={search}
          onChange={onSearch}
          label={searchLabel}
          placeholder={searchLabel}
          guide={`${GUIDE}.item-search`}
        />
        <SegmentedControl
          size="sm"
          className="self-center!"
          ariaLabel={translate("words.barcode")}
          value={filter}
          onChange={onFilter}
          options={FILTERS.map(({ value, labelKey }) => ({ value, label: translate(labelKey) }))}
          guide={`${GUIDE}.barcode-filter`}
        />
      </ListFilterBar>
      <div className="min-h-0 flex-1 overflow-y-auto" {...guideId(`${GUIDE}.item-list`)}>
        {!listed && <RowsPending {...read} />}
        {listed?.length === 0 && <ListNotice title={translate(emptyTitle)} />}
        <Answered isCurrent={isCurrent}>
          {listed?.map((item, index) => (
            <LabelItemRow
              key={item.id}
              item={item}
              isFirst={index === 0}
              queued={queue.has(item.id)}
              onToggle={() => queue.toggle(item)}
            />
          ))}
        </Answered>
      </div>
      <ListFooter>
        {listed && translate("inventory.labels.showingCount", { n: shown, total: activeCount ?? shown })}
        <Button
          variant="subtle"
          size="sm"
          className="ml-auto"
          disabled={shown === 0 || !isCurrent}
          onClick={queue.addListed}
          guide={`${GUIDE}.select-all`}
        >
          {translate("inventory.labels.selectAll")}
        </Button>
      </ListFooter>
    </section>
  );
}

interface LabelItemRowProps {
  item: ItemWithCostResponse;
  /** Tab stops here, and then at the queue; the arrow keys lead to the others. */
  isFirst: boolean;
  queued: boolean;
  onToggle: () => void;
}

/**
 * Holds no state: the tick follows the queued prop, so a click or key shows only once the queue
 * has changed and the list is drawn again.
 */
function LabelItemRow({ item, isFirst, queued, onToggle }: LabelItemRowProps) {
  // With || an empty displayName falls back to the name as well, which ?? would not do.
  const name = item.displayName || item.name;
  // An item with only an item code shows that code and the badge for a missing barcode side by
  // side, since the badge goes by the barcode alone. With neither code, the text is left out.
  const code = item.barcode || item.itemCode;
  return (
    // The tick box inside is the control for the keyboard; a click anywhere on its label counts.
    // biome-ignore lint/a11y/noLabelWithoutControl: the box is inside.
    <label
      className={classList(
        "flex h-12 items-center gap-3 border-b border-line-soft px-4",
        queued ? "bg-accent-soft" : "hover:bg-hover",
      )}
      {...guideId(`${GUIDE}.item-row`)}
    >
      <CheckboxInput
        data-kb-row=""
        tabIndex={isFirst ? 0 : -1}
        onFocus={enterRowsByTab}
        aria-label={name}
        checked={queued}
        onChange={onToggle}
        onKeyDown={(event) => {
          // A tick box answers to Space by itself but not to Enter, so Enter is added here and
          // other keys pass through untouched.
          if (event.key !== "Enter") return;
          // Otherwise the browser could act on Enter too, for example by submitting a form around
          // the list.
          event.preventDefault();
          onToggle();
        }}
      />
      <ItemAvatar name={name} imageUrl={item.imageUrl} icon="itemBox" className="size-8 rounded-(--radius)" />
      <span className="min-w-0 flex-1">
        <GoodsName name={name} model={item.model} className="font-medium" />
        <span className="flex items-center gap-2 text-label text-ink-3">
          {code && <span className="input-mono truncate">{code}</span>}
          {!item.barcode && (
            <span {...guideId(`${GUIDE}.no-barcode-tag`)}>
              <ToneBadge tone="warning" className="h-4!">
                {translate("inventory.labels.filterWithout")}
              </ToneBadge>
            </span>
          )}
        </span>
      </span>
      <span className="text-label whitespace-nowrap text-ink-2">{stockText(item)}</span>
    </label>
  );
}

/**
 * The order of the checks counts: unknown stock comes before any look at the figure, and the
 * figure is formatted only when neither null nor zero.
 */
function stockText(item: ItemWithCostResponse): string {
  const { currentStock } = item;
  if (isStockUnknown(item)) return "-";
  // Must come before the test for zero, because Number(null) is 0 and an item without tracking
  // would read as out of stock.
  if (currentStock === null) return translate("inventory.labels.noStockTracking");
  // Compared as a number, so that "0" and "0.000" both mean none left.
  if (Number(currentStock) === 0) return translate("inventory.labels.outOfStock");
  return translate("inventory.labels.inStock", { n: formatQty(currentStock) });
}

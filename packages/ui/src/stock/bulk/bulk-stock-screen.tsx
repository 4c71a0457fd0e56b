/*
 * Looks up the items handed over by the screen before, then lets the user type a quantity for each
 * and post them together. The lines live in the state of useBulkStock; the entry row adds to them
 * through useGoodsEntry, and the table edits them. A save passes through useGoodsSave, then
 * through a check for unreadable quantities, and only then reaches stock.update. Focus is led back
 * to the search after most steps, so that scanning can go on without the mouse.
 */
import { useCallback, useRef, useState } from "react";
import { useStore } from "zustand";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useDeparture } from "#ui/bulk/departure.ts";
import { GridFrame } from "#ui/bulk/frame.tsx";
import { useHandedIds } from "#ui/bulk/handed-ids.ts";
import { itemBulkDescriptor } from "#ui/bulk/items/columns.ts";
import { GridLoading } from "#ui/bulk/loading.tsx";
import { useItemLookup } from "#ui/data/items.ts";
import { isFilling } from "#ui/goods/lookups.ts";
import { isUnreadable } from "#ui/goods/quantity-box.ts";
import { useGoodsEntry } from "#ui/goods/use-goods-entry.ts";
import { useGoodsSave } from "#ui/goods/use-goods-save.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { AdjustMode } from "#ui/items/stock-change.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BulkStockEntryRow } from "./entry-row.tsx";
import { GroupAddPanel } from "./group-add-panel.tsx";
import { isPending, type LineEdit, newStockOf } from "./line.ts";
import { BulkStockTable } from "./stock-table.tsx";
import { type BulkStock, useBulkStock } from "./use-bulk-stock.ts";

const GUIDE = "inventory.bulk-stock";

/** Stock changes of many items in one pass: a delivery, a count, breakage. */
export function BulkStockScreen() {
  const itemIds = useHandedIds("itemIds");
  // With no ids handed over the editor opens at once and empty. An id that the lookup does not
  // know is dropped from the seed by the flatMap.
  const read = useItemLookup(itemIds);
  // Once the items are there, a later reading that fails must not take the typed quantities away.
  if (itemIds.length === 0 || read.data)
    return <BulkStockEditor seed={itemIds.flatMap((id) => read.data?.get(id) ?? [])} />;
  return (
    <GridLoading
      titleKey="inventory.list.bulkStock"
      descriptor={itemBulkDescriptor}
      guide={GUIDE}
      failure={read.isError && "inventory.list.loadError"}
      onRetry={() => void read.refetch()}
    />
  );
}

function BulkStockEditor({ seed }: { seed: readonly ItemWithCostResponse[] }) {
  const stock = useBulkStock(seed);
  const searchRef = useRef<HTMLInputElement>(null);
  // Who goes on with a stock take after a power cut still counts.
  const [mode, setMode] = useState<AdjustMode>(
    () => stock.lines.find(({ hasOwnMode }) => !hasOwnMode)?.mode ?? "in",
  );
  /** What the quantity of the item that was sought last does: it may be chosen before the item is found. */
  const coming = useRef({ mode });
  const entry = useGoodsEntry({
    ...stock.goodsList(mode),
    // Each expected item gets its own object, and its mode is read when the item is added, not
    // when it is sought. Sought under "in" and switched to "recount" before the answer, it is
    // added as "recount"; a code scanned after that gets a new object, so later choices leave the
    // earlier one alone.
    expect() {
      const next = { mode };
      coming.current = next;
      return (item, goods) => stock.goodsList(next.mode).add(item, goods);
    },
  });
  // The choice has three receivers: the state for goods still to be entered, the lines that follow
  // the entry row, and the item being sought, whose object was made before the choice.
  const chooseMode = (chosen: AdjustMode) => {
    setMode(chosen);
    stock.followMode(chosen);
    if (entry.isComing()) coming.current.mode = chosen;
  };
  // Pending lines are what a save would post and what makes leaving a question; the posted ones
  // only change the wording of that question.
  const pending = stock.lines.filter(isPending);
  const posted = stock.lines.filter(({ state }) => state === "done").length;
  const departure = useDeparture(ITEM_ROUTES.list, pending.length > 0, stock.stop, stock.discard);
  const canAdjust = usePermission("inventory.stock.adjust");

  // Depends on the method and not on stock, so the callback stays the same for the table for as
  // long as the method does.
  const remove = useCallback(
    (itemId: string) => {
      stock.remove(itemId);
      searchRef.current?.focus();
    },
    [stock.remove],
  );

  // An edit in the table also ends the entry's running count for that item.
  const edit = useCallback(
    (itemId: string, changes: LineEdit) => {
      stock.edit(itemId, changes);
      entry.endCount(itemId);
    },
    [stock.edit, entry.endCount],
  );

  async function update() {
    await stock.update();
    // The field or button it was started from was switched off meanwhile: the next scan belongs in the search.
    if (document.activeElement === document.body) searchRef.current?.focus();
  }

  // An object and not a bare id: a second refused save for the same item makes a new object, so
  // React renders again and the table hears of it. An equal string would be passed over.
  const [faulty, setFaulty] = useState<{ itemId: string } | null>(null);
  // Asks for the lines as they are now, because a save that has waited for goods may run after
  // lines were added. The result also keeps the save button on, so that pressing it can lead to
  // the faulty quantity.
  const findFaulty = () => stock.linesNow().find(({ quantity }) => isUnreadable(quantity));
  // One unreadable quantity holds back the whole update, and no line is posted.
  function updateIfRight() {
    const line = findFaulty();
    if (line) setFaulty({ itemId: line.item.id });
    else void update();
  }

  const save = useGoodsSave(entry, updateIfRight, stock.isSaving);
  // Before the first item is found there is a save to wait with already.
  const isFirstComing = useStore(entry.lookups, (state) => pending.length === 0 && isFilling(state));

  return (
    <GridFrame
      title={translate("inventory.list.bulkStock")}
      backLabel={translate("inventory.bulk.back")}
      guide={GUIDE}
      departure={departure}
      leaveTitle={translate("inventory.bulkStock.leaveConfirmTitle")}
      unsaved={
        posted > 0
          ? translate("inventory.bulkStock.leaveConfirmPosted", { n: posted })
          : translate("inventory.bulkStock.leaveConfirmBody")
      }
      pills={
        <span {...guideId(`${GUIDE}.pending-pill`)}>
          <ToneBadge dot tone={pending.length > 0 ? "warning" : "neutral"}>
            {pending.length} {translate("inventory.bulkStock.pendingPill")}
          </ToneBadge>
        </span>
      }
      footer={
        <>
          <Counts stock={stock} />
          <TextInput
            className="w-80!"
            aria-label={translate("inventory.bulkStock.notePlaceholder")}
            placeholder={translate("inventory.bulkStock.notePlaceholder")}
            maxLength={500}
            value={stock.note}
            onChange={({ target }) => stock.setNote(target.value)}
            guide={`${GUIDE}.note`}
          />
        </>
      }
      saveLabel={`${translate("inventory.bulkStock.saveVerb")} ${pending.length} ${translate(
        pending.length === 1 ? "words.itemOne" : "words.itemMany",
      )}`}
      canSave={canAdjust && (pending.length > 0 || isFirstComing || findFaulty() !== undefined)}
      isSaving={stock.isSaving}
      onSave={() => save("save")}
    >
      <BulkStockEntryRow searchRef={searchRef} stock={stock} entry={entry} mode={mode} onMode={chooseMode}>
        <GroupAddPanel onAdd={(items) => stock.add(items, mode)} />
      </BulkStockEntryRow>
      <BulkStockTable
        stock={stock}
        onEdit={edit}
        onRemove={remove}
        onLeft={() => searchRef.current?.focus()}
        faulty={faulty}
      />
    </GridFrame>
  );
}

function Counts({ stock: { lines } }: { stock: BulkStock }) {
  const having = (state: string) => lines.filter((line) => line.state === state).length;
  const [done, failed] = [having("done"), having("failed")];
  // A new stock of -3 is counted here, while one that cannot be told is taken as 0 and raises no
  // warning. Lines already posted are left out.
  const negative = lines.filter((line) => isPending(line) && (newStockOf(line) ?? 0) < 0).length;
  return (
    <p className="min-w-0 flex-1 truncate text-ink-2">
      <strong className="font-semibold text-ink">{lines.length}</strong>{" "}
      {translate(lines.length === 1 ? "inventory.bulkStock.rowOne" : "inventory.bulkStock.rowMany")}
      {done > 0 && ` · ${done} ${translate("inventory.bulkStock.resultUpdated")}`}
      {failed > 0 && (
        <span className="text-danger-ink">
          {" "}
          · {failed} {translate("inventory.bulk.resultFailed")}
        </span>
      )}
      {negative > 0 && (
        <span className="ml-3 text-warning-ink">
          {translate("inventory.bulkStock.negativeWarning", { n: negative })}
        </span>
      )}
    </p>
  );
}

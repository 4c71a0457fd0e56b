import { type FormEvent, useEffect, useRef, useState } from "react";
import { useNavigate } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useHandedIds } from "#ui/bulk/handed-ids.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { usePinBranchView } from "#ui/data/use-pin-branch-view.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useHeldDeparture } from "#ui/kit/record/departure.ts";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BulkStockEntryRow } from "./entry-row.tsx";
import { GroupAddPanel } from "./group-add-panel.tsx";
import { isPending, newStockOf } from "./line.ts";
import { BulkStockTable } from "./stock-table.tsx";
import { type BulkStock, useBulkStock } from "./use-bulk-stock.ts";

const GUIDE = "inventory.bulk-stock";

/** Stock changes of many items in one pass: a delivery, a count, breakage. */
export function BulkStockScreen() {
  const title = translate("inventory.bulkStock.title");
  usePageHeader(title, undefined, true);
  useHideBanners();
  // What is saved here changes the stock of this counter's branch: that is the stock to show.
  usePinBranchView();
  const navigate = useNavigate();
  const itemIds = useHandedIds("itemIds");
  const read = useItemLookup(itemIds);
  const leave = () => void navigate(ITEM_ROUTES.list);

  // Once the items are there, a later reading that fails must not take the typed quantities away.
  if (itemIds.length > 0 && !read.data) {
    return (
      <div className="flex min-h-0 flex-1 flex-col bg-surface">
        <RecordLayout
          onBack={leave}
          backLabel={translate("inventory.bulk.back")}
          backGuide={`${GUIDE}.back-btn`}
        >
          <RecordTitle title={title} />
        </RecordLayout>
        {read.error ? <LoadFailed {...read} /> : <Spinner size="lg" className="m-auto" />}
      </div>
    );
  }
  const seed = itemIds.flatMap((id) => read.data?.get(id) ?? []);
  return <BulkStockEditor seed={seed} onLeave={leave} />;
}

interface BulkStockEditorProps {
  seed: readonly ItemWithCostResponse[];
  onLeave: () => void;
}

function BulkStockEditor({ seed, onLeave }: BulkStockEditorProps) {
  const stock = useBulkStock(seed);
  const searchRef = useRef<HTMLInputElement>(null);
  const [note, setNote] = useState("");
  const pending = stock.lines.filter(isPending);
  const departure = useHeldDeparture(() => pending.length > 0);
  const isLeaving = departure.state === "blocked";
  const { stop } = stock;
  // What the question says must stay true until it is answered.
  useEffect(() => {
    if (isLeaving) stop();
  }, [isLeaving, stop]);
  const canAdjust = usePermission("inventory.stock.adjust");
  const canUpdate = canAdjust && pending.length > 0 && !stock.isSaving;

  async function submit(event: FormEvent) {
    event.preventDefault();
    if (!canUpdate) return;
    await stock.update(note);
    // The field or button it was started from was switched off meanwhile: the next scan belongs in the search.
    if (document.activeElement === document.body) searchRef.current?.focus();
  }

  return (
    <form
      noValidate
      className="flex min-h-0 flex-1 flex-col bg-surface"
      onSubmit={(event) => void submit(event)}
    >
      <RecordLayout
        onBack={onLeave}
        backLabel={translate("inventory.bulk.back")}
        backGuide={`${GUIDE}.back-btn`}
      >
        <RecordTitle title={translate("inventory.bulkStock.title")} />
        <span {...guideId(`${GUIDE}.pending-pill`)}>
          <ToneBadge dot tone={pending.length > 0 ? "warning" : "neutral"}>
            {pending.length} {translate("inventory.bulkStock.pendingPill")}
          </ToneBadge>
        </span>
      </RecordLayout>
      <BulkStockEntryRow searchRef={searchRef} stock={stock}>
        <GroupAddPanel onAdd={stock.add} filter={(item) => item.trackInventory} guide={GUIDE} />
      </BulkStockEntryRow>
      <BulkStockTable
        stock={stock}
        onRemove={(id) => {
          stock.remove(id);
          searchRef.current?.focus();
        }}
      />
      <footer className="flex h-13 flex-none items-center gap-2 border-t border-line bg-sunken px-4">
        <Counts stock={stock} />
        <TextInput
          className="ml-auto w-80!"
          aria-label={translate("inventory.bulkStock.notePlaceholder")}
          placeholder={translate("inventory.bulkStock.notePlaceholder")}
          autoComplete="off"
          maxLength={500}
          value={note}
          onChange={({ target }) => setNote(target.value)}
          {...guideId(`${GUIDE}.note`)}
        />
        <Button
          type="button"
          variant="ghost"
          size="commitGhost"
          onClick={onLeave}
          {...guideId(`${GUIDE}.discard-btn`)}
        >
          {translate("inventory.bulk.discard")}
        </Button>
        <Button
          type="submit"
          size="commitSave"
          disabled={!canUpdate}
          loading={stock.isSaving}
          leftIcon={<Icon name="check" />}
          {...guideId(`${GUIDE}.save-btn`)}
        >
          {translate("inventory.bulkStock.saveVerb")} {pending.length}{" "}
          {translate(pending.length === 1 ? "inventory.bulk.itemOne" : "inventory.bulk.itemMany")}{" "}
          <ShortcutKey id="save" />
        </Button>
      </footer>
      {isLeaving && (
        <LeaveDialog
          posted={stock.lines.filter(({ state }) => state === "done").length}
          onStay={departure.reset}
          onLeave={departure.proceed}
        />
      )}
    </form>
  );
}

function Counts({ stock: { lines } }: { stock: BulkStock }) {
  const having = (state: string) => lines.filter((line) => line.state === state).length;
  const [done, failed] = [having("done"), having("failed")];
  const negative = lines.filter((line) => isPending(line) && (newStockOf(line) ?? 0) < 0).length;
  return (
    <p className="min-w-0 truncate text-ink-2">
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
          {fillPlaceholders(translate("inventory.bulkStock.negativeWarning"), { n: negative })}
        </span>
      )}
    </p>
  );
}

interface LeaveDialogProps {
  /** How many items are updated already. */
  posted: number;
  onStay: () => void;
  onLeave: () => void;
}

function LeaveDialog({ posted, onStay, onLeave }: LeaveDialogProps) {
  return (
    <Modal
      open
      size="sm"
      title={translate("inventory.bulkStock.leaveConfirmTitle")}
      onClose={onStay}
      footer={
        <>
          <Button type="button" variant="ghost" onClick={onStay}>
            {translate("inventory.bulk.leaveKeepEditing")}
          </Button>
          <Button
            type="button"
            variant="dangerSolid"
            onClick={onLeave}
            {...guideId(`${GUIDE}.confirm-leave-btn`)}
          >
            {translate("inventory.bulk.leaveDiscard")}
          </Button>
        </>
      }
    >
      <p className="text-read">
        {posted > 0
          ? fillPlaceholders(translate("inventory.bulkStock.leaveConfirmPosted"), { n: posted })
          : translate("inventory.bulkStock.leaveConfirmBody")}
      </p>
    </Modal>
  );
}

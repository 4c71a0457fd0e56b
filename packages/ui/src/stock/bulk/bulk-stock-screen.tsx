import { type FormEvent, useState } from "react";
import { useNavigate } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { errorText } from "#ui/api/errors.ts";
import { usePinBranchView } from "#ui/billing/controls/use-pin-branch-view.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ITEM_ROUTES } from "#ui/items/routes.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { useHandedItemIds } from "../handed-items.ts";
import { BulkStockEntryRow } from "./entry-row.tsx";
import { GroupAddPanel } from "./group-add-panel.tsx";
import { isPending, newStockOf } from "./line.ts";
import { BulkStockTable } from "./stock-table.tsx";
import { type BulkStock, useBulkStock } from "./use-bulk-stock.ts";

const GUIDE = "inventory.bulk-stock";
const NO_ITEMS: ReadonlyMap<string, ItemWithCostResponse> = new Map();

/** Stock changes of many items in one pass: a delivery, a count, breakage. */
export function BulkStockScreen() {
  const title = translate("inventory.bulkStock.title");
  usePageHeader(title, undefined, true);
  useHideBanners();
  // What is saved here changes the stock of this counter's branch: that is the stock to show.
  usePinBranchView();
  const navigate = useNavigate();
  const itemIds = useHandedItemIds();
  const { data: found = NO_ITEMS, isPending: isReading, error, refetch } = useItemLookup(itemIds);
  const leave = () => void navigate(ITEM_ROUTES.list);

  if (itemIds.length > 0 && (isReading || error)) {
    return (
      <div className="flex min-h-0 flex-1 flex-col bg-surface">
        <RecordLayout
          onBack={leave}
          backLabel={translate("inventory.bulk.back")}
          backGuide={`${GUIDE}.back-btn`}
        >
          <RecordTitle title={title} />
        </RecordLayout>
        {error ? (
          <ListNotice failed title={errorText(error)}>
            <Button type="button" variant="ghost" onClick={() => void refetch()}>
              {translate("common.retry")}
            </Button>
          </ListNotice>
        ) : (
          <Spinner size="lg" className="m-auto" />
        )}
      </div>
    );
  }
  const seed = itemIds.flatMap((id) => found.get(id) ?? []);
  return <BulkStockEditor seed={seed} onLeave={leave} />;
}

interface BulkStockEditorProps {
  seed: readonly ItemWithCostResponse[];
  onLeave: () => void;
}

function BulkStockEditor({ seed, onLeave }: BulkStockEditorProps) {
  const stock = useBulkStock(seed);
  const [note, setNote] = useState("");
  const [isLeaving, setLeaving] = useState(false);
  const pending = stock.lines.filter(isPending);
  const leave = () => (pending.length > 0 ? setLeaving(true) : onLeave());
  const canAdjust = usePermission("inventory.stock.adjust");
  const canUpdate = canAdjust && pending.length > 0 && !stock.isSaving;

  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (canUpdate) void stock.update(note);
  };

  return (
    <form noValidate className="flex min-h-0 flex-1 flex-col bg-surface" onSubmit={submit}>
      <RecordLayout
        onBack={leave}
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
      <BulkStockEntryRow
        listedIds={new Set(stock.lines.map(({ item }) => item.id))}
        onAdd={(item, typed) => stock.add([item], typed)}
      >
        <GroupAddPanel onAdd={stock.add} filter={(item) => item.trackInventory} guide={GUIDE} />
      </BulkStockEntryRow>
      <BulkStockTable stock={stock} />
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
          onClick={leave}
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
      {isLeaving && <LeaveDialog onStay={() => setLeaving(false)} onLeave={onLeave} />}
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

function LeaveDialog({ onStay, onLeave }: { onStay: () => void; onLeave: () => void }) {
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
      <p className="text-read">{translate("inventory.bulkStock.leaveConfirmBody")}</p>
    </Modal>
  );
}

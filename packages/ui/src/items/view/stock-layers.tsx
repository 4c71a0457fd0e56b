/*
 * Shows an item's lots with their stock and prices, and lets a permitted user give a lot its own
 * price or take it away again. `StockLayers` reads the lots and decides what concerns the whole
 * table, such as the cost column and the notes above it. Each row then runs its own small edit:
 * the pencil fills the field, Enter or the tick saves, Escape or the cross gives up. A saved price
 * closes the field, while a failed save leaves the text where it was.
 */
import { useRef } from "react";
import { flushSync } from "react-dom";
import { useNavigate } from "react-router";
import type { ItemResponse } from "#shared/commerce/items.ts";
import type { StockLayer } from "#shared/commerce/stock.ts";
import { isAboveMrp } from "#shared/money/paise.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { useRead } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import { useSetLayerPrice } from "#ui/data/stock.ts";
import { agreesToOddPrices, givenAwayText, isNothing } from "#ui/goods/odd-prices.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { useUnfinished } from "#ui/kit/fields/unfinished.ts";
import { UnreadAt, useUnreadText } from "#ui/kit/fields/unread-texts.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useLatest } from "#ui/lib/latest.ts";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { mrpAboveNote } from "../form/validate.ts";

interface StockLayersProps {
  /**
   * `uom` is the unit of quantity and cost, `priceUom` that of the selling price, and the two tax
   * fields serve the check against the MRP.
   */
  item: Pick<ItemResponse, "id" | "uom" | "priceUom" | "gstRate" | "gstType">;
  /** False inside a section that has its own room around it. */
  padded?: boolean;
}

/** The lots on the shelf, oldest first, and the price that each sells at. */
export function StockLayers({ item, padded = true }: StockLayersProps) {
  const { data, error, refetch } = useRead(api.stock.stockLayers, item.id);
  const canEdit = usePermission("inventory.item.manage");
  // When this is off, the lots and their prices can still be seen and edited, but a note above the
  // table says that they are not charged.
  const { batchPricing } = useSettings().inventory;
  const navigate = useNavigate();
  const setting = { panel: "inventory", label: translate("settings.inventory.batchPricing") };
  const maySet = usePermission("settings.global");
  if (!data) return <RowsPending error={error} refetch={refetch} />;
  const { layers, itemSellingPrice } = data;
  // Undefined for an empty list, which ends in the notice below; from there on `first` can be read
  // without a check.
  const [first] = layers;
  if (!first) {
    return (
      <ListNotice
        icon="itemBox"
        title={translate("inventory.layers.empty")}
        hint={translate("inventory.layers.emptyHint")}
      />
    );
  }
  const perPriceUnit = ` / ${unitShortLabel(item.priceUom ?? item.uom)}`;
  // The first lot decides for the whole table, so that the header and the rows have the same
  // columns. Undefined hides the cost, whereas null would still show the column.
  const showCost = first.unitCost !== undefined;
  // Turned into numbers first, so "45" and "45.00" count as one price. Lots at 42.50 and 45.00
  // leave two in the set, and the note appears.
  const pricesDiffer = new Set(layers.map((layer) => Number(layer.effectiveSellingPrice))).size > 1;
  return (
    <div className={classList(padded && "pt-3")} {...guideId("inventory.item-view.stock-layers")}>
      <p className={classList("flex items-center gap-3 pb-2", padded && "px-4")}>
        <span className="text-ink-2">
          {translate("inventory.layers.itemPrice")}{" "}
          <strong className="font-semibold text-ink">{formatRupees(itemSellingPrice || "0")}</strong>
          {perPriceUnit}
        </span>
        {pricesDiffer && (
          <span className="flex items-center gap-1 text-label text-warning-ink">
            <Icon name="alertCircle" size={14} />
            {translate("inventory.layers.pricesDiffer")}
          </span>
        )}
      </p>
      {!batchPricing && (
        <p className={classList("flex gap-2 pb-2 text-label text-warning-ink", padded && "px-4")}>
          {translate("inventory.layers.notCharged")}
          {maySet && (
            <LinkButton
              onClick={() => void navigate(SETTINGS_PATHS.panel("inventory"), { state: { setting } })}
            >
              {translate("inventory.layers.toSetting")}
            </LinkButton>
          )}
        </p>
      )}
      <Table className={padded ? undefined : "[&_tr>:first-child]:pl-0! [&_tr>:last-child]:pr-0!"}>
        <TableHead>
          <tr>
            <TableHeadCell>{translate("inventory.layers.colLot")}</TableHeadCell>
            <TableHeadCell align="right">{translate("inventory.layers.colInStock")}</TableHeadCell>
            {showCost && <TableHeadCell align="right">{translate("words.cost")}</TableHeadCell>}
            <TableHeadCell align="right">{translate("inventory.layers.colSelling")}</TableHeadCell>
            <TableHeadCell align="right">{translate("words.mrp")}</TableHeadCell>
            <TableHeadCell className="w-20" />
          </tr>
        </TableHead>
        <TableBody>
          {layers.map((layer) => (
            <UnreadAt key={layer.id} place={`lotPrices.${layer.id}`}>
              <StockLayerRow layer={layer} item={item} canEdit={canEdit} showCost={showCost} />
            </UnreadAt>
          ))}
        </TableBody>
      </Table>
    </div>
  );
}

interface StockLayerRowProps extends Pick<StockLayersProps, "item"> {
  layer: StockLayer;
  canEdit: boolean;
  showCost: boolean;
}

/**
 * The row has two states, told apart by `typed`: null shows the price with the edit buttons, and a
 * text shows the field with cancel and save. An empty text is still the second state, so clearing
 * the field does not close it.
 */
function StockLayerRow({ layer, item, canEdit, showCost }: StockLayerRowProps) {
  const toast = useToast();
  const { mutate, isPending } = useSetLayerPrice(item.id);
  const { typed: kept, keep: setTyped } = useUnreadText();
  /** What is being typed; null while the price is only shown. */
  const typed = kept?.text ?? null;
  // The success callback belongs to the render in which the save began. It needs this to see what
  // stands in the field by the time the answer comes.
  const latest = useLatest(typed);
  // Saved with the tick alone: whoever saves the item around it would think that it went along.
  const isOpen = typed !== null && Number(typed) !== Number(layer.effectiveSellingPrice);
  // The price is compared by value, so "45" typed over "45.00" is not unfinished. An emptied field
  // counts as 0 and so does differ from 45.00.
  const unsaved = useUnfinished(isOpen ? translate("inventory.layers.unsaved") : undefined);
  // The edit button is not rendered while the field is open, so the ref is empty for that time.
  const editRef = useRef<HTMLButtonElement>(null);
  // Null means that the lot follows the item's price. A lot can be pinned at the very price the
  // item has: saving the field just as it opened sends that price as the lot's own.
  const isPinned = layer.sellingPrice !== null;

  /** The keys go on where the typing began, unless another field has them by now. */
  const stopTyping = () => {
    // A correction that was typed while the price was being saved is still to be saved.
    if (latest.current === typed) flushSync(() => setTyped(null));
    // When the focused field is removed, the focus falls to the body. `flushSync` has by then put
    // the edit button back; with an ordinary state update the ref would still be empty here. If
    // the text was changed from 42.50 to 43 during the save, the field stays and keeps the focus.
    if (document.activeElement === document.body) editRef.current?.focus();
  };

  // A text pins the lot to that price, and null lets it follow the item again.
  const setPrice = (sellingPrice: string | null) =>
    mutate(
      { batchId: layer.id, sellingPrice },
      {
        onSuccess: () => {
          // Called on success only, so that after an error the typed text is still there to be
          // sent again.
          stopTyping();
          toast({ tone: "success", message: translate("inventory.layers.saved") });
        },
        onError: (error) => toast({ tone: "error", message: errorText(error, "inventory.layers.saveError") }),
      },
    );
  const save = async () => {
    // The empty text needs its own check, because `Number("")` is 0 and would pass as a price.
    // "abc" becomes NaN and is dropped without a message. The tick is disabled while a save runs
    // but Enter is not, so `isPending` stops a second Enter from sending twice.
    if (!typed?.trim() || !Number.isFinite(Number(typed)) || isPending) return;
    // A price above the MRP is refused with a message and the field stays open. A price that
    // counts as nothing is sent only after the user agrees to giving the lot away; a refusal also
    // leaves the field as it was.
    if (isAboveMrp(typed, layer.mrp, item.gstRate, item.gstType))
      toast({ tone: "error", message: mrpAboveNote(layer.mrp ?? "", item.gstType) });
    else if (
      !isNothing(typed) ||
      (await agreesToOddPrices([givenAwayText(`${translate("inventory.layers.colLot")} #${layer.batchSeq}`)]))
    )
      setPrice(typed.trim());
  };
  const unit = unitShortLabel(item.uom);
  // Without a price unit of its own the item is priced per stock unit, and both labels are the
  // same.
  const priceUnit = unitShortLabel(item.priceUom ?? item.uom);

  return (
    <TableRow>
      <TableCell>
        <span className="input-mono font-medium">#{layer.batchSeq}</span>
        <span className="ml-2 text-label text-ink-3">
          {[formatDayMonthYear(layer.receivedAt), layer.supplierBatchNo, expiryOf(layer)]
            .filter(Boolean)
            .join(" · ")}
        </span>
        {unsaved.fault && <span className="block text-label text-danger-ink">{unsaved.fault}</span>}
      </TableCell>
      <TableCell align="right">
        {formatQty(layer.qtyRemaining)} {unit}
      </TableCell>
      {showCost && (
        <TableCell align="right">
          {formatRupees(layer.unitCost)} / {unit}
        </TableCell>
      )}
      <TableCell align="right">
        {typed === null ? (
          <span
            title={isPinned ? undefined : translate("inventory.layers.follows")}
            className={isPinned ? "font-semibold" : "text-ink-3"}
          >
            {formatRupees(layer.effectiveSellingPrice)} / {priceUnit}
          </span>
        ) : (
          <UnreadAt place="text">
            <TextInput
              {...unsaved.mark}
              autoFocus
              invalid={unsaved.fault !== undefined}
              aria-label={`${translate("inventory.layers.colSelling")} #${layer.batchSeq}`}
              inputMode="decimal"
              className="h-6! w-24 text-right"
              value={typed}
              onChange={({ target }) => {
                setTyped(target.value);
                unsaved.onType();
              }}
              onBlur={unsaved.onLeave}
              onKeyDown={(event) => {
                // Other keys go their usual way, to the field and to whatever listens around it.
                if (event.key !== "Enter" && event.key !== "Escape") return;
                // The dialog around the table would close.
                event.stopPropagation();
                // Keeps the browser from acting on the key itself, such as submitting a form
                // around the table on Enter.
                event.preventDefault();
                if (event.key === "Enter") void save();
                else stopTyping();
              }}
              guide="inventory.item-view.layer-price-input"
            />
          </UnreadAt>
        )}
      </TableCell>
      <TableCell align="right">{formatRupees(layer.mrp)}</TableCell>
      <TableCell align="right">
        {canEdit && typed === null && (
          <>
            {isPinned && (
              <IconButton
                icon="restore"
                label={translate("inventory.layers.clearPrice")}
                disabled={isPending}
                onClick={() => {
                  // The call returns before the server answers, so the focus can move while both
                  // buttons are still there. When the answer comes, `stopTyping` leaves a focus
                  // that is not on the body alone.
                  setPrice(null);
                  // This button goes once the lot follows the item again.
                  editRef.current?.focus();
                }}
                guide="inventory.item-view.layer-price-clear"
              />
            )}
            <IconButton
              ref={editRef}
              icon="edit"
              label={translate("inventory.layers.setPrice")}
              onClick={() => setTyped(layer.effectiveSellingPrice)}
              guide="inventory.item-view.layer-price-edit"
            />
          </>
        )}
        {canEdit && typed !== null && (
          <>
            <IconButton
              icon="close"
              label={translate("common.cancel")}
              onClick={stopTyping}
              guide="inventory.item-view.layer-price-cancel"
            />
            <IconButton
              icon="check"
              label={translate("common.save")}
              disabled={isPending}
              onClick={() => void save()}
              guide="inventory.item-view.layer-price-save"
            />
          </>
        )}
      </TableCell>
    </TableRow>
  );
}

/**
 * A lot without an expiry date gives null, which the row filters out before joining, so no
 * separator is left at the end: the received date and "S-7" make two parts with one dot between
 * them.
 */
const expiryOf = ({ expiryDate }: StockLayer) =>
  expiryDate && translate("inventory.layers.expires", { date: formatDayMonthYear(expiryDate) });

/*
 * Searches the purchase orders that still wait for goods and hands the chosen one to the caller.
 * The typed text is trimmed and debounced, then asked for once per status; the two answers are
 * merged by id, sorted by date and cut to a short list. A pick closes the popover, reads the order
 * again by its id and passes it on only if it can still be received, else a toast says so. A
 * counter shared by the picks keeps an overtaken one from handing over its order.
 */
import { useRef, useState } from "react";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { usePurchaseOrders } from "#ui/data/purchasing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { enterRowsFromSearch } from "#ui/kit/list/keyboard-rows.ts";
import { SEARCH_DEBOUNCE_MS } from "#ui/kit/list/list-state.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { isReceivable } from "#ui/purchasing/statuses.ts";
import { outstandingQuantityLabel } from "#ui/purchasing/texts.ts";

const GUIDE = "purchasing.receive";
/**
 * Applied after both lists are merged and sorted: with 6 sent and 5 partial orders, all different,
 * the 3 oldest of the 11 fall away, and only a narrower search brings them up.
 */
const PO_PICKER_LIMIT = 8;

interface PoPickerProps {
  /** Only this supplier's orders. */
  supplierId: string | undefined;
  /**
   * Gets the order as just read from the server, not the row that was clicked. It is not called
   * when that read fails, the order takes no more goods, or a later pick has overtaken this one.
   */
  onPick: (order: PurchaseOrderResponse) => void;
}

/** Finds an order that still waits for goods. */
export function PoPicker({ supplierId, onPick }: PoPickerProps) {
  const toast = useToast();
  const popover = usePopover();
  const [text, setText] = useState("");
  // Lags behind `text`. Until the two agree the results below are inert, so Enter cannot take a
  // row that belongs to an earlier text. Trimming comes first, so a trailing space is no new
  // search.
  const search = useDebouncedValue(text.trim(), SEARCH_DEBOUNCE_MS);
  const isSought = popover.open && search !== "";
  // Newest first, like the merged list below, because only the first page of each answer is read.
  const query = { search, supplierId, sort: "poDate", order: "desc" } as const;
  // Hooks have to run on every render, so the condition sits in the argument: null while the panel
  // is closed or the text is blank.
  const sent = usePurchaseOrders(isSought ? { ...query, status: "sent" } : null);
  const partial = usePurchaseOrders(isSought ? { ...query, status: "partial" } : null);
  const isLoading = sent.isLoading || partial.isLoading;
  // If only one of the two reads fails, its message stands above the rows that the other one
  // found.
  const error = sent.error ?? partial.error;
  // Only when both are there: a row would move away from under the hand.
  const found = isLoading ? [] : [sent, partial].flatMap(({ data }) => data?.pages[0]?.items ?? []);
  // The two lists are read one after the other: an order that is delivered in between is in both.
  const orders = [...new Map(found.map((order) => [order.id, order])).values()]
    .sort((a, b) => b.poDate.localeCompare(a.poDate))
    .slice(0, PO_PICKER_LIMIT);
  // Every way out goes through here, so the next opening starts with an empty field.
  const close = () => {
    popover.close();
    setText("");
  };
  // A ref, not state: after its await a pick must see the number as it is now, not as it was when
  // its render ran. Pick A takes 1 and B takes 2; when A's answer comes it finds 2 and is dropped,
  // even if it comes first.
  const picks = useRef(0);
  /** As it is by now: another counter may have received the rest since the search. */
  async function pick({ id }: PurchaseOrderResponse) {
    // Closed before the read, so another order can be searched for and picked while this one is
    // still on its way.
    close();
    picks.current += 1;
    const mine = picks.current;
    try {
      const order = await api.purchasing.get(id);
      // The one that was picked last is meant, whichever is read first.
      if (mine !== picks.current) return;
      if (isReceivable(order)) onPick(order);
      else toast({ tone: "error", message: translate("purchasing.list.receiveOnlySent") });
    } catch (failure) {
      // The row's click does not wait for this promise, so a failed read has to end here as a
      // message.
      toast({ tone: "error", message: errorText(failure, "purchasing.form.loadError") });
    }
  }
  const label = translate("purchasing.receive.pickOrder");
  const searchLabel = translate("purchasing.receive.pickOrderSearch");

  return (
    <>
      <Button
        {...popover.button}
        variant="ghost"
        className="h-8!"
        aria-haspopup="dialog"
        onClick={popover.open ? close : popover.toggle}
        guide={`${GUIDE}.pick-order`}
      >
        {translate("purchasing.receive.pickOrderChoose")}
        <Icon name="chevronDown" size={12} />
      </Button>
      <PopoverPanel
        {...popover.panel}
        onClose={close}
        label={label}
        guide={`${GUIDE}.pick-order-panel`}
        width={360}
        maxHeight={320}
        watch={`${orders.length} ${search} ${isLoading} ${error}`}
        scroll="inner"
      >
        <div className="flex min-h-0 flex-col">
          <div className="flex-none p-2">
            <TextInput
              data-start=""
              aria-label={searchLabel}
              placeholder={searchLabel}
              value={text}
              onChange={({ target }) => setText(target.value)}
              onKeyDown={enterRowsFromSearch}
              guide={`${GUIDE}.pick-order-search`}
            />
          </div>
          {search !== "" && (
            // Enter chooses only among what was found for the whole typed text.
            <div className="min-h-0 overflow-y-auto border-t border-line p-1" inert={search !== text.trim()}>
              {isLoading && <Spinner size="sm" className="m-3" />}
              {error && (
                <p role="alert" className="px-2 py-3 text-danger-ink">
                  {errorText(error, "common.errorGeneric")}
                </p>
              )}
              {!isLoading && !error && orders.length === 0 && (
                <div className="px-2 py-3">
                  <p>{translate("purchasing.receive.pickOrderNone")}</p>
                  <p className="text-label text-ink-3">{translate("purchasing.receive.pickOrderNoneHint")}</p>
                </div>
              )}
              {orders.map((order) => (
                <PlainButton
                  key={order.id}
                  data-kb-row=""
                  className="menu-row h-auto! py-1"
                  onClick={() => void pick(order)}
                  guide={`${GUIDE}.pick-order-row`}
                >
                  <span className="min-w-0 flex-1">
                    <span className="flex gap-2">
                      <span className="input-mono flex-none font-medium">{order.poNumber}</span>
                      <span className="truncate">{order.supplierName}</span>
                    </span>
                    <span className="block text-label text-ink-3">{outstandingQuantityLabel(order)}</span>
                  </span>
                  <span className="flex-none text-label text-ink-3">{formatDayMonthYear(order.poDate)}</span>
                </PlainButton>
              ))}
            </div>
          )}
        </div>
      </PopoverPanel>
    </>
  );
}

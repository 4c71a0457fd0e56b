/*
 * A dialog that searches invoices and hands the id of the chosen one to its caller. Typed text is
 * trimmed and debounced before it reaches the query, and the rows are inert while the text is
 * ahead of the debounced value. The query's state then decides between a pending or error view,
 * the rows, and an empty notice.
 */
import { useState } from "react";
import type { ReturnableInvoice } from "#shared/commerce/sales-returns.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { isApiUnreachable } from "#ui/api/errors.ts";
import { useReturnPickerInvoices } from "#ui/data/sales-returns.ts";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { enterRowsFromSearch } from "#ui/kit/list/keyboard-rows.ts";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { CloseButton } from "#ui/kit/overlay/close-button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";

/**
 * Milliseconds without a change before the text is searched for. Three letters typed 100 ms apart
 * lead to one new search value, not three.
 */
const RETURN_PICKER_SEARCH_DEBOUNCE_MS = 250;

/**
 * Picking a row calls onPick alone, not onClose, so the caller must close the dialog or leave the
 * screen itself.
 */
interface ReturnInvoicePickerProps {
  onClose: () => void;
  onPick: (billId: string) => void;
}

/** Finds the invoice that goods come back from. */
export function ReturnInvoicePicker({ onClose, onPick }: ReturnInvoicePickerProps) {
  // The input keeps the text exactly as typed, spaces included; trimming here would make it
  // impossible to type a space between two words.
  const [search, setSearch] = useState("");
  // Trimming comes before the delay, so "102" and "102 " are the same search. The inert test
  // further down trims in the same way; without that, a trailing space would leave the rows
  // locked.
  const sought = useDebouncedValue(search.trim(), RETURN_PICKER_SEARCH_DEBOUNCE_MS);
  // An error hides the rows and shows the pending view with its retry, even if an earlier answer
  // is still held. The empty notice needs an answer that arrived without error and holds no items,
  // so it does not flash up during the first read.
  const { data: read, error, refetch } = useReturnPickerInvoices(sought);
  // No return can be made without the server: what was read before it went is not offered.
  const invoices = (!error && read?.items) || [];
  // Used twice: as the visible heading and as the dialog's accessible name.
  const title = translate("returns.picker.title");
  // Also the input's accessible name, since the field has no visible label.
  const placeholder = translate("returns.picker.searchPlaceholder");

  return (
    <Modal
      bare
      onClose={onClose}
      ariaLabel={title}
      panelClassName="flex h-[min(36rem,100%)] w-120 max-w-full flex-col"
    >
      <header className="flex flex-none items-start gap-3 px-4 pt-4">
        <Icon name="salesReturn" size={24} className="text-ink-3" />
        <div className="min-w-0 flex-1">
          <h2 className="text-title font-semibold">{title}</h2>
          <p className="text-ink-2">{translate("returns.picker.subtitle")}</p>
        </div>
        <CloseButton onClick={onClose} />
      </header>
      <div className="flex-none p-4 pb-3">
        <div className="field-box flex h-9 items-center gap-2">
          <Icon name="search" className="text-ink-3" />
          <input
            // biome-ignore lint/a11y/noAutofocus: the dialog was opened to search.
            autoFocus
            type="search"
            aria-label={placeholder}
            placeholder={placeholder}
            autoComplete="off"
            spellCheck={false}
            className="field-bare h-full"
            value={search}
            onChange={(event) => setSearch(event.target.value)}
            onKeyDown={enterRowsFromSearch}
            {...guideId("returns.invoice-picker.search")}
          />
        </div>
      </div>
      <h3 className="flex-none border-b border-line px-4 pb-1 text-label font-medium text-ink-2">
        {translate("returns.picker.recent")}
      </h3>
      {/* Enter chooses only among what was found for the whole typed text. */}
      <div className="min-h-0 flex-1 overflow-y-auto" inert={sought !== search.trim()}>
        {(error || !read) && (
          <RowsPending
            error={error}
            refetch={refetch}
            title={isApiUnreachable(error) ? translate("returns.picker.needsServer") : undefined}
          />
        )}
        {invoices.map((invoice) => (
          <InvoiceRow key={invoice.billId} invoice={invoice} onPick={onPick} />
        ))}
        {!error && read?.items.length === 0 && (
          <p className="p-4 text-ink-2">{translate("returns.picker.empty")}</p>
        )}
      </div>
    </Modal>
  );
}

function InvoiceRow({ invoice, onPick }: { invoice: ReturnableInvoice; onPick: (billId: string) => void }) {
  const { billId, billNumber, customerName, branchName, invoiceDate, total, itemCount } = invoice;
  // A missing customer or branch is filtered out before joining, so no stray separator is left:
  // with neither, the line holds just the date and the item count.
  const facts = [
    customerName,
    branchName,
    formatDayMonthYear(invoiceDate),
    pluralize(itemCount, translate("words.itemOne"), translate("words.itemMany")),
  ];
  // An invoice whose customer name is missing or only spaces gets a "W" avatar in a muted colour.
  // One without a number shows "-" but can still be picked, because the choice goes by billId.
  return (
    <PlainButton
      data-kb-row=""
      className="flex w-full items-center gap-3 border-b border-line-soft px-4 py-2 text-left -outline-offset-2 hover:bg-hover"
      onClick={() => onPick(billId)}
      guide="returns.invoice-picker.row"
    >
      <Avatar
        className="size-7 text-cap"
        {...(customerName?.trim() ? { name: customerName } : { name: "W", colour: "var(--ink-3)" })}
      />
      <span className="min-w-0 flex-1">
        <span className="block font-medium">{billNumber ?? "-"}</span>
        <span className="block truncate text-label text-ink-3">{facts.filter(Boolean).join(" · ")}</span>
      </span>
      <span className="font-medium">{formatRupeesRounded(total)}</span>
      <Icon name="chevronRight" className="text-ink-3" />
    </PlainButton>
  );
}

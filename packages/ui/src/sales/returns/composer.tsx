/*
 * Lets the user pick which goods of one invoice come back, for a new return or one being changed.
 * The invoice is loaded first; then a single form object holds the quantities and the figures that
 * header, table and rail read. Ticking, typing and scanning all write to the same quantities, kept
 * by bill item id as bigint thousandths of a unit. The rail's button and the completion shortcut
 * share one save, which also takes the scans into account.
 */
import { useState } from "react";
import { useNavigate, useParams } from "react-router";
import type { ReturnableBill, ReturnableLine, ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { readOf } from "#ui/data/reads.ts";
import { useBillingSidebarPref } from "#ui/frame/billing-sidebar.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { type EarlyScans, PendingGoods } from "#ui/goods/early-scans.tsx";
import type { FoundByCode } from "#ui/goods/find-by-code.ts";
import { useGoodsSave } from "#ui/goods/use-goods-save.ts";
import { useScannedBack } from "#ui/goods/use-scanned-back.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { ReturnLineTable, type ScannedLine } from "#ui/kit/record/return-line-table.tsx";
import { useCompleteShortcuts } from "#ui/kit/shortcuts/completion.ts";
import { formatRupeesTrim, formatUnitPrice } from "#ui/lib/money-format.ts";
import { withoutKeys } from "#ui/lib/without-keys.ts";
import { RETURN_ROUTES } from "#ui/paths/sales.ts";
import {
  everythingBack,
  isEverythingBack,
  paiseText,
  type ReturningQuantities,
  returnableOf,
  withQuantity,
} from "./figures.ts";
import { ReturnRail } from "./rail.tsx";
import { type ReturnForm, useReturnForm } from "./use-return-form.ts";

/** Takes goods of an invoice back, or changes a return that was issued. */
export function ReturnComposer({ edit }: { edit?: ReturnResponse }) {
  const { billId } = useParams();
  const navigate = useNavigate();
  // A return being changed brings its own invoice, which wins over the one in the route; its id
  // goes along with the request.
  const {
    row: bill,
    error,
    retry,
  } = useFresh(readOf(api.returns.returnable, edit?.billId ?? billId, edit?.id));
  // Kept in state without a setter so that it is the same array in every render. PendingGoods gets
  // it while the invoice loads and OpenComposer afterwards, which carries early scans over into
  // the form.
  const [early] = useState<EarlyScans>([]);
  useHideBanners();
  useBillingSidebarPref("salesReturn");
  usePageHeader({
    title: edit
      ? translate("returns.compose.editTitle", { number: edit.returnNumber })
      : translate("returns.compose.title"),
    pill: bill?.billNumber ? `#${bill.billNumber}` : undefined,
    backTo: RETURN_ROUTES.list,
  });

  // An invoice at hand comes before an error, so a failed reload does not take away a form that is
  // being filled in. The key starts a fresh form for another return or invoice instead of keeping
  // the old quantities.
  if (bill) return <OpenComposer key={edit?.id ?? bill.billId} bill={bill} edited={edit} early={early} />;
  if (!error) return <PendingGoods early={early} />;
  return (
    <LoadFailed error={error} title={translate("returns.loadError")} refetch={retry}>
      <Button variant="ghost" onClick={() => void navigate(RETURN_ROUTES.list)}>
        {translate("common.back")}
      </Button>
    </LoadFailed>
  );
}

/**
 * What the form needs once the invoice is there; without an edited return it starts a new one.
 */
interface OpenComposerProps {
  bill: ReturnableBill;
  edited: ReturnResponse | undefined;
  early: EarlyScans;
}

function OpenComposer({ bill, edited, early }: OpenComposerProps) {
  const form = useReturnForm(bill, edited);
  // The scan hook works on the form's own fields and calls takeBack for goods it has found. The
  // result is either new quantities or a text that says why nothing was added.
  const scanned = useScannedBack({
    ...form,
    early,
    takeBack: (quantities, found) => withScanned(form.bill.lines, quantities, found),
  });
  const save = useGoodsSave(scanned, form.save, form.isBusy);
  const submit = () => save("save");
  useCompleteShortcuts(submit);
  return (
    <div ref={form.frame} className="flex min-h-0 flex-1">
      <div className="flex min-w-0 flex-1 flex-col">
        <InvoiceHeader form={form} />
        {form.bill.hasReturnableLines ? (
          <ReturnLines form={form} scanned={scanned.scanned} />
        ) : (
          <ListNotice icon="salesReturn" title={translate("returns.compose.allReturned")} />
        )}
      </div>
      <ReturnRail form={form} onSubmit={submit} />
    </div>
  );
}

/** Which invoice the goods were sold on. */
function InvoiceHeader({ form: { bill, figures } }: { form: ReturnForm }) {
  // Empty facts are filtered out below: an invoice with no payment gives an empty text here and
  // leaves no stray dot between the others.
  const facts = [
    bill.branchName,
    formatDayMonthYear(bill.invoiceDate),
    bill.paidVia.map((method) => method.toUpperCase()).join(" + "),
    pluralize(bill.lines.length, translate("words.itemOne"), translate("words.itemMany")),
  ];
  return (
    <header className="flex flex-none items-center gap-3 border-b border-line px-4 py-2">
      <Icon name="salesReturn" size={24} className="text-ink-3" />
      <div className="min-w-0 flex-1">
        <h2 className="truncate text-read font-semibold">
          {[bill.billNumber, bill.customerName].filter(Boolean).join(" - ")}
        </h2>
        <p className="truncate text-label text-ink-3">{facts.filter(Boolean).join(" · ")}</p>
      </div>
      <KeyFigure label={translate("returns.compose.originalTotal")} amount={formatRupeesTrim(bill.total)} />
      {figures.invoiceBalance > 0n && (
        <KeyFigure
          label={translate("returns.compose.invoiceBalance")}
          amount={paiseText(figures.invoiceBalance)}
          className="text-warning-ink"
        />
      )}
    </header>
  );
}

function KeyFigure(props: { label: string; amount: string; className?: string }) {
  return (
    <div className="border-l border-line pl-3 text-right">
      <p className={`text-read font-semibold ${props.className ?? ""}`}>{props.amount}</p>
      <p className="text-label text-ink-3">{props.label}</p>
    </div>
  );
}

/** The lines of the invoice: what is ticked comes back. */
function ReturnLines({ form, scanned }: { form: ReturnForm; scanned: ScannedLine | null }) {
  const { bill, quantities, setQuantities, figures } = form;
  const lines = bill.lines.map((line) => {
    // Matched by object identity, so the figures must come from the same bill object as these
    // lines; a copy would leave the value column empty. A missing value becomes null, while a
    // value of zero is still shown as an amount.
    const value = figures.lines.find((other) => other.line === line)?.value;
    return {
      id: line.billItemId,
      name: form.nameOf(line),
      description: line.description,
      price: `₹${formatUnitPrice(line.unitPrice).replace(/\.00$/, "")}`,
      unit: line.uom,
      quantity: line.quantitySold,
      returnedBefore: line.quantityReturned,
      returnable: returnableOf(line),
      returning: quantities[line.billItemId] ?? 0n,
      value: value === undefined ? null : paiseText(value),
    };
  });
  // Ticking all touches only the lines whose ids are passed. Their quantities are removed first
  // and, when ticked, filled with all that can come back; other lines keep theirs.
  const among = (ids: ReadonlySet<string>) => bill.lines.filter(({ billItemId }) => ids.has(billItemId));
  return (
    <ReturnLineTable
      scanned={scanned}
      lines={lines}
      valueLabel={translate("returns.col.refund")}
      itemLabel={translate("billing.pos.colItem")}
      priceLabel={translate("billing.pos.colPrice")}
      guide="returns.return-composer"
      isAll={(ids) => isEverythingBack(among(ids), quantities)}
      onAll={(isAll, ids) =>
        setQuantities({ ...withoutKeys(quantities, ids), ...(isAll && everythingBack(among(ids))) })
      }
      onChange={(id, wanted) => {
        // An id that is not on the invoice changes nothing.
        const line = bill.lines.find((other) => other.billItemId === id);
        if (line) setQuantities(withQuantity(quantities, line, wanted));
      }}
    />
  );
}

/**
 * Quantities count in thousandths, so half a kilogram is 500n.
 */
const ONE_UNIT = 1000n;

/**
 * One more of the scanned unit comes back, of a line of the invoice that has some left; a box is no piece of it. Of half a
 * kilogram that was sold all of it does.
 */
function withScanned(
  lines: readonly ReturnableLine[],
  quantities: ReturningQuantities,
  { item, packId }: FoundByCode,
): ReturningQuantities | string {
  // A code that belongs to a pack means that pack's unit; otherwise the item's own unit counts.
  const unit = item.itemUnits.find(({ id }) => id === packId)?.code ?? item.uom;
  // Item and unit must both match, so a scanned piece never draws on a line sold by the box.
  const sold = lines.filter(({ itemId, uom }) => itemId === item.id && uom === unit);
  // Boxes of 12 and of 24 are both boxes: the invoice tells no more of them than their prices.
  const hasSizes = item.itemUnits.filter(({ code }) => code === unit).length > 1;
  // Prices are compared as numbers, so "120.0" and "120.00" are the same. If they differ, the line
  // cannot be told and the user is asked to choose; with equal prices any of the lines will do.
  if (hasSizes && sold.some(({ unitPrice }) => Number(unitPrice) !== Number(sold[0]?.unitPrice)))
    return translate("returns.compose.whichPack");
  // Asks for a whole unit more even where less is left: with 500n remaining it wants 1000n and
  // relies on withQuantity to hold that to what the line has.
  const wanted = (line: ReturnableLine) => (quantities[line.billItemId] ?? 0n) + ONE_UNIT;
  const left = (line: ReturnableLine) => returnableOf(line) - (quantities[line.billItemId] ?? 0n);
  // A line with a full unit left goes first, even behind one with a remnant: of 500n and 2000n
  // left the second is taken. Only when no line has a full unit does a remnant serve.
  const open = sold.find((line) => left(line) >= ONE_UNIT) ?? sold.find((line) => left(line) > 0n);
  if (open) return withQuantity(quantities, open, wanted(open));
  // Tells goods that are all back already from goods this invoice never had in that unit.
  return translate(sold.length > 0 ? "returns.compose.noneLeft" : "returns.compose.notOnInvoice");
}

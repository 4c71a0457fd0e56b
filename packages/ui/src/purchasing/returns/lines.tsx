import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import type { ReturnableReceiptLine } from "#shared/commerce/purchase-returns.ts";
import { lineGrossPaise, toRupees } from "#shared/money/paise.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
} from "#ui/kit/list/table.tsx";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import {
  everythingBack,
  isEveryLineChosen,
  quantityText,
  returnableOf,
  stepped,
  withQuantity,
} from "./quantities.ts";
import type { PurchaseReturnDraft } from "./use-return-draft.ts";

const GUIDE = "purchase-returns.composer";

/** The lines of the delivery: what is ticked goes back. */
export function PurchaseReturnLines({ draft }: { draft: PurchaseReturnDraft }) {
  const { receipt, quantities, setQuantities } = draft;
  const [search, setSearch] = useState("");
  const barRef = useRef<HTMLDivElement>(null);
  // Enter or ↓ leads on to the lines.
  useEffect(() => barRef.current?.querySelector("input")?.focus(), []);
  const sought = search.trim().toLowerCase();
  const shown = receipt.lines.filter(({ name }) => (name ?? "").toLowerCase().includes(sought));
  const isAll = isEveryLineChosen(receipt.lines, quantities);
  return (
    <>
      <div
        ref={barRef}
        className="flex h-10.5 flex-none items-center gap-3 border-b border-line bg-sunken px-4"
      >
        <ListSearchBox
          value={search}
          onChange={setSearch}
          label={translate("purchaseReturns.searchItems")}
          placeholder={translate("purchaseReturns.searchItems")}
          guide={`${GUIDE}.search`}
        />
        <h3 className="flex-1 text-ink-2">{translate("purchaseReturns.selectItems")}</h3>
        <Button
          type="button"
          variant="ghost"
          onClick={() => setQuantities(isAll ? {} : everythingBack(receipt.lines))}
          {...guideId(`${GUIDE}.select-all`)}
        >
          {translate(isAll ? "purchaseReturns.clearAll" : "purchaseReturns.selectAll")}
        </Button>
      </div>
      <TableScroll className="flex-1">
        <Table className="table-fixed [--row-height:2.25rem]">
          <TableHead>
            <tr>
              <TableHeadCell className="w-11" />
              <TableHeadCell>{translate("purchases.detail.colItem")}</TableHeadCell>
              <TableHeadCell align="right" className="w-[18%]">
                {translate("purchases.detail.colRate")}
              </TableHeadCell>
              <TableHeadCell align="right" className="w-[20%]">
                {translate("purchaseReturns.qty")}
              </TableHeadCell>
              <TableHeadCell className="w-20" />
              <TableHeadCell align="right" className="w-[15%] pr-4">
                {translate("purchaseReturns.value")}
              </TableHeadCell>
            </tr>
          </TableHead>
          <TableBody>
            {shown.map((line) => (
              <LineRow key={line.purchaseReceiptLineId} line={line} draft={draft} />
            ))}
          </TableBody>
        </Table>
        {shown.length === 0 && <ListNotice title={translate("purchaseReturns.noItems")} />}
      </TableScroll>
    </>
  );
}

function LineRow({ line, draft }: { line: ReturnableReceiptLine; draft: PurchaseReturnDraft }) {
  const { quantities, setQuantities } = draft;
  const name = line.name ?? "-";
  const most = returnableOf(line);
  const returning = quantities[line.purchaseReceiptLineId] ?? 0n;
  const isOpen = most > 0n;
  const toggle = () => {
    if (isOpen) setQuantities(withQuantity(quantities, line, returning > 0n ? 0n : most));
  };
  const toggleOnSpace = (event: KeyboardEvent) => {
    if (event.key !== " " || event.target !== event.currentTarget) return;
    event.preventDefault();
    toggle();
  };

  return (
    <TableRow
      selected={returning > 0n}
      inert={!isOpen}
      className={isOpen ? "cursor-default" : "text-ink-off"}
      onClick={toggle}
      onKeyDown={toggleOnSpace}
      {...guideId(`${GUIDE}.item`)}
    >
      <TableCell onClick={(event) => event.stopPropagation()}>
        <CheckboxInput
          aria-label={name}
          className="align-middle"
          checked={returning > 0n}
          disabled={!isOpen}
          onChange={toggle}
        />
      </TableCell>
      <TableCell title={name} className="text-read font-medium">
        {name}
      </TableCell>
      <TableCell align="right">
        {formatRupees(line.unitCost)}{" "}
        <span className="text-label text-ink-3">{translate("purchaseReturns.perUnit")}</span>
      </TableCell>
      <TableCell align="right">{quantityNote(line, returning)}</TableCell>
      <TableCell className="px-0 text-center" onClick={(event) => event.stopPropagation()}>
        {isOpen && (
          <>
            <PurchaseReturnQtyStepButton
              sign="−"
              disabled={returning === 0n}
              onClick={() => setQuantities(stepped(quantities, line, -1n))}
            />
            <PurchaseReturnQtyStepButton
              sign="+"
              disabled={returning >= most}
              onClick={() => setQuantities(stepped(quantities, line, 1n))}
            />
          </>
        )}
      </TableCell>
      <TableCell align="right" className="pr-4 text-read font-medium">
        {returning > 0n ? (
          formatRupees(toRupees(lineGrossPaise(quantityText(returning), line.unitCost)))
        ) : (
          <span className="text-ink-3">–</span>
        )}
      </TableCell>
    </TableRow>
  );
}

/** "2 of 3" while it goes back, else "Qty: 3 · 1 returned". */
function quantityNote(line: ReturnableReceiptLine, returning: bigint): string {
  if (returnableOf(line) === 0n) return translate("purchaseReturns.fullyReturned");
  if (returning > 0n) {
    return `${quantityText(returning)} ${translate("purchaseReturns.of")} ${formatQty(line.quantityReturnable)}`;
  }
  const received = `${translate("purchaseReturns.qty")}: ${formatQty(line.quantityReceived)}`;
  if (Number(line.quantityReturned) === 0) return received;
  return `${received} · ${formatQty(line.quantityReturned)} ${translate("purchaseReturns.returned")}`;
}

function PurchaseReturnQtyStepButton(props: { sign: "−" | "+"; disabled: boolean; onClick: () => void }) {
  const { sign, disabled, onClick } = props;
  return (
    <button
      type="button"
      aria-label={translate(sign === "+" ? "purchaseReturns.increase" : "purchaseReturns.decrease")}
      disabled={disabled}
      className="mx-0.5 inline-flex size-6 items-center justify-center rounded-(--radius) border border-line-strong bg-button text-read hover:bg-hover disabled:border-line disabled:bg-transparent disabled:text-ink-off"
      onClick={onClick}
      {...guideId(`${GUIDE}.qty`)}
    >
      {sign}
    </button>
  );
}

import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import type { ReturnableLine } from "#shared/commerce/sales-returns.ts";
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
import { formatQty, formatRupeesTrim } from "#ui/lib/money-format.ts";
import {
  everythingBack,
  isEverythingBack,
  paiseText,
  quantityOf,
  returnableOf,
  stepped,
  withQuantity,
} from "./figures.ts";
import type { ReturnDraft } from "./use-return-draft.ts";

/** The lines of the invoice: what is ticked comes back. */
export function ReturnLines({ draft }: { draft: ReturnDraft }) {
  const { bill, quantities, setQuantities } = draft;
  const [search, setSearch] = useState("");
  const barRef = useRef<HTMLDivElement>(null);
  // Enter or ↓ leads on to the lines.
  useEffect(() => barRef.current?.querySelector("input")?.focus(), []);
  const sought = search.trim().toLowerCase();
  const shown = bill.lines.filter(({ itemName }) => itemName.toLowerCase().includes(sought));
  const isAll = isEverythingBack(bill.lines, quantities);
  return (
    <>
      <div
        ref={barRef}
        className="flex h-10.5 flex-none items-center gap-3 border-b border-line bg-sunken px-4"
      >
        <ListSearchBox
          value={search}
          onChange={setSearch}
          label={translate("returns.compose.searchItems")}
          placeholder={translate("returns.compose.searchItems")}
          guide="returns.return-composer.search"
        />
        <h3 className="flex-1 text-ink-2">{translate("returns.compose.selectItems")}</h3>
        <Button
          type="button"
          variant="ghost"
          onClick={() => setQuantities(isAll ? {} : everythingBack(bill.lines))}
          {...guideId("returns.return-composer.select-all")}
        >
          {translate(isAll ? "returns.compose.clearAll" : "returns.compose.selectAll")}
        </Button>
      </div>
      <TableScroll className="flex-1">
        <Table className="table-fixed [--row-height:2.25rem]">
          <TableHead>
            <tr>
              <TableHeadCell className="w-11" />
              <TableHeadCell>{translate("billing.pos.colItem")}</TableHeadCell>
              <TableHeadCell align="right" className="w-[18%]">
                {translate("billing.pos.colPrice")}
              </TableHeadCell>
              <TableHeadCell align="right" className="w-[20%]">
                {translate("returns.compose.qty")}
              </TableHeadCell>
              <TableHeadCell className="w-20" />
              <TableHeadCell align="right" className="w-[15%] pr-4">
                {translate("returns.compose.value")}
              </TableHeadCell>
            </tr>
          </TableHead>
          <TableBody>
            {shown.map((line) => (
              <LineRow key={line.billItemId} line={line} draft={draft} />
            ))}
          </TableBody>
        </Table>
        {shown.length === 0 && <ListNotice title={translate("returns.compose.noItems")} />}
      </TableScroll>
    </>
  );
}

function LineRow({ line, draft }: { line: ReturnableLine; draft: ReturnDraft }) {
  const { quantities, setQuantities, figures } = draft;
  const { billItemId, itemName, description, unitPrice } = line;
  const most = returnableOf(line);
  const returning = quantities[billItemId] ?? 0n;
  const value = figures.lines.find((other) => other.line === line)?.value;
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
      {...guideId("returns.return-composer.item")}
    >
      <TableCell onClick={(event) => event.stopPropagation()}>
        <CheckboxInput
          aria-label={itemName}
          className="align-middle"
          checked={returning > 0n}
          disabled={!isOpen}
          onChange={toggle}
        />
      </TableCell>
      <TableCell title={itemName} className="text-read">
        <span className="font-medium">{itemName}</span>
        {description && <span className="ml-2 text-label text-ink-3">{description}</span>}
      </TableCell>
      <TableCell align="right">
        {formatRupeesTrim(unitPrice)}{" "}
        <span className="text-label text-ink-3">{translate("returns.compose.perUnit")}</span>
      </TableCell>
      <TableCell align="right">{quantityNote(line, returning)}</TableCell>
      <TableCell className="px-0 text-center" onClick={(event) => event.stopPropagation()}>
        {isOpen && (
          <>
            <ReturnQtyStepButton
              sign="−"
              disabled={returning === 0n}
              onClick={() => setQuantities(stepped(quantities, line, -1n))}
            />
            <ReturnQtyStepButton
              sign="+"
              disabled={returning >= most}
              onClick={() => setQuantities(stepped(quantities, line, 1n))}
            />
          </>
        )}
      </TableCell>
      <TableCell align="right" className="pr-4 text-read font-medium">
        {value === undefined ? <span className="text-ink-3">–</span> : paiseText(value)}
      </TableCell>
    </TableRow>
  );
}

/** "2 of 3" while it comes back, else "Qty: 3 · 1 returned". */
function quantityNote(line: ReturnableLine, returning: bigint): string {
  if (returnableOf(line) === 0n) return translate("returns.compose.fullyReturned");
  if (returning > 0n) {
    return `${quantityOf(returning)} ${translate("returns.compose.of")} ${quantityOf(returnableOf(line))}`;
  }
  const sold = `${translate("returns.compose.qty")}: ${formatQty(line.quantitySold)}`;
  if (Number(line.quantityReturned) === 0) return sold;
  return `${sold} · ${formatQty(line.quantityReturned)} ${translate("returns.compose.returned")}`;
}

function ReturnQtyStepButton(props: { sign: "−" | "+"; disabled: boolean; onClick: () => void }) {
  const { sign, disabled, onClick } = props;
  return (
    <button
      type="button"
      aria-label={translate(sign === "+" ? "returns.compose.increase" : "returns.compose.decrease")}
      disabled={disabled}
      className="mx-0.5 inline-flex size-6 items-center justify-center rounded-(--radius) border border-line-strong bg-button text-read hover:bg-hover disabled:border-line disabled:bg-transparent disabled:text-ink-off"
      onClick={onClick}
    >
      {sign}
    </button>
  );
}

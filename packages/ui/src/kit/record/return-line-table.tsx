import { type KeyboardEvent, useLayoutEffect, useRef, useState } from "react";
import type { MilliUnits } from "#shared/money/paise.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { Heard } from "#ui/kit/fields/heard.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { useSearchOnOpening } from "#ui/kit/list/search-on-opening.ts";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
} from "#ui/kit/list/table.tsx";
import { fillField } from "#ui/kit/shortcuts/scanner-keys.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { nameHolds } from "#ui/lib/names.ts";

/** In a narrow table these go, and the items keep their names. */
const PRICE_ROOM = "@max-[42rem]:hidden";
const QUANTITY_ROOM = "@max-[30rem]:hidden";

const ONE_UNIT = 1000n;

interface ReturnTableLine {
  id: string;
  name: string;
  description?: string | null;
  price: string;
  /** In which the line is counted, where the same goods may stand in another one beside it. */
  unit?: string;
  /** As the document has it. */
  quantity: string;
  returnedBefore: string;
  returnable: MilliUnits;
  returning: MilliUnits;
  /** What a tick takes, where that is less than all that could go back. */
  usual?: MilliUnits;
  /** Why not all of it. */
  note?: string | undefined;
  /** What the returning goods are worth. */
  value: string | null;
}

/** The line that was scanned last, and how many of it were typed before it was found. */
export interface ScannedLine {
  id: string;
  typed: string | null;
}

interface ReturnLineTableProps {
  lines: readonly ReturnTableLine[];
  itemLabel: string;
  priceLabel: string;
  valueLabel: string;
  guide: string;
  /** Whether all of these lines that can go back do so. */
  isAll: (ids: ReadonlySet<string>) => boolean;
  /** All of these goes back, or nothing. */
  onAll: (isAll: boolean, ids: ReadonlySet<string>) => void;
  /** Wants so many of a line back; whoever keeps the quantities holds them within what there is. */
  onChange: (id: string, wanted: MilliUnits) => void;
  scanned: ScannedLine | null;
}

/** The lines of an invoice or a delivery: what is ticked goes back. */
export function ReturnLineTable(props: ReturnLineTableProps) {
  const { lines, guide, onAll, scanned } = props;
  const [search, setSearch] = useState("");
  const bodyRef = useRef<HTMLTableSectionElement>(null);
  const barRef = useRef<HTMLDivElement>(null);
  // Enter or ↓ leads on to the lines.
  useSearchOnOpening(barRef);
  const shown = lines.filter(({ name }) => nameHolds(name, search));
  const ids = new Set(shown.map(({ id }) => id));
  const isAll = props.isAll(ids);
  const [known, setKnown] = useState(scanned);
  if (known !== scanned) {
    setKnown(scanned);
    if (scanned?.typed || !shown.some(({ id }) => id === scanned?.id)) setSearch("");
  }
  useLayoutEffect(() => {
    const row = scanned && bodyRef.current?.querySelector(`[data-return-line="${scanned.id}"]`);
    const field = row?.querySelector<HTMLInputElement>("[inputmode]");
    field?.focus();
    if (!field || !scanned?.typed) return;
    // It goes on behind what is there already.
    fillField(field, scanned.typed);
    field.setSelectionRange(field.value.length, field.value.length);
  }, [scanned]);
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
          guide={`${guide}.search`}
        />
        <h3 className="min-w-0 flex-1 truncate text-ink-2">{translate("returns.compose.selectItems")}</h3>
        <Button
          variant="ghost"
          disabled={shown.length === 0}
          onClick={() => onAll(!isAll, ids)}
          guide={`${guide}.select-all`}
        >
          {translate(isAll ? "returns.compose.clearAll" : "returns.compose.selectAll")}
          {shown.length < lines.length && ` (${shown.length})`}
        </Button>
      </div>
      <TableScroll className="@container flex-1">
        <Table className="table-fixed [--row-height:2.25rem]">
          <TableHead>
            <tr>
              <TableHeadCell className="w-11" />
              <TableHeadCell>{props.itemLabel}</TableHeadCell>
              <TableHeadCell align="right" className={classList("w-[18%]", PRICE_ROOM)}>
                {props.priceLabel}
              </TableHeadCell>
              <TableHeadCell align="right" className={classList("w-[20%]", QUANTITY_ROOM)}>
                {translate("words.qty")}
              </TableHeadCell>
              <TableHeadCell className="w-36" />
              <TableHeadCell align="right" className="w-[15%] pr-4">
                {props.valueLabel}
              </TableHeadCell>
            </tr>
          </TableHead>
          <TableBody whole ref={bodyRef}>
            {shown.map((line) => (
              <LineRow key={line.id} line={line} {...props} />
            ))}
          </TableBody>
        </Table>
        {shown.length === 0 && <ListNotice title={translate("inventory.list.noMatch")} />}
      </TableScroll>
      <LastChange lines={lines} />
    </>
  );
}

/** Goods are scanned from anywhere on the screen: whoever cannot see the list hears which of them go back, and how many. */
function LastChange({ lines }: Pick<ReturnLineTableProps, "lines">) {
  const [known, setKnown] = useState({ lines, lastId: "" });
  if (known.lines !== lines) {
    const before = new Map(known.lines.map(({ id, returning }) => [id, returning]));
    const changed = lines.filter(({ id, returning }) => returning !== before.get(id));
    setKnown({ lines, lastId: changed.length === 1 && changed[0] ? changed[0].id : known.lastId });
  }
  const last = lines.find(({ id }) => id === known.lastId);
  return <Heard text={last ? `${last.name}, ${quantityNote(last)}` : ""} />;
}

function LineRow({ line, guide, onChange }: ReturnLineTableProps & { line: ReturnTableLine }) {
  const { id, name, description, price, unit, returnable, usual = returnable, returning, note, value } = line;
  const isOpen = returnable > 0n;
  const quiet = isOpen ? "text-ink-3" : undefined;
  const toggle = () => {
    // Where the books know of none, somebody holds one in the hand.
    if (isOpen) onChange(id, returning > 0n ? 0n : usual || ONE_UNIT);
  };
  const toggleOnSpace = (event: KeyboardEvent) => {
    if (event.key !== " " || event.target !== event.currentTarget) return;
    event.preventDefault();
    toggle();
  };
  const stepButton = (sign: "−" | "+", isOff: boolean, wanted: MilliUnits) => (
    <PlainButton
      aria-label={`${translate(`returns.compose.${sign === "+" ? "increase" : "decrease"}`)} - ${name}`}
      disabled={isOff}
      className="mx-0.5 inline-flex size-6 items-center justify-center rounded-(--radius) border border-line-strong bg-button text-read hover:bg-hover disabled:border-line disabled:bg-transparent disabled:text-ink-off"
      onClick={() => onChange(id, wanted)}
      guide={`${guide}.qty`}
    >
      {sign}
    </PlainButton>
  );

  return (
    <TableRow
      data-return-line={id}
      selected={returning > 0n}
      inert={!isOpen}
      className={isOpen ? "cursor-default" : "text-ink-off"}
      onClick={toggle}
      onKeyDown={toggleOnSpace}
      guide={`${guide}.item`}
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
      {/* The size of a pack stands at the end of its name. */}
      <TableCell title={name} className="text-read leading-tight whitespace-normal">
        <span className="font-medium">{name}</span>
        {description && <span className={classList("ml-2 text-label", quiet)}>{description}</span>}
        {note && <span className="ml-2 text-label text-warning-ink">{note}</span>}
      </TableCell>
      <TableCell align="right" className={PRICE_ROOM}>
        {price}{" "}
        <span className={classList("text-label", quiet)}>
          {unit ? `/ ${unit}` : translate("returns.compose.perUnit")}
        </span>
      </TableCell>
      <TableCell align="right" className={QUANTITY_ROOM}>
        {quantityNote(line)}
      </TableCell>
      <TableCell className="px-0 text-center" onClick={(event) => event.stopPropagation()}>
        {isOpen && (
          <>
            {stepButton("−", returning === 0n, returning - ONE_UNIT)}
            <QuantityField
              label={`${translate("words.qty")} - ${name}`}
              quantity={returning}
              onChange={(wanted) => onChange(id, wanted)}
              guide={`${guide}.qty`}
            />
            {stepButton("+", returning >= returnable, returning + ONE_UNIT)}
          </>
        )}
      </TableCell>
      <TableCell align="right" className="pr-4 text-read font-medium">
        {value ?? <span className={quiet}>–</span>}
      </TableCell>
    </TableRow>
  );
}

interface QuantityFieldProps {
  label: string;
  quantity: MilliUnits;
  onChange: (wanted: MilliUnits) => void;
  guide: string;
}

const typedQuantity = (typed: string): MilliUnits => BigInt(Math.round((Number(typed) || 0) * 1000));

/** Shows what was typed as long as it is what goes back: more than there is turns into all of it at once. */
function QuantityField({ label, quantity, onChange, guide }: QuantityFieldProps) {
  const [typed, setTyped] = useState<string | null>(null);
  const known = quantity > 0n ? quantityText(quantity) : "";
  return (
    <TextInput
      shape="gridCell"
      inputMode="decimal"
      maxLength={10}
      aria-label={label}
      placeholder="0"
      className="h-7! w-16 text-right"
      value={typed !== null && typedQuantity(typed) === quantity ? typed : known}
      onFocus={({ target }) => target.select()}
      onBlur={() => setTyped(null)}
      onChange={({ target }) => {
        setTyped(target.value);
        onChange(typedQuantity(target.value));
      }}
      guide={guide}
    />
  );
}

/** "2 of 3" while it goes back, else "Qty: 3 · 1 returned". */
function quantityNote(line: ReturnTableLine): string {
  const { quantity, unit, returnedBefore, returnable, returning } = line;
  if (returnable === 0n) return translate("returns.compose.fullyReturned");
  if (returning > 0n) {
    return `${quantityText(returning)} ${translate("returns.compose.of")} ${quantityText(returnable)}`;
  }
  const whole = [`${translate("words.qty")}:`, formatQty(quantity), unit].filter(Boolean).join(" ");
  if (Number(returnedBefore) === 0) return whole;
  return `${whole} · ${formatQty(returnedBefore)} ${translate("returns.compose.returned")}`;
}

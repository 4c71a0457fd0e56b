/*
 * Draws a voucher as an editable table of debit and credit lines with a totals row. The grid keeps
 * no state: an edit in a row goes through onLine, is merged into the line with the same key, and
 * reaches the parent as a whole new list. The account chosen on a line, with the voucher type and
 * the roles, decides which party kind the row asks for and which amount side is open. Adding and
 * removing lines also moves the keyboard focus, which depends on the order of the table rows.
 */
import { flushSync } from "react-dom";
import { rateOptionLabel, taxHeadRateOptions } from "#shared/accounting/rate-ledgers.ts";
import {
  fitLineToSide,
  type VoucherRoleAccounts,
  voucherAccountAllowed,
  voucherLinePartyKind,
  voucherLineSide,
  voucherLineTotals,
} from "#shared/accounting/voucher-grid.ts";
import type { VoucherType } from "#shared/accounting/vouchers.ts";
import { toRupees } from "#shared/money/paise.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { readAmount } from "#ui/kit/fields/text-readers.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { rateLedgerLabels } from "#ui/party-ledgers/statement.ts";
import { PartyPicker } from "../party-picker.tsx";
import { ChartAccountSelect } from "./chart-account-select.tsx";
import { blankVoucherLine, type GridLine } from "./lines.ts";

interface JournalGridProps {
  type: VoucherType;
  /**
   * Keys must be unique within the list, since both edits and removals find their line by key.
   */
  lines: readonly GridLine[];
  onChange: (lines: GridLine[]) => void;
  chart: readonly AccountWithBalance[];
  roles: VoucherRoleAccounts;
  /** The shop keeps its ledgers rate by rate. */
  showRate: boolean;
}

/**
 * At two lines no row gets an onRemove, which disables the remove buttons.
 */
const MIN_LINES = 2;
/**
 * At fifty lines "Add line" is disabled.
 */
const MAX_LINES = 50;

/** The keys go on in this row: in its account, or on "Add line". */
const focusRow = (row: Element | null | undefined) => row?.querySelector("button")?.focus();

/** The accountant's way to enter a voucher: its debits and credits, line by line. */
export function JournalGrid(props: JournalGridProps) {
  const { lines, onChange, roles, showRate } = props;
  const { debit, credit } = voucherLineTotals(lines);
  // Worked out over all lines, filled or not, because a clearing account on one line has a say in
  // which accounts the other rows offer.
  const touchesClearing = lines.some(({ accountId }) => roles.clearingIds.has(accountId));
  return (
    <Table className="table-fixed border-t border-line [--row-height:2.25rem]!">
      <TableHead>
        <tr>
          <TableHeadCell>{translate("accounting.voucher.line.account")}</TableHeadCell>
          <TableHeadCell className="w-[28%]">{translate("accounting.voucher.line.party")}</TableHeadCell>
          <TableHeadCell className="w-34">{translate("accounting.voucher.line.note")}</TableHeadCell>
          {showRate && (
            <TableHeadCell className="w-36">{translate("accounting.voucher.line.rate")}</TableHeadCell>
          )}
          <TableHeadCell align="right" className="w-31">
            {translate("accounting.voucher.line.debit")}
          </TableHeadCell>
          <TableHeadCell align="right" className="w-31">
            {translate("accounting.voucher.line.credit")}
          </TableHeadCell>
          <TableHeadCell className="w-13" />
        </tr>
      </TableHead>
      <TableBody whole>
        {lines.map((line, index) => (
          <GridRow
            key={line.key}
            number={index + 1}
            {...props}
            line={line}
            touchesClearing={touchesClearing}
            onLine={(change) =>
              onChange(lines.map((one) => (one.key === line.key ? { ...one, ...change } : one)))
            }
            onRemove={
              lines.length > MIN_LINES
                ? () => onChange(lines.filter(({ key }) => key !== line.key))
                : undefined
            }
          />
        ))}
        <TableRow group>
          <TableCell colSpan={2}>
            <Button
              variant="subtle"
              icon="plus"
              disabled={lines.length >= MAX_LINES}
              className="-ml-2"
              onClick={({ currentTarget }) => {
                // The new row must be in the document before the focus moves. Without flushSync
                // React could render it later, and the lookup below would find the old last line.
                flushSync(() => onChange([...lines, blankVoucherLine(crypto.randomUUID())]));
                // The button sits in the totals row, right after the lines, so the row before it
                // is the one just added.
                focusRow(currentTarget.closest("tr")?.previousElementSibling);
              }}
              guide="accounting.voucher.add-line"
            >
              {translate("accounting.voucher.line.add")}
            </Button>
          </TableCell>
          <TableCell colSpan={showRate ? 2 : 1} align="right">
            {translate("accounting.voucher.line.totals")}
          </TableCell>
          <TableCell align="right">{formatRupees(toRupees(debit))}</TableCell>
          <TableCell align="right">{formatRupees(toRupees(credit))}</TableCell>
          <TableCell />
        </TableRow>
      </TableBody>
    </Table>
  );
}

interface GridRowProps extends JournalGridProps {
  line: GridLine;
  /** Counted from 1. */
  number: number;
  touchesClearing: boolean;
  /**
   * Takes only the changed fields. Typing 500 as a debit sends debit "500" and credit "", so the
   * other side is emptied; clearing a cell sends just that cell and leaves the other side as it
   * was.
   */
  onLine: (change: Partial<GridLine>) => void;
  /** A voucher keeps its last two lines. */
  onRemove: (() => void) | undefined;
}

function GridRow(props: GridRowProps) {
  const { type, line, number, chart, roles, showRate, touchesClearing, onLine, onRemove } = props;
  // Without an account both amount cells stay open. With one, a side of "debit" locks the credit
  // cell and "credit" locks the debit cell.
  const side = line.accountId ? voucherLineSide(type, line.accountId, roles) : "either";
  // A line that already has a party keeps the kind stored with it, so a loaded voucher still shows
  // its customer after the posting rules have changed. Without a party, the rules for this type
  // and account decide, and the cell shows "-" if they ask for none.
  const partyKind = (line.partyId && line.partyKind) || voucherLinePartyKind(type, line.accountId, roles);
  const partyLabel = translate(
    partyKind === "customer" ? "accounting.voucher.chooseCustomer" : "accounting.voucher.chooseSupplier",
  );
  const removeLabel = translate("accounting.voucher.line.remove");
  // The row number tells the same control in different rows apart for a screen reader.
  const nameOf = (label: string) => `${label} ${number}`;
  return (
    <TableRow>
      <TableCell>
        <ChartAccountSelect
          chart={chart}
          filter={(account) => voucherAccountAllowed(type, account, roles, touchesClearing)}
          value={line.accountId}
          onChange={(accountId) => {
            // The amounts are fitted to the side of the newly chosen account, not the old one. The
            // party and the rate belonged to the previous account, so they are cleared below, and
            // the fitted fields are spread last to win over the rest.
            const fitted = fitLineToSide(voucherLineSide(type, accountId, roles), line);
            onLine({ accountId, partyId: "", partyKind: null, rate: "", ...fitted });
          }}
          ariaLabel={nameOf(translate("accounting.voucher.line.account"))}
          className="h-7!"
          guide="accounting.voucher.line-account"
        />
      </TableCell>
      <TableCell className="text-ink-3">
        {partyKind ? (
          <PartyPicker
            key={partyKind}
            kind={partyKind}
            value={line.partyId}
            onChange={(partyId) => onLine({ partyId, partyKind })}
            ariaLabel={nameOf(partyLabel)}
            placeholder={partyLabel}
            className="h-7!"
            guide="accounting.voucher.line-party"
          />
        ) : (
          "-"
        )}
      </TableCell>
      <TableCell>
        <TextInput
          aria-label={nameOf(translate("accounting.voucher.line.note"))}
          placeholder={translate("accounting.voucher.line.notePlaceholder")}
          maxLength={500}
          className="h-7!"
          value={line.memo}
          onChange={(event) => onLine({ memo: event.target.value })}
          guide="accounting.voucher.line-note"
        />
      </TableCell>
      {showRate && (
        <TableCell className="text-ink-3">
          <LineRateSelect
            account={chart.find(({ id }) => id === line.accountId)}
            value={line.rate}
            onChange={(rate) => onLine({ rate })}
          />
        </TableCell>
      )}
      <LineAmountCell
        label={nameOf(translate("accounting.voucher.line.debit"))}
        value={line.debit}
        isLocked={side === "credit"}
        onChange={(typed) => onLine({ debit: typed, ...(typed && { credit: "" }) })}
        guide="accounting.voucher.line-debit"
      />
      <LineAmountCell
        label={nameOf(translate("accounting.voucher.line.credit"))}
        value={line.credit}
        isLocked={side === "debit"}
        onChange={(typed) => onLine({ credit: typed, ...(typed && { debit: "" }) })}
        guide="accounting.voucher.line-credit"
      />
      <TableCell align="right">
        <PlainButton
          title={removeLabel}
          aria-label={nameOf(removeLabel)}
          disabled={!onRemove}
          className={ICON_BUTTON_CLASS}
          onClick={({ currentTarget }) => {
            // The focus moves first, while this row still has a next sibling; after the removal it
            // may be gone from the table. When the last line is removed, the next row is the
            // totals row, so the focus lands on "Add line".
            focusRow(currentTarget.closest("tr")?.nextElementSibling);
            onRemove?.();
          }}
          guide="accounting.voucher.remove-line"
        >
          <Icon name="close" />
        </PlainButton>
      </TableCell>
    </TableRow>
  );
}

interface LineRateSelectProps {
  /**
   * Undefined while no account is chosen, or when the chart does not hold the chosen one.
   */
  account: AccountWithBalance | undefined;
  value: string;
  onChange: (rate: string) => void;
}

/**
 * Shows "-" instead of a menu unless the account has rate options. The empty value stands first
 * for no rate, and options marked as more are put under a group of their own.
 */
function LineRateSelect({ account, value, onChange }: LineRateSelectProps) {
  const rates = account ? taxHeadRateOptions(account) : [];
  if (!account || rates.length === 0) return "-";
  const words = rateLedgerLabels();
  const more = translate("accounting.voucher.line.moreRates");
  return (
    <SelectDropdown
      value={value}
      onChange={onChange}
      ariaLabel={translate("accounting.voucher.line.rate")}
      className="h-7!"
      menuWidth={200}
      options={[
        { value: "", label: translate("accounting.voucher.line.noRate") },
        ...rates.map((option) => ({
          value: option.value,
          label: rateOptionLabel(option, account.taxHead !== null, words),
          ...(option.more && { more: true, group: more }),
        })),
      ]}
      guide="accounting.voucher.line-rate"
    />
  );
}

interface LineAmountCellProps {
  label: string;
  value: string;
  /**
   * Gets the raw text of the cell, which may be empty.
   */
  onChange: (typed: string) => void;
  /** The account takes no amount on this side. */
  isLocked: boolean;
  guide: string;
}

/**
 * Locking changes only what is shown and whether the cell can be typed in: the value is hidden
 * behind a "-" placeholder, but the line itself is not touched here.
 */
const LineAmountCell = ({ label, value, onChange, isLocked, guide }: LineAmountCellProps) => (
  <TableCell>
    <TextInput
      inputMode="decimal"
      reads={readAmount}
      aria-label={label}
      className="h-7! text-right"
      disabled={isLocked}
      placeholder={isLocked ? "-" : "0"}
      value={isLocked ? "" : value}
      onChange={(event) => onChange(event.target.value)}
      guide={guide}
    />
  </TableCell>
);

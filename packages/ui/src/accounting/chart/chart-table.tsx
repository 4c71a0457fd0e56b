/*
 * Lays out the chart of accounts as a table, and builds the same accounts as rows for an export.
 * ChartTable gives each section its own table body, headed by a group row with the section's
 * total, and hands the section's items to ChartRow, which chooses a group row or an account row.
 * The edit and ledger callbacks travel down unchanged, and a missing edit callback removes the
 * edit buttons at every level. Balances are shown without a sign of their own: the side stands
 * beside them as Dr or Cr, through sideText, which the export uses too.
 */
import type { BalanceDirection } from "#shared/accounting/accounts.ts";
import type { ChartItem, ChartSection } from "#shared/accounting/chart-of-accounts.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import type { ExportColumnType, ExportSpec } from "#ui/lib/export-table.ts";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";
import { ACCOUNT_TYPE_LABELS } from "../labels.ts";

/**
 * The sections arrive already grouped, ordered and totalled; the table adds up nothing itself.
 */
interface ChartTableProps {
  /**
   * A section may come without a group. It is then headed by the label of its account type and has
   * no edit button, since there is no account behind the heading to edit.
   */
  sections: readonly ChartSection<AccountWithBalance>[];
  /**
   * The key must be passed even when its value is undefined, so a caller has to decide whether
   * editing is offered.
   */
  onEdit: ((account: AccountWithBalance) => void) | undefined;
  /**
   * Called from a click on an account's row and from its ledger button, but not from group rows.
   */
  onLedger: (account: AccountWithBalance) => void;
}

/** The accounts under their groups. */
export const ChartTable = ({ sections, onEdit, onLedger }: ChartTableProps) => (
  <Table className="table-fixed">
    <TableHead>
      <tr>
        <TableHeadCell>{translate("accounting.coa.col.account")}</TableHeadCell>
        <TableHeadCell align="right" className="w-40 pr-7! @3xl:w-1/5">
          {translate("accounting.coa.col.balance")}
        </TableHeadCell>
        <TableHeadCell className="w-44 @5xl:w-1/3" />
      </tr>
    </TableHead>
    {sections.map(({ key, group, type, total, direction, items }) => (
      <TableBody key={key}>
        <TableRow group className="group">
          <TableCell>{group?.name ?? ACCOUNT_TYPE_LABELS[type]}</TableCell>
          <TableCell align="right">
            {formatRupees(total)}
            <span className="inline-block w-5 text-label font-normal text-ink-3">{sideText(direction)}</span>
          </TableCell>
          <RowActionsCell of={group?.name ?? ""}>
            {group && onEdit && (
              <RowButton
                label={translate("common.edit")}
                onClick={() => onEdit(group)}
                guide="accounting.coa.group-edit"
              />
            )}
          </RowActionsCell>
        </TableRow>
        {items.map((item) => (
          <ChartRow key={item.account.id} item={item} onEdit={onEdit} onLedger={onLedger} />
        ))}
      </TableBody>
    ))}
  </Table>
);

/**
 * Lists the accounts flat, in the order given, without the section headings or totals. A non-empty
 * search text is added in quotes as a detail of the export; an empty one adds no detail.
 */
export function chartExport(accounts: readonly AccountWithBalance[], sought: string): ExportSpec {
  // Columns are text unless told otherwise. The six columns and the six cells of each row are
  // matched by position, so a column added or moved here needs the same change in the rows. The
  // balance goes out unformatted under the money type, with its side in a column of its own.
  const column = (header: string, type: ExportColumnType = "text") => ({ header, type });
  return {
    fileBase: "chart-of-accounts",
    title: translate("accounting.coa.title"),
    details: sought ? [`“${sought}”`] : [],
    table: {
      columns: [
        column(translate("accounting.coa.col.code")),
        column(translate("accounting.coa.col.account")),
        column(translate("accounting.coa.col.type")),
        column(translate("accounting.coa.col.balance"), "money"),
        column(translate("accounting.coa.col.side")),
        column(translate("accounting.coa.col.status")),
      ],
      rows: accounts.map(({ code, name, type, balance, direction, isActive }) => [
        code,
        name,
        ACCOUNT_TYPE_LABELS[type],
        balance,
        sideText(direction),
        translate(isActive ? "accounting.coa.col.active" : "accounting.coa.col.inactive"),
      ]),
    },
  };
}

/**
 * Whoever shows an amount without its sign needs this beside it: 500.00 on the credit side reads
 * as 500.00 Cr, not as a negative figure.
 */
export const sideText = (direction: BalanceDirection) => (direction === "debit" ? "Dr" : "Cr");

/** Each level of the tree stands a little further in. */
const accountTreeIndent = (depth: number) => 18 + 16 * depth;

/**
 * Shared by both kinds of row, so that ChartRow can pass the callbacks on together.
 */
interface ChartRowActions {
  /** Without it the chart can only be read. */
  onEdit: ((account: AccountWithBalance) => void) | undefined;
  /**
   * Required, unlike editing: a ledger can be opened even where the chart is read-only.
   */
  onLedger: (account: AccountWithBalance) => void;
}

/**
 * The rest parameter gathers both callbacks. An account row gets them all, while a group row is
 * given the edit one alone, so a group offers no ledger.
 */
const ChartRow = ({ item, ...actions }: { item: ChartItem<AccountWithBalance> } & ChartRowActions) =>
  item.account.isGroup ? (
    <GroupRow account={item.account} depth={item.depth} onEdit={actions.onEdit} />
  ) : (
    <AccountRow account={item.account} depth={item.depth} {...actions} />
  );

/**
 * Takes just two fields of an account, so the rows can spread the whole account into it. A zero
 * balance is greyed but still printed with its side.
 */
const Balance = ({ balance, direction }: Pick<AccountWithBalance, "balance" | "direction">) => (
  <TableCell align="right" className={classList(isZeroAmount(balance) && "text-ink-3")}>
    {formatRupees(balance)}
    <span className="inline-block w-5 text-label font-normal text-ink-3">{sideText(direction)}</span>
  </TableCell>
);

/**
 * Leaving onLedger out of the props keeps a group row from opening a ledger by mistake.
 */
interface GroupRowProps extends Pick<ChartRowActions, "onEdit"> {
  /**
   * Also what onEdit receives, whole, when the button is pressed.
   */
  account: AccountWithBalance;
  /**
   * How deep the group stands in the tree. The indent is 18 + 16 * depth, so depths 0, 1 and 2
   * give 18, 34 and 50 before rem() converts them.
   */
  depth: number;
}

/**
 * A group nested inside a section; the group that heads a section is drawn by ChartTable itself,
 * with the same edit guide.
 */
function GroupRow({ account, depth, onEdit }: GroupRowProps) {
  return (
    <TableRow className="group font-medium" guide="accounting.coa.group-row">
      <TableCell style={{ paddingLeft: rem(accountTreeIndent(depth)) }}>
        <Code code={account.code} />
        {account.name}
      </TableCell>
      <Balance {...account} />
      <RowActionsCell of={account.name}>
        {onEdit && (
          <RowButton
            label={translate("common.edit")}
            onClick={() => onEdit(account)}
            guide="accounting.coa.group-edit"
          />
        )}
      </RowActionsCell>
    </TableRow>
  );
}

interface AccountRowProps extends ChartRowActions {
  /**
   * Its balance, badges and description are all read from this one record.
   */
  account: AccountWithBalance;
  /**
   * Uses the same indent as group rows, so siblings of both kinds line up.
   */
  depth: number;
}

/**
 * The whole row opens the ledger, and the button in the actions cell does the same. Badges may
 * shrink and be cut off, whereas the name keeps its width up to the full cell; its title attribute
 * holds the full text when it is truncated.
 */
function AccountRow({ account, depth, onEdit, onLedger }: AccountRowProps) {
  const { code, name, roles, isActive, description } = account;
  // Just the first role is shown as a badge, even if the account has several. With no roles this
  // is undefined and the badge is left out.
  const [role] = roles;
  return (
    <TableRow
      className="group cursor-default"
      onClick={() => onLedger(account)}
      guide="accounting.coa.account-row"
    >
      <TableCell style={{ paddingLeft: rem(accountTreeIndent(depth)) }}>
        <span className="flex items-center gap-2">
          <span className="max-w-full flex-none truncate" title={name}>
            <Code code={code} />
            {name}
          </span>
          {role && (
            <ToneBadge className="min-w-0 shrink! overflow-hidden">
              {translate("accounting.coa.defaultFor")} {translate(`accounting.coa.roles.${role}`)}
            </ToneBadge>
          )}
          {!isActive && <ToneBadge tone="warning">{translate("accounting.coa.inactive")}</ToneBadge>}
        </span>
        {description && (
          <span className="block truncate pb-1 pl-12 text-label text-ink-3" title={description}>
            {description}
          </span>
        )}
      </TableCell>
      <Balance {...account} />
      <RowActionsCell of={name}>
        <RowButton
          label={translate("accounting.coa.viewLedger")}
          onClick={() => onLedger(account)}
          guide="accounting.coa.row-ledger"
        />
        {onEdit && (
          <RowButton
            label={translate("common.edit")}
            onClick={() => onEdit(account)}
            guide="accounting.coa.row-edit"
          />
        )}
      </RowActionsCell>
    </TableRow>
  );
}

/**
 * The fixed width of w-12 lines up the names whatever the length of the code. The description in
 * AccountRow is indented by pl-12 to start under the name, so the two widths have to change
 * together.
 */
const Code = ({ code }: { code: string }) => (
  <span className="input-mono inline-block w-12 text-label font-normal text-ink-3">{code}</span>
);

/**
 * Gives the row actions one look; the label is the visible text of the button.
 */
const RowButton = (props: { label: string; onClick: () => void; guide: string }) => (
  <Button variant="subtle" size="sm" onClick={props.onClick} guide={props.guide}>
    {props.label}
  </Button>
);

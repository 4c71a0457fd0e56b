import type { BalanceDirection } from "#shared/accounting/accounts.ts";
import type { ChartItem } from "#shared/accounting/chart-of-accounts.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";

export const sideText = (direction: BalanceDirection) => (direction === "debit" ? "Dr" : "Cr");

/** Each level of the tree stands a little further in. */
export const accountTreeIndent = (depth: number) => 18 + 16 * depth;

interface ChartRowActions {
  /** Without it the chart can only be read. */
  onEdit: ((account: AccountWithBalance) => void) | undefined;
  onLedger: (account: AccountWithBalance) => void;
}

export const ChartRow = ({ item, ...actions }: { item: ChartItem<AccountWithBalance> } & ChartRowActions) =>
  item.account.isGroup ? (
    <GroupRow account={item.account} depth={item.depth} onEdit={actions.onEdit} />
  ) : (
    <AccountRow account={item.account} depth={item.depth} {...actions} />
  );

const Balance = ({ balance, direction }: Pick<AccountWithBalance, "balance" | "direction">) => (
  <TableCell align="right" className={classList(isZeroAmount(balance) && "text-ink-3")}>
    {formatRupees(balance)}
    <span className="inline-block w-5 text-label font-normal text-ink-3">{sideText(direction)}</span>
  </TableCell>
);

interface GroupRowProps extends Pick<ChartRowActions, "onEdit"> {
  account: AccountWithBalance;
  depth: number;
}

function GroupRow({ account, depth, onEdit }: GroupRowProps) {
  return (
    <TableRow className="group font-medium" {...guideId("accounting.coa.group-row")}>
      <TableCell style={{ paddingLeft: rem(accountTreeIndent(depth)) }}>
        <Code code={account.code} />
        {account.name}
      </TableCell>
      <Balance {...account} />
      <RowActionsCell of={account.name}>
        {onEdit && (
          <RowButton
            label={translate("accounting.coa.edit")}
            onClick={() => onEdit(account)}
            guide="accounting.coa.group-edit"
          />
        )}
      </RowActionsCell>
    </TableRow>
  );
}

interface AccountRowProps extends ChartRowActions {
  account: AccountWithBalance;
  depth: number;
}

function AccountRow({ account, depth, onEdit, onLedger }: AccountRowProps) {
  const { code, name, roles, isActive, description } = account;
  const [role] = roles;
  return (
    <TableRow
      className="group cursor-default"
      onClick={() => onLedger(account)}
      {...guideId("accounting.coa.account-row")}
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
            label={translate("accounting.coa.edit")}
            onClick={() => onEdit(account)}
            guide="accounting.coa.row-edit"
          />
        )}
      </RowActionsCell>
    </TableRow>
  );
}

const Code = ({ code }: { code: string }) => (
  <span className="input-mono inline-block w-12 text-label font-normal text-ink-3">{code}</span>
);

export const RowButton = (props: { label: string; onClick: () => void; guide: string }) => (
  <Button variant="subtle" size="sm" onClick={props.onClick} guide={props.guide}>
    {props.label}
  </Button>
);

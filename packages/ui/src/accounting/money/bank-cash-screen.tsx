/*
 * Lists the shop's money accounts and, under them, the table that routes payment methods to them.
 * One read supplies both parts, and one piece of state says which dialog is open and for which
 * account. A row reports only the dialog it wants; the screen adds the account and mounts that
 * dialog. Permission to manage accounts decides whether adding and changing are offered, while the
 * ledger stays open to whoever sees the screen.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import type { MoneyAccountKind, MoneyAccountResponse } from "#shared/accounting/money-accounts.ts";
import { api } from "#ui/api/endpoints.ts";
import { maskAccountNumber } from "#ui/billing/constants.ts";
import { useRulesBranch } from "#ui/data/branches.ts";
import { useRead } from "#ui/data/reads.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { MoneyAccountDialog } from "./money-account-dialog.tsx";
import { OpeningBalanceDialog } from "./opening-balance-dialog.tsx";
import { PaymentRoutingTable } from "./payment-routing-table.tsx";

/**
 * Typed as a full record of the kinds, so a new kind without an icon fails the type check instead
 * of rendering an empty place.
 */
const KIND_ICONS: Readonly<Record<MoneyAccountKind, IconName>> = {
  cash: "cash",
  bank: "bankCard",
  clearing: "card",
  wallet: "snWallet",
};

/**
 * As a union, "edit" and "opening" can't exist without their account, and no two dialogs can be
 * open together.
 */
type Opened =
  | { dialog: "add" }
  | { dialog: "edit"; account: MoneyAccountResponse }
  | { dialog: "opening"; account: MoneyAccountResponse };

/** Where the shop keeps its money, and which of it each payment method uses. */
export function BankCashScreen() {
  usePageHeader({ title: translate("accounting.money.title") });
  // Three states follow from this: skeleton rows while pending, the rows once there are accounts,
  // and the failure notice only when it is neither pending nor holding accounts. An error beside
  // accounts already read therefore leaves the table standing.
  const { data: accounts, isPending, error, refetch } = useRead(api.accounting.moneyAccounts);
  const canManage = usePermission("accounting.account.manage");
  // Holds the account as it was when its button was pressed, not its id, so a later read of the
  // list doesn't change what an open dialog was given.
  const [opened, setOpened] = useState<Opened | null>(null);
  // Closing unmounts the dialog, which also drops what was typed in it: the next opening starts
  // afresh.
  const close = () => setOpened(null);
  // The routing table waits for the accounts because it resolves and names its choices from them.
  // The dialogs stand outside the table, so they don't depend on a row staying in the list.
  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-y-auto pb-6">
      <section className="flex-none">
        <header className="flex h-11 items-center justify-between px-4">
          <h2 className="text-read font-semibold">{translate("accounting.money.accountsTitle")}</h2>
          {canManage && (
            <ListCreateButton
              label={translate("accounting.money.add")}
              onClick={() => setOpened({ dialog: "add" })}
              guide="accounting.money.add"
            />
          )}
        </header>
        {(isPending || accounts) && (
          <Table rows="tall" className="table-fixed border-t border-line">
            <TableHead>
              <tr>
                <TableHeadCell className="w-[22%]">{translate("accounting.money.colAccount")}</TableHeadCell>
                <TableHeadCell>{translate("accounting.money.colDetails")}</TableHeadCell>
                <TableHeadCell align="right" className="w-36">
                  {translate("accounting.money.colBalance")}
                </TableHeadCell>
                <TableHeadCell className="w-64" />
              </tr>
            </TableHead>
            <TableBody>
              {isPending && <TableSkeletonRows cols={4} />}
              {accounts?.map((account) => (
                <MoneyAccountRow
                  key={account.id}
                  account={account}
                  canManage={canManage}
                  onOpen={(dialog) => setOpened({ dialog, account })}
                />
              ))}
            </TableBody>
          </Table>
        )}
        {!isPending && !accounts && (
          <LoadFailed title={translate("accounting.money.loadError")} error={error} refetch={refetch} />
        )}
      </section>
      {accounts && <PaymentRoutingTable accounts={accounts} />}
      {opened?.dialog === "opening" && <OpeningBalanceDialog account={opened.account} onClose={close} />}
      {opened?.dialog === "add" && <MoneyAccountDialog account={null} onClose={close} />}
      {opened?.dialog === "edit" && <MoneyAccountDialog account={opened.account} onClose={close} />}
    </div>
  );
}

interface MoneyAccountRowProps {
  account: MoneyAccountResponse;
  canManage: boolean;
  /**
   * "add" is left out, since it belongs to no row.
   */
  onOpen: (dialog: "edit" | "opening") => void;
}

function MoneyAccountRow({ account, canManage, onOpen }: MoneyAccountRowProps) {
  const navigate = useNavigate();
  const { id, kind, code, name, accountNumber, ifsc, upiId, isActive, branchId } = account;
  const rulesBranch = useRulesBranch();
  // An account without a branch needs only the manage permission. One kept for a branch also needs
  // that branch to be among those the user rules, so two rows of the same list may offer different
  // buttons.
  const mayChange = canManage && (!branchId || rulesBranch(branchId));
  // Empty and null parts are dropped before joining, so no stray separators appear: a wallet with
  // only the UPI id "shop@prac" shows just that. The account number is masked before it reaches
  // the cell, and the cell's title is built from the same masked list.
  const details = [accountNumber && maskAccountNumber(accountNumber), ifsc, upiId].filter(Boolean);
  // The line under the name: code and kind label are joined by a space, and "inactive" follows as
  // a part of its own after a dot.
  const about = [`${code} ${translate(`accounting.money.kindLabel.${kind}`)}`];
  if (!isActive) about.push(translate("accounting.money.inactive"));
  // The guide is only the last part of the key: "ledger" becomes "accounting.money.ledger".
  const action = (label: string, guide: string, onClick: () => void) => (
    <Button variant="subtle" onClick={onClick} guide={`accounting.money.${guide}`}>
      {label}
    </Button>
  );
  // The opening balance is offered only for an active account that has none yet. Editing doesn't
  // ask for an active account, because the switch that turns one on again is in the edit dialog. A
  // missing balance is shown as zero rupees.
  return (
    <TableRow named={name} className={classList(!isActive && "opacity-60")} guide="accounting.money.row">
      <TableCell title={name}>
        <span className="flex items-center gap-3">
          <Icon name={KIND_ICONS[kind]} className="text-ink-3" />
          <span className="min-w-0">
            <span className="block truncate font-medium">{name}</span>
            <span className="block truncate text-label text-ink-3">{about.join(" · ")}</span>
          </span>
        </span>
      </TableCell>
      <TableCell title={details.join(" · ")}>
        <span className="flex items-center gap-2 text-ink-2">
          <span className="truncate">{details.join(" · ")}</span>
          {account.showOnInvoice && <ToneBadge>{translate("accounting.money.onInvoices")}</ToneBadge>}
          {account.isInvoiceDefault && (
            <ToneBadge tone="accent">{translate("accounting.money.invoiceDefault")}</ToneBadge>
          )}
        </span>
      </TableCell>
      <TableCell align="right" className="font-medium">
        {formatRupees(account.balance ?? "0")}
      </TableCell>
      <TableCell align="right">
        {action(
          translate("accounting.money.ledger"),
          "ledger",
          () => void navigate(ACCOUNTING_ROUTES.ledgerFor(id)),
        )}
        {mayChange &&
          isActive &&
          !account.hasOpeningBalance &&
          action(translate("accounting.money.openingTitle"), "opening", () => onOpen("opening"))}
        {mayChange && action(translate("common.edit"), "edit", () => onOpen("edit"))}
      </TableCell>
    </TableRow>
  );
}

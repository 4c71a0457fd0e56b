/*
 * Lists the bank accounts that invoiceBankAccounts picks from the accounts passed in, marks the
 * default one, and shows a message when there are none. Nothing is edited here: changes are made
 * on the accounting page, which is linked for those who may manage accounts.
 */
import { Link } from "react-router";
import { invoiceBankAccounts, type MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { SettingsSection } from "../kit/section.tsx";

/** The banks that customers can pay into; they are kept with the other accounts. */
export function InvoiceBanks({ accounts }: { accounts: readonly MoneyAccountBundle[] }) {
  // Decides about the link alone; the banks are listed with or without this permission.
  const canManage = usePermission("accounting.account.manage");
  const banks = invoiceBankAccounts(accounts);
  // A bank without a bank name goes by its account name. Empty parts are dropped before joining,
  // so an account number without an IFSC shows no stray dot after it.
  return (
    <SettingsSection title="settings.billing.invoiceBanks" layout="inline">
      {banks.map((bank) => (
        <div key={bank.id} className="border-b border-line-soft py-3">
          <span className="flex items-center gap-2 font-medium">
            {bank.bankName ?? bank.name}
            {bank.isInvoiceDefault && (
              <ToneBadge>{translate("settings.billing.invoiceBankDefault")}</ToneBadge>
            )}
          </span>
          <span className="input-mono text-label text-ink-3">
            {[bank.accountNumber, bank.ifsc].filter(Boolean).join(" · ")}
          </span>
        </div>
      ))}
      {banks.length === 0 && (
        <p className="py-3 text-ink-2">{translate("settings.billing.noInvoiceBanks")}</p>
      )}
      {canManage && (
        <Link
          to={ACCOUNTING_ROUTES.bankCash}
          className="self-start py-3 text-accent-ink underline-offset-2 hover:underline"
          {...guideId("settings.billing.manage-banks")}
        >
          {translate("settings.billing.manageBanks")}
        </Link>
      )}
    </SettingsSection>
  );
}

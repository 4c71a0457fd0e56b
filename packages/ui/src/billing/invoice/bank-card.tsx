import { useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { maskAccountNumber } from "../constants.ts";
import type { invoiceBankOf } from "../sale/invoice-bank.ts";
import { AddBankAccountDialog } from "./add-bank-account-dialog.tsx";
import { InvoiceSectionLabel } from "./section-label.tsx";

interface InvoiceBankCardProps {
  bank: ReturnType<typeof invoiceBankOf>;
  onShow: (show: boolean) => void;
  onAccount: (id: string | null) => void;
}

/** Which bank account the invoice names, and whether it names one. */
export function InvoiceBankCard({ bank, onShow, onAccount }: InvoiceBankCardProps) {
  const { accounts, account, show } = bank;
  const canAdd = usePermission("accounting.account.manage");
  const [isAdding, setAdding] = useState(false);
  const showOnInvoice = translate("billing.invoice.showOnInvoice");

  return (
    <section aria-label={translate("billing.invoice.bankDetails")}>
      <div className="flex items-center justify-between">
        <InvoiceSectionLabel>{translate("billing.invoice.bankDetails")}</InvoiceSectionLabel>
        <ToggleSwitch
          label={showOnInvoice}
          checked={show && account !== null}
          disabled={account === null}
          onChange={onShow}
          className="flex-row-reverse text-label text-ink-2"
        />
      </div>
      <div
        className={classList("mt-1 grid gap-0.5 text-label", account ? "text-ink-2" : "text-ink-3")}
        {...guideId("billing.invoice.bank-card")}
      >
        <p className="flex h-6 items-center gap-1.5 text-body">
          <Icon name="acctCashBank" />
          {accounts.length > 1 ? (
            <SelectDropdown
              ariaLabel={translate("billing.invoice.changeBank")}
              value={account?.id ?? ""}
              options={accounts.map(({ id, bankName, name }) => ({ value: id, label: bankName || name }))}
              onChange={(id) => onAccount(id || null)}
              chevronSize={12}
              className="h-6! font-medium"
              guide="billing.invoice.bank-change"
            />
          ) : (
            <span className="truncate font-medium">
              {account ? account.bankName || account.name : translate("billing.invoice.noBankAccount")}
            </span>
          )}
        </p>
        {account ? (
          <p>
            {translate("billing.invoice.accountShort")}: {maskAccountNumber(account.accountNumber ?? "")}
            <br />
            {translate("billing.invoice.ifsc")}: {account.ifsc}
            {account.bankAccountType &&
              ` · ${translate(`billing.invoice.acctType.${account.bankAccountType}`)}`}
          </p>
        ) : (
          <p>{translate("billing.invoice.bankPlaceholder")}</p>
        )}
      </div>
      {canAdd && (
        <button
          type="button"
          className="mt-1 rounded-(--radius-sm) text-label font-medium text-accent-ink hover:underline"
          onClick={() => setAdding(true)}
          {...guideId("billing.invoice.add-bank")}
        >
          {translate("billing.invoice.addBank")}
        </button>
      )}
      {isAdding && (
        <AddBankAccountDialog
          existing={accounts}
          onClose={() => setAdding(false)}
          onAdded={(id) => {
            onAccount(id);
            onShow(true);
            setAdding(false);
          }}
        />
      )}
    </section>
  );
}

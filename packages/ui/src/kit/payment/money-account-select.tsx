import { useEffect } from "react";
import {
  eligibleMoneyAccounts,
  type MoneyDirection,
  type MoneyMethod,
  resolveMoneyAccount,
} from "#shared/accounting/money-accounts.ts";
import { toPaise } from "#shared/money/paise.ts";
import { useCurrentBranchId } from "#ui/data/current-branch.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import type { Tender } from "./split-payment.ts";
import type { TenderAccounts } from "./tender-accounts.ts";

const LABELS = { in: "accounting.money.receivedInto", out: "accounting.money.paidFrom" } as const;

interface MoneyAccountSelectProps {
  direction: MoneyDirection;
  method: MoneyMethod;
  /** Null for the account that the shop's settings name. */
  value: string | null | undefined;
  onChange: (accountId: string | null) => void;
  guide?: string;
  label?: string | undefined;
  className?: string;
  /** Says nothing where there is nothing to choose. */
  quiet?: boolean;
}

/** Which cash box or bank account the money goes to, or comes from. */
export function MoneyAccountSelect(props: MoneyAccountSelectProps) {
  const { direction, method, value, onChange, guide, className, quiet = false } = props;
  const { moneyAccounts: accounts, accounting } = useSettings();
  const branchId = useCurrentBranchId();
  const offered = eligibleMoneyAccounts(accounts, branchId, direction, method);
  const chosen = accounts.find(({ id }) => id === value);
  // That of another branch's record shows, too: it is the one that is sent.
  const isForeign = chosen?.isActive && !offered.includes(chosen);
  const eligible = isForeign ? [...offered, chosen] : offered;
  const usual = resolveMoneyAccount(accounts, accounting.moneyRouting, branchId, direction, method);
  // Money may not leave an account that the choice no longer names.
  const isGone = Boolean(value) && !chosen?.isActive;
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once for each choice that has gone.
  useEffect(() => {
    if (isGone) onChange(null);
  }, [isGone, value]);
  const label = props.label ?? translate(LABELS[direction]);

  if (eligible.length < 2) {
    const only = eligible[0] ?? usual;
    if (quiet || !only) return null;
    return (
      <p className={className}>
        <span className="text-ink-2">{label}:</span> {only.name}
      </p>
    );
  }

  const others = eligible.filter(({ id }) => id !== usual?.id);
  return (
    <SelectField
      label={label}
      className={className}
      value={others.some(({ id }) => id === value) ? (value ?? "") : ""}
      onChange={(id) => onChange(id || null)}
      guide={guide}
    >
      <option value="">
        {usual
          ? usual.name + translate("accounting.money.routeDefaultShort")
          : translate("accounting.money.routeDefault")}
      </option>
      <NamedOptions of={others} />
    </SelectField>
  );
}

interface TenderAccountSelectsProps {
  tenders: readonly Tender[];
  value: TenderAccounts;
  onChange: (accounts: TenderAccounts) => void;
  guide: string;
  direction?: MoneyDirection;
  quiet?: boolean;
}

/** One choice for each tender that has an amount. */
export function TenderAccountSelects(props: TenderAccountSelectsProps) {
  const { tenders, value, onChange, guide, direction = "in", quiet = false } = props;
  const paid = tenders.filter(({ amount }) => toPaise(amount) > 0n);
  const labelOf = (method: MoneyMethod) =>
    `${translate(LABELS[direction])} (${translate(`billing.pos.method.${method}`)})`;
  return paid.map(({ method }) => (
    <MoneyAccountSelect
      key={method}
      direction={direction}
      method={method}
      value={value[method]}
      onChange={(accountId) => onChange({ ...value, [method]: accountId })}
      guide={guide}
      label={paid.length > 1 ? labelOf(method) : undefined}
      quiet={quiet}
    />
  ));
}

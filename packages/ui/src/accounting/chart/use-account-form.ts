import { useState } from "react";
import { AccountCodeSchema } from "#shared/accounting/account-code.ts";
import { AccountCreateInputSchema, type AccountResponse } from "#shared/accounting/accounts.ts";
import { moneyKindsForGroup, parentGroupChoices } from "#shared/accounting/chart-of-accounts.ts";
import { CreateMoneyAccountSchema, type MoneyAccountKind } from "#shared/accounting/money-accounts.ts";
import { useAccountingAccounts, useCreateAccount, useUpdateAccount } from "#ui/data/accounting.ts";
import { useCreateMoneyAccount } from "#ui/data/money-accounts.ts";
import { useSettings } from "#ui/data/settings.ts";
import { isSavedOrSaving } from "#ui/data/writes.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { changedFields } from "#ui/kit/record/changes.ts";
import { useIsGone } from "#ui/lib/is-gone.ts";
import {
  bankDetailsComplete,
  bankDetailsFrom,
  type MoneyDetails,
  moneyAccountPayload,
} from "../money/details.ts";
import type { GroupRule } from "./new-account-kinds.ts";

export type AccountForm = ReturnType<typeof useAccountForm>;

/** One account being made or changed. Under a bank or cash group, a new one becomes a money account. */
export function useAccountForm(account: AccountResponse | null, begun?: GroupRule & { name: string }) {
  const accounts = useAccountingAccounts({}).data?.items ?? [];
  const [code, setCode] = useState(account?.code ?? "");
  const [name, setName] = useState(account?.name ?? begun?.name ?? "");
  const [pickedParentId, setParentId] = useState<string | null>(null);
  const [isGroup, setIsGroup] = useState(account?.isGroup ?? false);
  const [pickedKind, setPickedKind] = useState<MoneyAccountKind | null>(null);
  const [details, setAllDetails] = useState(() => bankDetailsFrom());
  const [description, setDescription] = useState(account?.description ?? "");
  const [isActive, setIsActive] = useState(account?.isActive ?? true);

  const createAccount = useCreateAccount();
  const createMoneyAccount = useCreateMoneyAccount();
  const updateAccount = useUpdateAccount();
  const writes = [createAccount, createMoneyAccount, updateAccount];
  const busy = isSavedOrSaving(...writes);
  const error = writes.find((write) => write.error)?.error ?? null;

  const isEdit = account !== null;
  const { moneyAccounts } = useSettings();
  const isSystemMoney = moneyAccounts.some(({ id, isSystem }) => isSystem && id === account?.id);
  const isRoot = account?.parentId === null;
  const choices = parentGroupChoices(accounts, account).filter(
    (choice) => !begun || begun.accepts(choice.account, accounts),
  );
  // A tax account may stand where no other account could be moved to.
  const ownGroup = accounts.find(({ id }) => id === account?.parentId);
  const isOwnListed = !ownGroup || choices.some((choice) => choice.account.id === ownGroup.id);
  const groups = isOwnListed ? choices : [{ account: ownGroup, depth: 0 }, ...choices];
  const usualGroup = groups.find((choice) => choice.account.code === begun?.usual) ?? groups[0];
  const isOffered = groups.some((choice) => choice.account.id === pickedParentId);
  const ownParentId = account ? account.parentId : usualGroup?.account.id;
  const chosenParent = (isOffered ? pickedParentId : ownParentId) ?? null;

  const moneyKinds = isEdit || isGroup ? [] : moneyKindsForGroup(accounts, chosenParent);
  const moneyKind = moneyKinds.find((kind) => kind === pickedKind) ?? moneyKinds[0] ?? null;

  // The group may be chosen when the name stands there already.
  const nameLimit = textLimit(moneyKind ? CreateMoneyAccountSchema : AccountCreateInputSchema, "name") ?? 0;
  const isNameLong = name.trim().length > nameLimit;
  const typedCode = code.trim();
  const isCodeWrong = typedCode !== "" && !AccountCodeSchema.safeParse(typedCode).success;
  const canSave =
    (!isEdit || typedCode !== "") &&
    name.trim() !== "" &&
    !isNameLong &&
    !isCodeWrong &&
    !busy &&
    (isRoot || chosenParent !== null) &&
    (moneyKind === null || bankDetailsComplete(moneyKind, details));

  async function write(): Promise<unknown> {
    const known = { name: name.trim(), description: description.trim() || null };
    if (account) {
      const before = { code: account.code, name: account.name, description: account.description };
      const input = changedFields(
        { ...before, isActive: account.isActive, parentId: account.parentId ?? undefined },
        { code: typedCode, ...known, isActive, parentId: chosenParent ?? undefined },
      );
      return updateAccount.mutateAsync({ id: account.id, input });
    }
    const placed = { ...known, ...(typedCode && { code: typedCode }), parentId: chosenParent ?? "" };
    return moneyKind
      ? createMoneyAccount.mutateAsync({
          kind: moneyKind,
          ...placed,
          ...moneyAccountPayload(moneyKind, details),
        })
      : createAccount.mutateAsync({ ...placed, ...(isGroup && { isGroup }) });
  }

  const isGone = useIsGone();
  /** True when it is done, and who asked for it is still there; a refusal stands in `error`. */
  const attempt = (work: () => Promise<unknown>) => {
    for (const { reset } of writes) reset();
    return work().then(
      () => !isGone.current,
      () => false,
    );
  };

  return {
    isEdit,
    isRoot,
    code,
    setCode,
    codeError: isCodeWrong ? translate("accounting.coa.codeHint") : undefined,
    name,
    nameError: isNameLong
      ? fillPlaceholders(translate("common.faults.tooLong"), { n: nameLimit })
      : undefined,
    setName: (text: string) => setName(text),
    groups,
    chosenParent,
    setParentId,
    parent: groups.find((choice) => choice.account.id === chosenParent)?.account ?? null,
    isGroup,
    setIsGroup,
    moneyKinds,
    moneyKind,
    setPickedKind,
    details,
    setDetails: (change: Partial<MoneyDetails>) => setAllDetails((now) => ({ ...now, ...change })),
    description,
    setDescription,
    isActive,
    /** Nothing for the till and its like: money goes there whatever is said here. */
    setIsActive: isSystemMoney ? undefined : setIsActive,
    error,
    busy,
    canSave,
    submit: () => attempt(write),
  };
}

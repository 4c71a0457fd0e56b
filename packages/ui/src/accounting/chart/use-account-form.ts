/*
 * Holds the state and rules of the account form, for a new account as well as an existing one.
 * Values start from a fixed snapshot and live in a draft; parent group, money kind and validity
 * are worked out from that draft and the loaded accounts on each render. Saving then picks one of
 * three calls: update, create a money account, or create a plain one. The returned object adds
 * these derived values to what useEditing supplies.
 */
import { useState } from "react";
import { AccountCodeSchema } from "#shared/accounting/account-code.ts";
import { AccountCreateInputSchema, type AccountResponse } from "#shared/accounting/accounts.ts";
import { moneyKindsForGroup, parentGroupChoices } from "#shared/accounting/chart-of-accounts.ts";
import { CreateMoneyAccountSchema, type MoneyAccountKind } from "#shared/accounting/money-accounts.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCreateAccount, useUpdateAccount } from "#ui/data/accounting.ts";
import { useCreateMoneyAccount } from "#ui/data/money-accounts.ts";
import { useRead } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { changedFields } from "#ui/kit/record/changes.ts";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { fieldsOf } from "#ui/kit/record/fields.tsx";
import { bankDetailsComplete, bankDetailsFrom, moneyAccountPayload } from "../money/details.ts";
import type { GroupRule } from "./new-account-kinds.ts";

/**
 * Derived from the hook, so the fields component follows whatever is returned below.
 */
export type AccountForm = ReturnType<typeof useAccountForm>;

/** One account being made or changed. Under a bank or cash group, a new one becomes a money account. */
export function useAccountForm(
  account: AccountResponse | null,
  onDone: () => void,
  begun?: GroupRule & { name: string },
) {
  // State without a setter, so the starting values stay as they were when the form opened, even if
  // the account passed in changes.
  const [opened] = useState({
    code: account?.code ?? "",
    name: account?.name ?? begun?.name ?? "",
    description: account?.description ?? "",
    isGroup: account?.isGroup ?? false,
    isActive: account?.isActive ?? true,
    /** As they are picked. */
    parentId: null as string | null,
    moneyKind: null as MoneyAccountKind | null,
    details: bankDetailsFrom(),
  });
  const draft = useDraft(opened);
  const { code, name, description, isGroup, isActive, details } = draft.values;
  const accounts = useRead(api.accounting.accounts, {}).data?.items ?? [];
  const createAccount = useCreateAccount();
  const createMoneyAccount = useCreateMoneyAccount();
  const updateAccount = useUpdateAccount();

  const isEdit = account !== null;
  const { moneyAccounts } = useSettings();
  const isSystemMoney = moneyAccounts.some(({ id, isSystem }) => isSystem && id === account?.id);
  // False for a new account, where the optional chain gives undefined rather than null; a new
  // account therefore needs a parent.
  const isRoot = account?.parentId === null;
  const choices = parentGroupChoices(accounts, account).filter(
    (choice) => !begun || begun.accepts(moneyKindsForGroup(accounts, moneyAccounts, choice.account.id)),
  );
  // A tax account may stand where no other account could be moved to.
  const ownGroup = accounts.find(({ id }) => id === account?.parentId);
  // With no own group, as for a new account or before the list is read, there is nothing to add.
  // Otherwise a missing own group is put first, so that the current parent can still be shown and
  // kept.
  const isOwnListed = !ownGroup || choices.some((choice) => choice.account.id === ownGroup.id);
  const groups = isOwnListed ? choices : [{ account: ownGroup, depth: 0 }, ...choices];
  // May find none for a kind with a rule; the form then stays incomplete until a group is picked.
  const usualGroup = begun ? groups.find((choice) => begun.isUsual(choice.account)) : groups[0];
  // A picked parent counts just while it is on offer. If it drops out of the list, the account's
  // own parent or the usual group takes its place.
  const isOffered = groups.some((choice) => choice.account.id === draft.values.parentId);
  const ownParentId = account ? account.parentId : usualGroup?.account.id;
  const chosenParent = (isOffered ? draft.values.parentId : ownParentId) ?? null;

  // Existing accounts and new groups never become money accounts, so they are offered no kind.
  const moneyKinds = isEdit || isGroup ? [] : moneyKindsForGroup(accounts, moneyAccounts, chosenParent);
  // Same pattern as the parent: a picked kind holds while the chosen group allows it, then the
  // first allowed one is used, or null for a plain account.
  const moneyKind = moneyKinds.find((kind) => kind === draft.values.moneyKind) ?? moneyKinds[0] ?? null;

  // The group may be chosen when the name stands there already.
  const nameLimit = textLimit(moneyKind ? CreateMoneyAccountSchema : AccountCreateInputSchema, "name") ?? 0;
  const isNameLong = name.trim().length > nameLimit;
  const typedCode = code.trim();
  // An empty code is not wrong in itself. A new account may leave it out, but an existing one may
  // not lose its code, which isComplete checks.
  const isCodeWrong = typedCode !== "" && !AccountCodeSchema.safeParse(typedCode).success;
  const isComplete =
    (!isEdit || typedCode !== "") &&
    name.trim() !== "" &&
    !isNameLong &&
    !isCodeWrong &&
    (isRoot || chosenParent !== null) &&
    (moneyKind === null || bankDetailsComplete(moneyKind, details));

  // Expects a complete form. Names are sent trimmed, and a blank description as null.
  async function write(): Promise<unknown> {
    const known = { name: name.trim(), description: description.trim() || null };
    if (account) {
      const before = { code: account.code, name: account.name, description: account.description };
      // Compares the stored values with the typed ones to send the changes alone. A root account
      // has undefined as its parent on both sides, so its parent does not count as changed.
      const input = changedFields(
        { ...before, isActive: account.isActive, parentId: account.parentId ?? undefined },
        { code: typedCode, ...known, isActive, parentId: chosenParent ?? undefined },
      );
      return updateAccount.mutateAsync({ id: account.id, input });
    }
    // The code is left out altogether when blank. The empty parent just satisfies the type, as a
    // new account without a parent is never complete.
    const placed = { ...known, ...(typedCode && { code: typedCode }), parentId: chosenParent ?? "" };
    return moneyKind
      ? createMoneyAccount.mutateAsync({
          kind: moneyKind,
          ...placed,
          ...moneyAccountPayload(moneyKind, details),
        })
      : createAccount.mutateAsync({ ...placed, ...(isGroup && { isGroup }) });
  }

  const form = useEditing<typeof opened, unknown>(draft, {
    // An empty object reports the form as incomplete without blaming a particular field; undefined
    // means nothing is missing.
    missing: () => (isComplete ? undefined : {}),
    check: () => ({ code: isCodeWrong ? translate("accounting.coa.codeHint") : undefined }),
    tellsOnLeave: true,
    send: write,
    done: () => onDone,
    isHosted: true,
  });
  return {
    ...form,
    field: fieldsOf({
      form,
      record: AccountCreateInputSchema,
      // Label and guide are built from the field name, so a new field needs a translation key to
      // match.
      textsOf: (name: string) => ({
        label: translate(`accounting.coa.${name}`),
        guide: `accounting.coa.form-${name}`,
      }),
    }),
    isEdit,
    isRoot,
    nameError: isNameLong ? translate("common.faults.tooLong", { n: nameLimit }) : undefined,
    groups,
    chosenParent,
    parent: groups.find((choice) => choice.account.id === chosenParent)?.account ?? null,
    moneyKinds,
    moneyKind,
    /** Money goes to the till and its like whatever is said here. */
    canRest: isEdit && !isSystemMoney,
  };
}

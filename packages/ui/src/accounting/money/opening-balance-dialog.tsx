import { useId, useState } from "react";
import { type MoneyAccountResponse, MoneyOpeningBalanceSchema } from "#shared/accounting/money-accounts.ts";
import { errorText } from "#ui/api/errors.ts";
import { branchOutOfSight, useHeldBranchName } from "#ui/data/branch-view.ts";
import { useDay } from "#ui/data/day.ts";
import { useMoneyOpeningBalance } from "#ui/data/money-accounts.ts";
import { usePinBranchView } from "#ui/data/use-pin-branch-view.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { readSignedNumber } from "#ui/kit/fields/typed.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { DialogForm } from "../dialog-form.tsx";

interface OpeningBalanceDialogProps {
  account: Pick<MoneyAccountResponse, "id" | "name">;
  onClose: () => void;
}

/** What an account held when the shop began to keep its books here. */
export function OpeningBalanceDialog({ account, onClose }: OpeningBalanceDialogProps) {
  const [typed, setAmount] = useState("");
  // It goes into the books of the counter's own branch: whether that has one already, the screen behind then shows.
  usePinBranchView();
  const branch = useHeldBranchName();
  const { shown: asOf, choose: setAsOf } = useDay();
  const post = useMoneyOpeningBalance();
  const toast = useToast();
  const formId = useId();
  const input = { amount: typed.trim(), asOf };
  const canPost = MoneyOpeningBalanceSchema.safeParse(input).success && Number(input.amount) !== 0;
  const save = () =>
    post.mutate(
      { id: account.id, input },
      {
        onSuccess() {
          const branch = branchOutOfSight();
          const saved = { name: translate("accounting.money.openingTitle"), branch: branch ?? "" };
          if (branch)
            toast({ tone: "success", message: fillPlaceholders(translate("common.savedAtBranch"), saved) });
          onClose();
        },
      },
    );
  return (
    <Modal
      open
      holdsTyped
      onClose={onClose}
      size="sm"
      title={[
        translate("accounting.money.openingTitle"),
        account.name,
        branch && fillPlaceholders(translate("common.forBranch"), { branch }),
      ]
        .filter(Boolean)
        .join(" · ")}
      guide="accounting.money.opening-modal"
      footer={
        <>
          <Button type="button" variant="ghost" disabled={post.isPending} onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            form={formId}
            disabled={!canPost}
            loading={post.isPending}
            {...guideId("accounting.money.opening-save")}
          >
            {translate("accounting.money.openingSave")}
          </Button>
        </>
      }
    >
      <DialogForm id={formId} onSubmit={save}>
        <FormField
          label={translate("accounting.money.openingAmount")}
          required
          hint={translate("accounting.money.openingAmountHint")}
        >
          {(field) => (
            <PrefixedInput
              {...field}
              prefix={translate("common.currencySymbol")}
              inputMode="decimal"
              reads={readSignedNumber}
              autoComplete="off"
              value={typed}
              onChange={(event) => setAmount(event.target.value)}
              {...guideId("accounting.money.opening-amount")}
            />
          )}
        </FormField>
        <FormField label={translate("accounting.money.openingDate")} required>
          {(field) => (
            <DateInput {...field} value={asOf} onChange={setAsOf} guide="accounting.money.opening-date" />
          )}
        </FormField>
        <p className="text-label text-ink-3">{translate("accounting.money.openingNote")}</p>
        {post.error && <Note tone="danger">{errorText(post.error)}</Note>}
      </DialogForm>
    </Modal>
  );
}

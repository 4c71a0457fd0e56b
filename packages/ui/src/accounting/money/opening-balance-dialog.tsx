/*
 * Asks for an amount and a day and posts them as an account's opening balance. The amount stays
 * text all the way, so no rounding of numbers touches it, and it may be negative for an overdrawn
 * account. The button opens only once the shared schema accepts the input and the amount isn't
 * zero. After a successful post the dialog closes; on failure it stays with the error.
 */
import { useState } from "react";
import { type MoneyAccountResponse, MoneyOpeningBalanceSchema } from "#shared/accounting/money-accounts.ts";
import { errorText } from "#ui/api/errors.ts";
import { useHeldBranchName } from "#ui/data/branch-view.ts";
import { useDay } from "#ui/data/day.ts";
import { useMoneyOpeningBalance } from "#ui/data/money-accounts.ts";
import { usePinBranchView } from "#ui/data/use-pin-branch-view.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateField } from "#ui/kit/dates/date-field.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { readBalance } from "#ui/kit/fields/text-readers.ts";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";

interface OpeningBalanceDialogProps {
  account: Pick<MoneyAccountResponse, "id" | "name">;
  onClose: () => void;
}

/** What an account held when the shop began to keep its books here. */
export function OpeningBalanceDialog({ account, onClose }: OpeningBalanceDialogProps) {
  // Starts empty rather than at zero, so an amount has to be typed on purpose.
  const [typed, setAmount] = useState("");
  // It goes into the books of the counter's own branch: whether that has one already, the screen behind then shows.
  usePinBranchView();
  // Named in the title so the user sees whose books are meant; without a name that part is
  // filtered out, along with its separator.
  const branch = useHeldBranchName();
  // Begins on the day that `useDay` shows, which the date field can then change.
  const { shown: asOf, choose: setAsOf } = useDay();
  const post = useMoneyOpeningBalance();
  const input = { amount: typed.trim(), asOf };
  // Both halves are needed. The number test turns down "0" and "0.00" and also an empty text,
  // since all become 0, and lets -2500 through. Text that isn't a number becomes NaN, which
  // differs from 0, so refusing that is left to the schema.
  const canPost = MoneyOpeningBalanceSchema.safeParse(input).success && Number(input.amount) !== 0;
  // The same object that was checked is the one that is sent, and closing is held off while the
  // post is running.
  return (
    <FormDialog
      size="sm"
      title={[
        translate("accounting.money.openingTitle"),
        account.name,
        branch && translate("common.forBranch", { branch }),
      ]
        .filter(Boolean)
        .join(" · ")}
      guide="accounting.money.opening-modal"
      saveLabel={translate("accounting.money.openingSave")}
      saveGuide="accounting.money.opening-save"
      canSave={canPost}
      saving={post.isPending}
      failure={post.error && errorText(post.error)}
      onSave={() => post.mutate({ id: account.id, input }, { onSuccess: onClose })}
      onClose={() => post.isPending || onClose()}
    >
      <FormField
        label={translate("accounting.money.openingAmount")}
        required
        hint={translate("accounting.money.openingAmountHint")}
      >
        {(field) => (
          <RupeeInput
            {...field}
            reads={readBalance}
            value={typed}
            onChange={(event) => setAmount(event.target.value)}
            guide="accounting.money.opening-amount"
          />
        )}
      </FormField>
      <DateField
        label={translate("accounting.money.openingDate")}
        required
        books
        value={asOf}
        onChange={setAsOf}
        guide="accounting.money.opening-date"
      />
      <p className="text-label text-ink-3">{translate("accounting.money.openingNote")}</p>
    </FormDialog>
  );
}

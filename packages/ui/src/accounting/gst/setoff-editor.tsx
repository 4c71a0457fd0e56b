/*
 * The form that settles an open month: it starts from the proposed setoff of credit, lets it be
 * edited, and works out what is left to pay with interest and late fee. Amounts are typed as text,
 * reckoned in whole paise as bigint, and turned back into rupee strings for display and posting.
 * Fault, total and the state of the button are derived afresh on each render, so only the user's
 * own input is kept as state. Posting goes through the save hook, which reads the month again
 * first.
 */
import { type ComponentProps, useRef, useState } from "react";
import type { GstSettlementPosition } from "#shared/accounting/gst-settlements.ts";
import { eligibleMoneyAccounts } from "#shared/accounting/money-accounts.ts";
import { gstPayableAfterSetoff, validateGstSetoff } from "#shared/documents/gst-setoff.ts";
import { isUnionTerritory } from "#shared/documents/gst-states.ts";
import { paiseOrZero, toPaise, toRupees } from "#shared/money/paise.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { useCurrentBranchId } from "#ui/data/current-branch.ts";
import { useDay } from "#ui/data/day.ts";
import { useRead } from "#ui/data/reads.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { DateField } from "#ui/kit/dates/date-field.tsx";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { readAmount } from "#ui/kit/fields/text-readers.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { usePressOnSave } from "#ui/kit/shortcuts/use-shortcut.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { useCreateGstSettlement } from "./queries.ts";
import {
  headsToPaise,
  headTotal,
  type SetoffEntries,
  setoffEntriesOf,
  setoffToPaise,
  setoffToRupees,
  sumOfHeads,
} from "./setoff.ts";
import { SetoffTable } from "./setoff-table.tsx";

interface SetoffEditorProps {
  position: GstSettlementPosition;
  readAgain: () => Promise<GstSettlementPosition>;
  /**
   * False makes the setoff table read-only and removes the post button.
   */
  canPost: boolean;
}

/**
 * Also the mark for "nothing typed": the state is compared with this very object, so it must stay
 * a single constant and not be built on each render.
 */
const BLANK = { interest: "", lateFee: "", cpin: "", cin: "", narration: "" };

/** Settles a month: credit first, in the order of the law, and the rest by challan. */
export function SetoffEditor({ position, readAgain, canPost }: SetoffEditorProps) {
  const liability = headsToPaise(position.liability);
  const credit = headsToPaise(position.credit);
  // Null means the proposal is followed, also when a new read brings another one. The first edit
  // copies the shown entries with one changed, and from then on they stay until the reset sets
  // null again.
  const [changed, setChanged] = useState<SetoffEntries | null>(null);
  const entries = changed ?? setoffEntriesOf(position.proposed);
  const { shown: paymentDate, choose: setPaymentDate } = useDay();
  const [typed, setTyped] = useState(BLANK);
  // Null until the user picks, so the usual account can still fill in once the accounts are
  // loaded.
  const [pickedAccount, pickAccount] = useState<string | null>(null);
  const settle = useCreateGstSettlement(position, readAgain);
  const toast = useToast();

  const known = useRead(api.accounting.moneyAccounts).data ?? [];
  const branchId = useCurrentBranchId();
  // Asked once per method, with bank transfer first, for accounts that money can leave at this
  // branch. The filter then keeps only the cash and bank kinds.
  const accounts = (["bank_transfer", "cash"] as const)
    .flatMap((method) => eligibleMoneyAccounts(known, branchId, "out", method))
    .filter(({ kind }) => kind === "cash" || kind === "bank");
  // The first bank account is preferred, otherwise the first in the list. With no accounts this is
  // undefined and paidFrom becomes null.
  const usual = accounts.find(({ kind }) => kind === "bank") ?? accounts[0];
  const paidFrom = pickedAccount ?? usual?.id ?? null;

  const setoff = setoffToPaise(entries);
  // Null when the setoff is in order, otherwise the message shown under the table, which also
  // disables posting.
  const fault = validateGstSetoff(liability, credit, setoff);
  // A blank field counts as 0n, so the total can be shown before anything is typed.
  const interest = paiseOrZero(typed.interest);
  const lateFee = paiseOrZero(typed.lateFee);
  // Liability left after credit, plus interest and late fee, in paise. With 1000.00 and 400.00
  // owed, no credit used and 12.50 interest, that is 140000n + 0n + 1250n = 141250n, shown as
  // 1,412.50.
  const total = headTotal(gstPayableAfterSetoff(liability, setoff)) + interest + lateFee;
  // Both parts are needed: a month that credit pays whole has a total of 0n and is still worth
  // posting, because its setoff is not zero.
  const isEmpty = total === 0n && Object.values(setoff).every((amount) => amount === 0n);
  // An account is needed only if money leaves it, so a total of 0n passes without one.
  const isPayable = total === 0n || paidFrom !== null;
  // Posted, the month is read again; until then these fields still show it as open.
  const isDone = settle.isSuccess;
  // Once posted, the input is no longer at risk, so leaving must not raise the question. Text
  // typed and then erased still counts as input, because typing replaces the BLANK object.
  useAskedDeparture((changed !== null || typed !== BLANK) && !isDone);
  // Shared between the button and the save shortcut, so the shortcut acts on the button itself.
  const postRef = useRef<HTMLButtonElement>(null);
  usePressOnSave(postRef);
  // isDone stays in the list because the form remains on the screen until the settled month has
  // been read; without it a second press could fit in between.
  const postButton = useKeptFocus({
    disabled: isDone || fault !== null || isEmpty || !isPayable || paymentDate === "",
    loading: settle.isPending,
  });

  function post() {
    // Text of blanks only becomes undefined, so an optional field is left out instead of being
    // posted as an empty string.
    const text = (name: keyof typeof BLANK) => typed[name].trim() || undefined;
    // Built from the values of this render, so it names the registration and month whose figures
    // were on the screen. The paying account is added only when the total is above zero; otherwise
    // the spread adds no key at all.
    const settlement = {
      registrationId: position.registration.id,
      period: position.period,
      paymentDate,
      setoff: setoffToRupees(setoff),
      interest: toRupees(interest),
      lateFee: toRupees(lateFee),
      ...(total > 0n && { paidFromAccountId: paidFrom }),
      challanCpin: text("cpin"),
      challanCin: text("cin"),
      narration: text("narration"),
    };
    settle.mutate(settlement, {
      onSuccess({ number, totalPaid }) {
        // The total that was booked can differ from the one shown, for instance when the hook
        // returns a settlement that was already there. The sums are compared in paise, not as
        // text.
        const isAsShown = toPaise(totalPaid) === total;
        const key = isAsShown ? "accounting.gstSettle.posted" : "accounting.gstSettle.postedOther";
        const sums = { number, posted: formatRupees(totalPaid), shown: formatRupees(toRupees(total)) };
        const message = translate(key, sums);
        // The warning names both sums and gets a duration of 0, unlike the plain success message.
        toast(isAsShown ? { tone: "success", message } : { tone: "warning", message, duration: 0 });
      },
    });
  }

  // Ties one text field to its key in typed. The extra props are spread before value and onChange,
  // so they cannot replace the binding.
  const field = (
    name: keyof typeof BLANK,
    label: string,
    guide: string,
    input: Partial<ComponentProps<typeof TextField>>,
  ) => (
    <TextField
      label={label}
      {...input}
      value={typed[name]}
      onChange={(text) => setTyped({ ...typed, [name]: text })}
      guide={`accounting.gst-settle.${guide}`}
    />
  );
  // Shared by interest and late fee. The reader is what lets the field recognise text that is not
  // an amount.
  const amount = { inputMode: "decimal", reads: readAmount, placeholder: "0.00" } as const;

  // The setoff comes before the payment because the sum to pay follows from it. The alert line
  // keeps its height when empty, so the fields below do not jump when a fault comes or goes.
  return (
    <>
      <section className="flex-none" {...guideId("accounting.gst-settle.setoff")}>
        <header className="flex items-center justify-between gap-3 px-4 py-2">
          <div>
            <h2 className="text-read font-semibold">{translate("accounting.gstSettle.setoffTitle")}</h2>
            <p className="text-label text-ink-3">
              {translate("accounting.gstSettle.monthLine", {
                output: formatRupees(sumOfHeads(position.monthOutput)),
                input: formatRupees(sumOfHeads(position.monthInput)),
              })}{" "}
              {translate("accounting.gstSettle.orderHint")}
            </p>
          </div>
          <Button variant="ghost" onClick={() => setChanged(null)} guide="accounting.gst-settle.reset">
            {translate("accounting.gstSettle.reset")}
          </Button>
        </header>
        <SetoffTable
          liability={liability}
          credit={credit}
          entries={entries}
          onChange={canPost ? (pair, text) => setChanged({ ...entries, [pair]: text }) : undefined}
          isUtgst={isUnionTerritory(position.registration)}
        />
        <p role="alert" className="flex h-9 items-center gap-2 px-4 font-medium text-danger-ink">
          {fault && <Icon name="alertCircle" />}
          {fault}
        </p>
      </section>
      <section className="flex-none px-4 pb-3" {...guideId("accounting.gst-settle.payment")}>
        <h2 className="pb-2 text-read font-semibold">{translate("accounting.gstSettle.paymentTitle")}</h2>
        <div className="grid max-w-184 grid-cols-6 gap-3 *:col-span-2">
          <DateField
            label={translate("accounting.gstSettle.paymentDate")}
            required
            books
            value={paymentDate}
            onChange={setPaymentDate}
            guide="accounting.gst-settle.date"
          />
          <SelectField
            label={translate("accounting.money.paidFrom")}
            className="col-span-4!"
            value={paidFrom ?? ""}
            onChange={pickAccount}
            guide="accounting.gst-settle.paid-from"
          >
            <NamedOptions of={accounts} />
          </SelectField>
          {field("interest", translate("accounting.gstSettle.interest"), "interest", amount)}
          {field("lateFee", translate("accounting.gstSettle.lateFee"), "late-fee", amount)}
          <span />
          {field("cpin", translate("accounting.gstSettle.cpin"), "cpin", { code: true, maxLength: 20 })}
          {field("cin", translate("accounting.gstSettle.cin"), "cin", { code: true, maxLength: 20 })}
          {field("narration", translate("accounting.journal.narration"), "narration", { maxLength: 1000 })}
        </div>
        {settle.error && (
          <Note tone="danger" className="mt-3 max-w-184">
            {errorText(settle.error)}
          </Note>
        )}
        <footer className="mt-3 flex max-w-184 items-center justify-end gap-3 border-t border-line pt-3">
          <span className="text-ink-2">{translate("accounting.gstSettle.totalPaid")}</span>
          <span className="text-figure font-semibold">{formatRupees(toRupees(total))}</span>
          {canPost && (
            <Button
              ref={postRef}
              data-enter-submit=""
              size="commitSave"
              {...postButton}
              icon="checkSquare"
              onClick={post}
              guide="accounting.gst-settle.post"
            >
              {translate(settle.isPending ? "accounting.journal.posting" : "accounting.gstSettle.post")}
            </Button>
          )}
        </footer>
      </section>
    </>
  );
}

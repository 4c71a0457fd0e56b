/*
 * Draws the side column of the return screen from one `form` object, which carries the choices,
 * the computed figures and the state of the save. The components keep no state of their own: a
 * field reports its change through `form`, and the next render shows the figures that follow from
 * it. The upper part scrolls with the chosen lines, the reason and the refund, while the lower
 * part holds notes, totals and buttons. Amounts stay bigint paise until `paiseText` turns them
 * into text, which is why they are compared with `0n`.
 */
import { RETURN_REASON_OPTIONS } from "#shared/commerce/sales-returns.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { MoneyAccountSelect } from "#ui/kit/payment/money-account-select.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { ChosenReturnLines } from "#ui/kit/record/chosen-return-lines.tsx";
import { Field } from "#ui/kit/record/fields.tsx";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { paiseText } from "./figures.ts";
import { RefundMethodPicker } from "./refund-method-picker.tsx";
import type { ReturnForm } from "./use-return-form.ts";

/** What comes back and why, where the money goes, and the button that issues the return. */
export function ReturnRail({ form, onSubmit }: { form: ReturnForm; onSubmit: () => void }) {
  // `lateBy` is both the condition of the warning and the values for its text, so it has to be
  // falsy when there is nothing to warn of.
  const { figures, isCredit, lateBy, error } = form;
  // With 500 rupees of goods coming back and 150 still owed on the invoice, the plate shows 500 as
  // its amount and 350 as the rest. The ₹ is cut from the main amount only; the rest keeps it.
  return (
    <aside className="flex w-85 flex-none flex-col border-l border-line bg-sunken">
      {/* Scrolls alone: what the return comes to and its button stay in view. */}
      <div className="flex min-h-0 flex-1 flex-col gap-3 overflow-y-auto p-3 pb-0.5">
        <ReturnSummary form={form} />
        <ReasonFields form={form} />
        <RefundFields form={form} />
      </div>
      <div className="grid flex-none gap-3 p-3">
        {lateBy && <Note tone="warning">{translate("returns.compose.outsideWindow", lateBy)}</Note>}
        {error && <Note tone="danger">{error}</Note>}
        <Plate
          label={translate("returns.col.refund")}
          amount={paiseText(figures.value).replace("₹", "")}
          rest={{
            label: translate(isCredit ? "returns.compose.creditToAccount" : "returns.compose.cashToReturn"),
            amount: paiseText(figures.toCustomer),
            tone: "ok",
          }}
        />
        <RailButtons form={form} onSubmit={onSubmit} />
      </div>
    </aside>
  );
}

function ReturnSummary({ form: { figures, nameOf } }: { form: ReturnForm }) {
  // Round-off can be negative, as on an invoice that was rounded down, so its row is tested with
  // `!== 0n` and not with `> 0n`.
  const { lines, units, roundOff, invoiceBalance, applied } = figures;
  // 300.00 applied to 500.00 owed leaves 200.00, which is printed; 100.00 applied to 100.00 leaves
  // `0n`, which reads as fully settled. An invoice that owed nothing beforehand gets no such row.
  const balanceAfter = invoiceBalance - applied;
  return (
    <ChosenReturnLines
      lines={lines.map(({ line, quantity, value }) => ({
        id: line.billItemId,
        name: nameOf(line),
        quantity,
        value: paiseText(value),
      }))}
      className="min-h-40"
    >
      <div className="mt-1 flex-none border-t border-line pt-1">
        <FigureRow label={translate("returns.compose.units")} amount={units} />
        {roundOff !== 0n && (
          <FigureRow label={translate("returns.compose.roundOff")} amount={paiseText(roundOff)} />
        )}
        <FigureRow label={translate("returns.compose.applied")} amount={paiseText(applied)} />
        {invoiceBalance > 0n && (
          <FigureRow
            label={translate("returns.compose.balanceAfter")}
            amount={balanceAfter > 0n ? paiseText(balanceAfter) : translate("returns.compose.fullySettled")}
          />
        )}
      </div>
    </ChosenReturnLines>
  );
}

function ReasonFields({ form }: { form: ReturnForm }) {
  // `isBusy` makes the group inert during a save, for pointer and keyboard alike, so that the
  // reason and note on screen can't drift from those being saved.
  const { field, isReasonRequired, isBusy } = form;
  // The note has no `Field` around it, so its value, limit and handler are passed on one by one,
  // and `aria-label` gives it the name that a caption would.
  const note = field("note");
  const notes = translate("returns.compose.notes");
  return (
    <div className="grid flex-none gap-2" inert={isBusy}>
      <Field {...field("reason")} required={isReasonRequired}>
        {(control) => (
          <SelectInput {...control}>
            <option value="">{translate("returns.compose.selectReason")}</option>
            <Options
              of={RETURN_REASON_OPTIONS}
              text={(option) => translate(`returns.compose.reasons.${option}`)}
            />
          </SelectInput>
        )}
      </Field>
      <TextArea
        rows={2}
        aria-label={notes}
        placeholder={notes}
        maxLength={note.maxLength}
        value={note.value}
        onChange={note.onChange}
        guide={note.guide}
      />
    </div>
  );
}

function RefundFields({ form }: { form: ReturnForm }) {
  const { bill, edited, figures, isCredit, creditOffered, refund } = form;
  // An edit gets a sentence instead of controls, since the way of refund stays as it was. This has
  // to come before the zero check below, or an edit that leaves nothing for the customer would
  // lose its sentence.
  if (edited) {
    return (
      <p className="flex-none text-label text-ink-2">
        {translate(isCredit ? "returns.compose.editKeepsCredit" : "returns.compose.editKeepsCash")}
      </p>
    );
  }
  // All of it lowers what the invoice owes: there is no money to ask about.
  if (figures.lines.length > 0 && figures.toCustomer === 0n) return null;
  // Also reached while no line is chosen, so the method can be picked before the goods. The
  // account is asked for cash only, because credit takes no money out of an account.
  return (
    <div className="grid flex-none gap-2" inert={form.isBusy}>
      <RefundMethodPicker
        value={refund}
        onChange={(choice) => form.change({ refund: choice })}
        creditOffered={creditOffered}
        otherDues={bill.otherDues}
      />
      {!isCredit && (
        <MoneyAccountSelect
          direction="in"
          method="cash"
          label={translate("returns.compose.paidFrom")}
          value={form.values.moneyAccountId}
          onChange={(moneyAccountId) => form.change({ moneyAccountId })}
          guide="returns.return-composer.paid-from"
        />
      )}
    </div>
  );
}

function RailButtons({ form, onSubmit }: { form: ReturnForm; onSubmit: () => void }) {
  // A running save shows as `loading` and not as disabled, hence `!isBusy` beside `!canSave`.
  // Cancel is blocked meanwhile, so the form can't be closed under its own request.
  const { edited, canSave, isBusy, close } = form;
  const label = edited ? "returns.compose.saveChanges" : "returns.compose.process";
  return (
    <div className="grid flex-none gap-2">
      <Button
        size="railSave"
        disabled={!canSave && !isBusy}
        loading={isBusy}
        icon="salesReturn"
        onClick={onSubmit}
        guide="returns.return-composer.process"
      >
        <span className="flex-1 text-left">{translate(isBusy ? "returns.compose.processing" : label)}</span>
        <ShortcutKey id="complete" />
      </Button>
      <Button variant="ghost" disabled={isBusy} onClick={close} guide="returns.return-composer.cancel">
        {translate("common.cancel")}
      </Button>
    </div>
  );
}

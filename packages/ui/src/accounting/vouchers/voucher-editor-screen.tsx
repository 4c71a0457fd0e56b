/*
 * Draws the page on which a voucher is entered or corrected. The outer component reads the voucher
 * named in the address and mounts the editor once that very record is there, or at once for a new
 * one. The editor takes its state from useVoucherEditor and hands the whole result to the header
 * fields, the body and the foot, whose changes go back through its functions. The body is the
 * simple form with a preview or the grid of lines, depending on the mode. It is mounted anew after
 * each posted voucher, which also brings the focus back to its first control.
 */
import { useCallback, useRef } from "react";
import { useNavigate, useSearchParams } from "react-router";
import { voucherLineTotals } from "#shared/accounting/voucher-grid.ts";
import type { VoucherResponse } from "#shared/accounting/vouchers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { readOf } from "#ui/data/reads.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { DateField } from "#ui/kit/dates/date-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { FieldBones } from "#ui/kit/record/field-bones.tsx";
import { useTypedAhead } from "#ui/kit/shortcuts/early-keys.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { JournalGrid } from "./journal-grid.tsx";
import { gridLinesToSend, hasForbiddenAccount, lacksAccount, lacksParty } from "./lines.ts";
import { gridShapeOf } from "./plan.ts";
import { PostingPreview, VoucherBalanceRow } from "./posting-preview.tsx";
import { previewRows, useVoucherNote } from "./preview.ts";
import { SimpleVoucherForm } from "./simple-voucher-form.tsx";
import { useVoucherEditor } from "./use-voucher-editor.ts";
import { VoucherHead } from "./voucher-head.tsx";

/**
 * Derived from the hook, so whatever it returns reaches the parts below without a second
 * declaration.
 */
type Editor = ReturnType<typeof useVoucherEditor>;

/** Receipts, payments, contras and journals that the shop enters by hand. */
export function VoucherEditorScreen() {
  // Null when the address names no voucher, which means a new one.
  const editedId = useSearchParams()[0].get("edit");
  const { row, error, retry } = useFresh(readOf(api.accounting.voucher, editedId));
  // A row with another id counts as not loaded, so the lines of one voucher cannot open under the
  // address of another.
  const edited = row?.id === editedId ? row : undefined;
  const title = edited
    ? translate("accounting.voucher.crumbEdit", { number: edited.number })
    : translate("accounting.voucher.crumbNew");
  usePageHeader({ title, hideChrome: true });
  useHideBanners();
  useRouteSidebarDefault(true);
  // The error shows only while there is no matching row. When a later read fails, the editor that
  // is already open stays, with all that was typed.
  if (editedId && !edited) return error ? <LoadFailed error={error} refetch={retry} /> : <FieldBones />;
  // Nothing of one voucher may stay in the fields of the next.
  return <VoucherEditor key={editedId} edited={edited ?? null} title={title} />;
}

/**
 * A limit of "0.00" is not above zero and gets the text that nothing is owed; "250.00" is named as
 * the most that can be paid.
 */
const overLimitText = (owed: string) =>
  Number(owed) > 0
    ? translate("commission.payModal.overLimit", { amount: formatRupees(owed) })
    : translate("commission.payModal.nothingOwed");

/** One voucher after the other is entered without the mouse; not under somebody's hands, be it in a search. */
function focusFirstControl(body: HTMLElement | null) {
  // The focus stays put only when it is in an input or textarea outside this form. On a button, or
  // on a field of this form, it moves to the body.
  const { activeElement } = document;
  const isElsewhere =
    activeElement?.matches("input, textarea") && !body?.closest("form")?.contains(activeElement);
  // The selector takes the first match in document order, whichever of the three it is. Pickers
  // are found by aria-haspopup, since they need not be inputs.
  if (!isElsewhere) body?.querySelector<HTMLElement>("input, select, [aria-haspopup]")?.focus();
}

function VoucherEditor({ edited, title }: { edited: VoucherResponse | null; title: string }) {
  const editor = useVoucherEditor(edited);
  const { form, entry, changeType, postedCount } = editor;
  const { type, mode, isEditing } = entry;
  const { failedRead } = editor.accounts;
  const body = useRef<HTMLDivElement>(null);
  // The empty dependency list keeps this function the same across renders, so React calls it when
  // the body is mounted or removed. A new function each time would be called on every render and
  // pull the focus to the first control with each key typed.
  const showBody = useCallback((element: HTMLDivElement | null) => {
    body.current = element;
    focusFirstControl(element);
  }, []);
  // The callback reads body.current only when it is called, so it reaches the body mounted for the
  // next voucher and not the one just posted.
  useTypedAhead(form.isBusy, postedCount, () => focusFirstControl(body.current));
  // The limit of a payout is a string, so "0.00" is truthy and still gives its warning. Conditions
  // that do not hold leave false, null or undefined behind, which the filter removes before the
  // texts serve as keys.
  const warnings = [
    !editor.isAllowed && translate("accounting.voucher.notAllowed"),
    edited?.editBlockedReason && translate(`accounting.voucher.editBlocked.${edited.editBlockedReason}`),
    editor.payoutLimit && overLimitText(editor.payoutLimit),
    editor.noteLimit && translate("accounting.voucher.noteTooLong", { max: editor.noteLimit }),
  ].filter((text) => typeof text === "string");
  // The four keys are off while editing, because a voucher that was issued keeps its type.
  useShortcut("voucherContra", () => changeType("contra"), { enabled: !isEditing });
  useShortcut("voucherPayment", () => changeType("payment"), { enabled: !isEditing });
  useShortcut("voucherReceipt", () => changeType("receipt"), { enabled: !isEditing });
  useShortcut("voucherJournal", () => changeType("journal"), { enabled: !isEditing });

  // In simple mode the type is part of the body's key: going from "payment 0" to "receipt 0"
  // mounts a new form and focuses its first control. The grid is keyed by postedCount alone, so it
  // stays mounted while changeType refits its lines. The fields are inert during a post, but the
  // head and the foot lie outside that wrapper.
  return (
    <form
      noValidate
      ref={form.frame}
      className="flex h-full min-h-0 flex-1 flex-col"
      onSubmit={form.onSubmit}
    >
      <VoucherHead
        title={title}
        isEditing={isEditing}
        type={type}
        onType={changeType}
        mode={mode}
        onMode={editor.changeMode}
      />
      <div inert={form.isBusy} className="flex min-h-0 flex-1 flex-col overflow-y-auto">
        <HeaderFields editor={editor} />
        {failedRead ? (
          <LoadFailed {...failedRead} />
        ) : (
          <div
            key={mode === "simple" ? `${type} ${postedCount}` : postedCount}
            ref={showBody}
            className="contents"
          >
            {mode === "simple" ? <SimpleBody editor={editor} /> : <GridBody editor={editor} />}
          </div>
        )}
        {(warnings.length > 0 || form.error) && (
          <div className="grid gap-2 p-4">
            {warnings.map((text) => (
              <Note key={text} tone="warning">
                {text}
              </Note>
            ))}
            {form.error && <Note tone="danger">{form.error}</Note>}
          </div>
        )}
      </div>
      <VoucherFoot editor={editor} />
    </form>
  );
}

/**
 * These fields stand outside the keyed body and are not mounted anew between vouchers, so the
 * narration empties only when the draft does. The date is not part of the draft at all and can
 * carry over to the next voucher. It is fixed while editing.
 */
const HeaderFields = ({ editor }: { editor: Editor }) => (
  <div className="flex flex-none gap-3 border-b border-line px-4 py-3">
    <DateField
      label={translate("accounting.voucher.date")}
      required
      books
      className="w-40 flex-none"
      disabled={editor.entry.isEditing}
      value={editor.entry.date}
      onChange={editor.setDate}
      guide="accounting.voucher.date"
    />
    <TextField
      label={translate("accounting.voucher.narration")}
      className="max-w-140 flex-1"
      maxLength={1000}
      placeholder={translate(`accounting.voucher.narrationPlaceholder.${editor.entry.type}`)}
      value={editor.entry.narration}
      onChange={(narration) => editor.form.change({ narration })}
      guide="accounting.voucher.narration"
    />
  </div>
);

function SimpleBody({ editor }: { editor: Editor }) {
  // The plan is null while the form is incomplete. The note and the preview rows take it as it is,
  // so the preview can stand beside the fields from the start.
  const { entry, accounts, plan } = editor;
  const note = useVoucherNote(plan, accounts);
  const chart = { accounts: accounts.chart, rules: accounts.rules };
  return (
    <div className="flex min-h-0 flex-1">
      <div className="grid max-w-184 flex-1 grid-cols-2 content-start items-start gap-3 p-4">
        <SimpleVoucherForm
          type={entry.type}
          form={entry.simple}
          onChange={editor.changeSimple}
          chart={accounts.chart}
          roles={accounts.roles}
        />
      </div>
      <aside className="ml-auto w-96 flex-none border-l border-line bg-sunken p-4">
        <PostingPreview rows={previewRows(entry.type, entry.simple, plan, accounts, chart)} note={note} />
      </aside>
    </div>
  );
}

/** What keeps lines from posting although their sums match. */
function gridProblem({ entry, accounts }: Editor): string | null {
  // The checks run in order and the first that fails gives the text, so a line without an account
  // is reported before any question of parties.
  if (entry.lines.some(lacksAccount)) return translate("accounting.voucher.selectAccount");
  if (hasForbiddenAccount(entry, accounts)) return translate("accounting.voucher.accountForbidden");
  // There may be no shape at all. Only one that is not ok gives its reason here; a good or absent
  // one still goes on to lacksParty, which looks at the lines as they would be sent.
  const shape = gridShapeOf(entry, accounts.roles);
  if (shape && !shape.ok) return translate(`accounting.voucher.gridParty.${shape.reason}`);
  return lacksParty(entry.type, gridLinesToSend(entry.lines), accounts.roles)
    ? translate("accounting.voucher.gridParty.party")
    : null;
}

function GridBody({ editor }: { editor: Editor }) {
  const { entry, accounts, plan } = editor;
  const { type, lines, isEditing } = entry;
  const note = useVoucherNote(plan, accounts);
  // The sums are bigints, hence 0n. An untouched grid also has a difference of zero, so isEmpty
  // tells it from a balanced one. Other problems are looked for only once both sides agree: a
  // debit of 1,000 against a credit of 900 reports just the difference.
  const totals = voucherLineTotals(lines);
  return (
    <>
      {!isEditing && (type === "receipt" || type === "payment") && (
        <p className="px-4 py-2 text-label text-ink-3">
          {translate(`accounting.voucher.gridPartyHint.${type}`)}
        </p>
      )}
      <JournalGrid
        type={type}
        lines={lines}
        onChange={(lines) => editor.form.change({ lines })}
        chart={accounts.chart}
        roles={accounts.roles}
        showRate={accounts.showsRates}
      />
      <VoucherBalanceRow
        ready={plan !== null}
        isEmpty={totals.debit + totals.credit === 0n}
        problem={totals.difference === 0n ? gridProblem(editor) : null}
        difference={totals.difference}
      />
      {note && <p className="px-4 py-2 text-label text-ink-2">{note}</p>}
    </>
  );
}

function VoucherFoot({ editor }: { editor: Editor }) {
  const navigate = useNavigate();
  const { entry, form } = editor;
  // Applies while nothing is being sent. During a post, edits and new vouchers share one text.
  const label = entry.isEditing ? "accounting.voucher.saveChanges" : "accounting.voucher.post";
  const saveButton = useKeptFocus({ disabled: !form.canSave, loading: form.isBusy });
  return (
    <footer className="flex h-13 flex-none items-center gap-2 border-t border-line bg-sunken px-4">
      <Icon name="infoCircle" className="text-ink-3" />
      <span className="min-w-0 flex-1 truncate text-label text-ink-3">
        {translate(entry.isEditing ? "accounting.voucher.editNote" : "accounting.voucher.footHint")}
      </span>
      <Button
        variant="ghost"
        size="commitGhost"
        onClick={() => void navigate(ACCOUNTING_ROUTES.entries)}
        guide="accounting.voucher.cancel"
      >
        {translate("common.cancel")}
      </Button>
      <Button size="commitSave" {...saveButton} guide="accounting.voucher.post">
        {translate(form.isBusy ? "accounting.journal.posting" : label)}
        <ShortcutKey id="save" />
      </Button>
    </footer>
  );
}

/*
 * Shows one journal entry in a modal: date, source and type, then the narration, the lines and
 * their totals. The entry is read first; if its source type marks it as a voucher, the voucher is
 * read too, by the entry's `sourceId`, and its status decides on the footer buttons and the void
 * note. Voiding goes through askVoid, while editing and opening the source document share one
 * helper that closes the modal and then navigates.
 */
import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import type { JournalLineResponse } from "#shared/accounting/journal-lines.ts";
import { isManualJournalSource, type JournalSourceType } from "#shared/accounting/journal-sources.ts";
import type { JournalEntryResponse } from "#shared/accounting/journals.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useOpenPath } from "#ui/session/places.ts";
import { journalSourceText, originLabel } from "../labels.ts";
import { askVoid } from "./ask-void.ts";

/** One entry of the books, whole. What was posted by hand can be voided or edited from here. */
export function VoucherViewModal({ entryId, onClose }: { entryId: string; onClose: () => void }) {
  const navigate = useNavigate();
  // Until `entry` is there, the body is DetailPending, which gets the error and `refetch`; loading
  // and failure thus share one place.
  const { data: entry, error, refetch } = useRead(api.accounting.journalEntry, entryId);
  // False while the entry is still loading and for other sources such as "bill". For these two
  // types `sourceId` is used as the voucher's id.
  const isVoucher = entry?.sourceType === "voucher" || entry?.sourceType === "voucher_edit";
  // The hook has to run on each render, so a null id stands for "no voucher to read", and
  // `voucher` then gives no actions and no note.
  const voucher = useRead(api.accounting.voucher, isVoucher ? entry.sourceId : null).data;
  // The right to create journal entries is also the one asked for voiding; there is no separate
  // check for it here.
  const canVoid = usePermission("accounting.journal.create");
  const canEditIssued = usePermission("accounting.voucher.edit_issued");

  // The order matters. In the journal list, `onClose` replaces the address with one that has no
  // `entry`, and the navigation then adds the new page, so Back leads to the list with no modal
  // open. The other way round, that replace would come after the navigation and work against it.
  const leaveFor = (path: string) => {
    onClose();
    void navigate(path);
  };
  // False or undefined unless the user may void and the voucher is posted; `actions || undefined`
  // below then leaves the modal without a footer. The edit button sits inside the same condition,
  // so it needs `canVoid` as well as its own permission and an `editBlockedReason` of exactly
  // null. Someone with just the edit permission sees neither button.
  const actions = canVoid && voucher?.status === "posted" && (
    <>
      <Button
        variant="danger"
        onClick={() =>
          askVoid({
            number: voucher.number,
            text: translate("accounting.voucher.voidHint"),
            // Gets the reason entered in askVoid's dialog and sends it with the voucher's id,
            // which is not the id of the entry shown.
            run: (reason) => api.accounting.voidVoucher(voucher.id, { reason }),
            guide: "accounting.voucher",
          })
        }
        guide="accounting.voucher.void"
      >
        {translate("accounting.voucher.voidAction")} {voucher.number}
      </Button>
      {canEditIssued && voucher.editBlockedReason === null && (
        <Button
          variant="ghost"
          onClick={() => leaveFor(ACCOUNTING_ROUTES.voucherEdit(voucher.id))}
          guide="accounting.voucher.edit"
        >
          {translate("common.edit")}
        </Button>
      )}
    </>
  );

  // Filtering by Boolean drops the entry number while it is still unknown, so the title has no
  // stray space or "undefined". The void note treats an absent reason in the same way.
  return (
    <Modal
      onClose={onClose}
      size="lg"
      title={[translate("accounting.entries.viewTitle"), entry?.entryNumber].filter(Boolean).join(" ")}
      guide="accounting.entries.view-modal"
      footer={actions || undefined}
    >
      {!entry && <DetailPending error={error} refetch={refetch} />}
      {voucher?.status === "void" && (
        <Note tone="warning" className="mb-3">
          {[translate("accounting.voucher.isVoid"), voucher.voidReason].filter(Boolean).join(" ")}
        </Note>
      )}
      {entry && <EntryBody entry={entry} onOpen={leaveFor} />}
    </Modal>
  );
}

/**
 * `onOpen` is the modal's leaveFor, so opening the document also closes the modal.
 */
function EntryBody({ entry, onOpen }: { entry: JournalEntryResponse; onOpen: (path: string) => void }) {
  const openPath = useOpenPath();
  // Null for an entry with no source id or whose source type has no page in LINKS. The path, if
  // there is one, then goes through openPath, and the button is drawn when that result is truthy.
  const source = journalSourceLink(entry.sourceType, entry.sourceId);
  const link = source && openPath([source]);
  return (
    <div className="grid gap-3">
      <div className="flex items-start gap-6">
        <Fact label={translate("accounting.entries.colDate")}>{formatDayMonthYear(entry.entryDate)}</Fact>
        <Fact label={translate("accounting.entries.colSource")}>{journalSourceText(entry)}</Fact>
        <Fact label={translate("accounting.entries.colType")}>
          {originLabel(isManualJournalSource(entry.sourceType))}
        </Fact>
        {link && (
          <Button
            variant="ghost"
            className="ml-auto"
            icon="externalLink"
            onClick={() => onOpen(link)}
            guide="accounting.entries.open-document"
          >
            {translate("accounting.entries.openDocument")}
          </Button>
        )}
      </div>
      {entry.narration && <p className="rounded-(--radius) bg-sunken px-3 py-2">{entry.narration}</p>}
      <EntryLines entry={entry} />
    </div>
  );
}

/**
 * `min-w-0` lets the flex item shrink below the width of its text; without it `truncate` would
 * have nothing to cut.
 */
const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="min-w-0">
    <div className="text-label text-ink-2">{label}</div>
    <div className="truncate font-medium">{children}</div>
  </div>
);

/**
 * Voids, restores and settlements lead to the page of the bill or expense itself, so their
 * `sourceId` has to be that document's id. A "bill_void" with id "b1" gives
 * BILLING_ROUTES.bill("b1"); "voucher" has no key here and ends as null.
 */
const LINKS: Partial<Record<JournalSourceType, (sourceId: string) => string>> = {
  bill: BILLING_ROUTES.bill,
  bill_void: BILLING_ROUTES.bill,
  bill_restore: BILLING_ROUTES.bill,
  expense: EXPENSE_ROUTES.edit,
  expense_void: EXPENSE_ROUTES.edit,
  expense_settlement: EXPENSE_ROUTES.edit,
  expense_settlement_void: EXPENSE_ROUTES.edit,
};

/** The path of the document that an entry was posted for, where it has a page. */
const journalSourceLink = (sourceType: JournalSourceType, sourceId: string | null) =>
  sourceId ? (LINKS[sourceType]?.(sourceId) ?? null) : null;

/**
 * The amount is a string and becomes a number just for the comparison; the formatter gets the
 * original string. A line with debit "500.00" and credit "0.00" fills the debit cell and leaves
 * the credit cell blank. A negative amount would be blank too.
 */
const side = (amount: string) => (Number(amount) > 0 ? formatRupees(amount) : "");

/** The customer or supplier of a line after its account's name. */
function AccountAndParty({ line }: { line: JournalLineResponse }) {
  // These reads are hooks, so each line needs a component of its own; they can't be called from
  // the `map` in EntryLines. Until a name arrives, or when the line has no party, the account name
  // stands alone without the dot. A customer's name is taken before a supplier's.
  const customer = useRead(api.customers.get, line.customerId).data;
  const supplier = useRead(api.suppliers.get, line.supplierId).data;
  return [line.accountName, customer?.name ?? supplier?.name].filter(Boolean).join(" · ");
}

/** Debits and credits of an entry, side by side. */
const EntryLines = ({ entry }: { entry: JournalEntryResponse }) => (
  <Table rows="compact" className="table-fixed border-t border-line">
    <TableHead>
      <tr>
        <TableHeadCell>{translate("accounting.entries.colAccount")}</TableHeadCell>
        <TableHeadCell className={entry.lines.some(({ memo }) => memo) ? "w-1/4" : "w-18"}>
          {translate("accounting.entries.colMemo")}
        </TableHeadCell>
        <TableHeadCell align="right" className="w-1/5">
          {translate("accounting.entries.colDebit")}
        </TableHeadCell>
        <TableHeadCell align="right" className="w-1/5">
          {translate("accounting.entries.colCredit")}
        </TableHeadCell>
      </tr>
    </TableHead>
    <TableBody>
      {entry.lines.map((line) => (
        <TableRow key={line.id}>
          <TableCell title={line.accountName}>
            <span className="input-mono mr-2 text-label text-ink-3">{line.accountCode}</span>
            <AccountAndParty line={line} />
          </TableCell>
          <TableCell title={line.memo ?? undefined} className="text-ink-2">
            {line.memo || "-"}
          </TableCell>
          <TableCell align="right">{side(line.debit)}</TableCell>
          <TableCell align="right">{side(line.credit)}</TableCell>
        </TableRow>
      ))}
      <TableRow group guide="accounting.entries.view-total">
        <TableCell colSpan={2}>{translate("accounting.entries.total")}</TableCell>
        <TableCell align="right">{formatRupees(entry.totalDebit)}</TableCell>
        <TableCell align="right">{formatRupees(entry.totalCredit)}</TableCell>
      </TableRow>
    </TableBody>
  </Table>
);

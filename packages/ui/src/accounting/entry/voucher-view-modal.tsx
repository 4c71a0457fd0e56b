/*
 * Shows one journal entry in a modal and, when it came from a voucher, offers to void or edit that
 * voucher. Two reads follow each other: the entry by its id, then the voucher by the entry's
 * `sourceId`. The body needs just the first, so it appears before the footer buttons, which wait
 * for the voucher's status. The lines table and the link to the source document come from
 * neighbouring modules.
 */
import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import { isManualJournalSource } from "#shared/accounting/journal-sources.ts";
import type { JournalEntryResponse } from "#shared/accounting/journals.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useJournalEntry, useVoucher } from "#ui/data/accounting.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useOpenPath } from "#ui/session/places.ts";
import { journalSourceText, originLabel } from "../labels.ts";
import { askVoid } from "./ask-void.ts";
import { EntryLines } from "./entry-lines.tsx";
import { journalSourceLink } from "./source-link.ts";

interface VoucherViewModalProps {
  entryId: string;
  onClose: () => void;
}

/** One entry of the books, whole. What was posted by hand can be voided or edited from here. */
export function VoucherViewModal({ entryId, onClose }: VoucherViewModalProps) {
  const navigate = useNavigate();
  const { data: entry, error, refetch } = useJournalEntry(entryId);
  // Stays false until the entry has loaded, so the voucher hook below first gets null and then the
  // real id. Checking it there also tells TypeScript that `entry` is defined.
  const isVoucher = entry?.sourceType === "voucher" || entry?.sourceType === "voucher_edit";
  const voucher = useVoucher(isVoucher ? entry.sourceId : null).data;
  const canVoid = usePermission("accounting.journal.create");
  const canEditIssued = usePermission("accounting.voucher.edit_issued");

  // Closes before it navigates, so that whatever `onClose` does to the address happens first and
  // can't act on the page being opened.
  const leaveFor = (path: string) => {
    onClose();
    void navigate(path);
  };
  // Needs the permission and a voucher with status "posted"; while the voucher loads or once it is
  // void, there is no footer. Editing has two further conditions, the `edit_issued` permission and
  // no reason that blocks it, and never shows without the void button.
  const actions = canVoid && voucher?.status === "posted" && (
    <>
      <Button
        variant="danger"
        onClick={() =>
          askVoid({
            number: voucher.number,
            text: translate("accounting.voucher.voidHint"),
            // Returns the promise of the call, as `run` is handed on and not awaited here.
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
          {translate("accounting.voucher.editAction")}
        </Button>
      )}
    </>
  );

  // One of three bodies can show: the pending state before the entry arrives, the entry alone, or
  // the entry under a note when its voucher is void. The title starts without a number and gains
  // it with the entry.
  return (
    <Modal
      open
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

interface EntryBodyProps {
  entry: JournalEntryResponse;
  /**
   * Receives a path that has already been through openPath.
   */
  onOpen: (path: string) => void;
}

function EntryBody({ entry, onOpen }: EntryBodyProps) {
  const openPath = useOpenPath();
  // Takes two steps: the document's own path, or null where it has none, and then what openPath
  // makes of it. A null `source` skips the second step and hides the button.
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
            leftIcon={<Icon name="externalLink" />}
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
 * Label over value. `min-w-0` is what allows a long value to be cut off in the flex row instead of
 * pushing its neighbours aside.
 */
const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="min-w-0">
    <div className="text-label text-ink-2">{label}</div>
    <div className="truncate font-medium">{children}</div>
  </div>
);

import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { ApiError, isNotFound } from "#ui/api/errors.ts";
import { contentsOf, wasNotDone } from "#ui/data/once-write.ts";
import { translate } from "#ui/i18n/translate.ts";
import { isMadeFrom, type MarkedDocument, markOf } from "../sale/document-mark.ts";
import { issuedDocument, type OpenBill, type SavedDocument } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";

interface Correction<Known extends MarkedDocument, Answer extends Known | null> {
  /** The open bill that shows it. */
  billId: string;
  saved: NonNullable<OpenBill["saved"]>;
  /** The document as it should stand. */
  request: object;
  records: { get: (id: string) => Promise<Known> };
  /** Sends it. Whoever asks something first compares once more before it leaves. Null when nothing was sent. */
  write: (compare: () => Promise<void>) => Promise<Answer>;
}

const isBill = (document: object): document is BillDetailResponse => "editCount" in document;

const conflict = (message: string) => new ApiError("CONFLICT", message, 409);

/** Whether it stands as a save without an answer would have left it. An issued invoice counts its corrections. */
const isFrom = (
  document: MarkedDocument,
  { request, editCount }: NonNullable<SavedDocument["sent"]>,
  isIssued: boolean,
) =>
  isMadeFrom(document, request) &&
  (!isIssued || !isBill(document) || editCount === undefined || document.editCount === editCount + 1);

/**
 * Changes a document of the server, unless a colleague has done so since it was opened here: it is sent whole, and would undo
 * that. What is about to leave is written down before, so that a save without an answer is not taken for a colleague's.
 * Answers the document as it stands now, and as it was before where that is known.
 */
export async function correctSaved<Known extends MarkedDocument, Answer extends Known | null>({
  billId,
  saved,
  request,
  records,
  write,
}: Correction<Known, Answer>): Promise<{ before: Known | null; document: Known | Answer }> {
  const { mark, sent } = saved;
  let opened = saved;
  const read = () =>
    records.get(saved.id).catch((error) => {
      if (saved.kind === "issued" || !isNotFound(error)) throw error;
      openBills.patch(billId, { saved: null, sent: null });
      throw conflict(translate("billing.edit.deleted"));
    });
  // Some were opened by an earlier version, which has not written down how they stood.
  const before = mark === undefined ? null : await read();
  if (before && markOf(before) !== mark) {
    if (!sent || !isFrom(before, sent, saved.kind === "issued"))
      throw conflict(translate("billing.edit.overtaken"));
    if (contentsOf(sent.request) === contentsOf(request)) return { before: null, document: before };
    if (saved.kind === "issued" && isBill(before)) {
      // The money on the screen is that of before this save.
      openBills.patch(billId, { saved: issuedDocument(before) });
      throw conflict(translate("billing.edit.savedBefore", { number: saved.number ?? "" }));
    }
    opened = { ...saved, mark: markOf(before), sent: undefined };
  }
  async function compare() {
    if (before && markOf(await read()) !== opened.mark) throw conflict(translate("billing.edit.overtaken"));
  }
  const editCount = before && isBill(before) ? before.editCount : undefined;
  openBills.patch(billId, { saved: { ...opened, sent: { request, editCount } } });
  openBills.flush();
  try {
    const document = await write(compare);
    const now = document ? { mark: markOf(document), sent: undefined } : {};
    openBills.patch(billId, { saved: { ...opened, ...now } });
    return { before, document };
  } catch (error) {
    if (wasNotDone(error)) openBills.patch(billId, { saved: opened });
    throw error;
  }
}

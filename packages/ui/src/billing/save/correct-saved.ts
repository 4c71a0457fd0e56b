import { ApiError, isNotFound } from "#ui/api/errors.ts";
import { wasNotDone } from "#ui/data/once-write.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type MarkedDocument, markOf } from "../sale/document-mark.ts";
import type { OpenBill } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";

interface Correction<Known extends MarkedDocument, Answer> {
  /** The open bill that shows it. */
  billId: string;
  saved: NonNullable<OpenBill["saved"]>;
  records: { get: (id: string) => Promise<Known> };
  /** Gets the document as it was; nothing after a lost answer, when it may be changed already. */
  write: (before: Known | null) => Promise<Answer>;
}

/**
 * Changes a document of the server, unless a colleague has done so since it was read here: it is sent whole, and would
 * undo that.
 */
export async function correctSaved<Known extends MarkedDocument, Answer>({
  billId,
  saved,
  records,
  write,
}: Correction<Known, Answer>) {
  const before =
    saved.mark === undefined
      ? null
      : await records.get(saved.id).catch((error) => {
          if (saved.kind === "issued" || !isNotFound(error)) throw error;
          openBills.patch(billId, { saved: null, sent: null });
          throw new ApiError("CONFLICT", translate("billing.edit.deleted"), 409);
        });
  if (before && markOf(before) !== saved.mark) {
    throw new ApiError("CONFLICT", translate("billing.edit.overtaken"), 409);
  }
  try {
    return await write(before);
  } catch (error) {
    // It may be changed by now, and the next try must not take that for a colleague's work.
    if (!wasNotDone(error)) openBills.patch(billId, { saved: { ...saved, mark: undefined } });
    throw error;
  }
}

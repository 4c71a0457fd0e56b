import { wasNotDone } from "#ui/data/once.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { OpenBill, SavedDocument } from "../open-bill/open-bill.ts";
import { openBills } from "../open-bill/store.ts";

interface Correction<Answer> {
  /** The open bill that shows it. */
  billId: string;
  saved: SavedDocument & NonNullable<OpenBill["saved"]>;
  records: { get: (id: string) => Promise<{ editCount: number }> };
  write: () => Promise<Answer>;
}

/**
 * Changes a document of the server, unless a colleague has done so since it was opened here: it is sent whole, and would
 * undo that.
 */
export async function correctSaved<Answer>({ billId, saved, records, write }: Correction<Answer>) {
  const { id, editCount } = saved;
  if (editCount !== undefined && (await records.get(id)).editCount !== editCount) {
    return { refusal: translate("billing.edit.overtaken") };
  }
  try {
    return { refusal: null, answer: await write() };
  } catch (error) {
    // It may be changed by now, and the next try must not take that for a colleague's work.
    if (!wasNotDone(error)) openBills.patch(billId, { saved: { ...saved, editCount: undefined } });
    throw error;
  }
}

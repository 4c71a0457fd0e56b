import {
  type EditReturn,
  RETURN_REASON_OPTIONS,
  type ReturnResponse,
} from "#shared/commerce/sales-returns.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import type { Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { withRowChanges } from "#ui/kit/record/changes.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { furtherGoods } from "./further.ts";
import type { KeptTry } from "./once-write.ts";
import { useReadNow } from "./reads.ts";
import { askWhichDay } from "./right-day.ts";
import { useSaveOnce, useWrite } from "./writes.ts";

export const returnItemsOf = ({ data }: { data?: Page<ReturnResponse> | undefined }) => data?.items ?? [];

/** The invoices that can take a return. */
export const useReturnPickerInvoices = (search: string) =>
  useReadNow(api.returns.returnableInvoices, search ? { search: soughtText(search) } : {});

type NewReturn = Omit<Parameters<typeof api.returns.create>[0], "idempotencyKey">;

/** `agree` refuses where the return would come to something else than the screen says. */
export function useCreateReturn(agree: () => Promise<void>, kept?: KeptTry) {
  const platform = usePlatform();
  return useSaveOnce({
    async send(goods: NewReturn, idempotencyKey) {
      await agree();
      await askWhichDay(platform);
      return api.returns.create({ returnDate: businessToday(), ...goods, idempotencyKey });
    },
    about: ({ billId }) => `return of bill ${billId}`,
    kept,
    nameOf: ({ returnNumber }) => returnNumber,
    further: (saved, again) =>
      furtherGoods(
        "takeBack",
        saved.lines.map(({ billItemId: id, itemName: name, quantity }) => ({ id, name, quantity })),
        again.lines.map(({ billItemId: id, quantity }) => ({ id, quantity })),
      ),
    isOfBranch: true,
  });
}

const linesOf = ({ lines }: ReturnResponse) =>
  lines.map(({ billItemId, quantity }) => ({ billItemId, quantity: formatQty(quantity) }));

/** What another counter edited since the form was opened stays. */
export const useEditReturn = (agree: () => Promise<void>) =>
  useWrite(async ({ before, now }: { before: ReturnResponse; now: EditReturn }) => {
    await agree();
    const stored = await api.returns.get(before.id);
    const storedReason = RETURN_REASON_OPTIONS.find((option) => option === stored.reason);
    return api.returns.edit(before.id, {
      ...now,
      reason: (now.reason === before.reason && storedReason) || now.reason,
      note: now.note === before.note ? stored.note : now.note,
      lines: withRowChanges("billItemId", linesOf(stored), linesOf(before), now.lines),
    });
  });

/*
 * Asks for confirmation before a purchase return is voided or deleted, and carries it out. The
 * mode selects the texts, the shortest reason allowed and the API call, and askDeed gets all of
 * this as one description, including the function that does the work. The caller's `kept` object
 * is passed through as it is, so the typed reason belongs to the caller.
 */
import type { PurchaseReturnResponse } from "#shared/commerce/purchase-returns.ts";
import { api } from "#ui/api/endpoints.ts";
import { EarlierMonthNote } from "#ui/data/earlier-month.tsx";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";

/**
 * The keys of this object are also the type of `mode`, so a new mode needs an entry here and in
 * SHORTEST_REASON.
 */
const TEXTS = {
  void: {
    title: "purchaseReturns.voidTitle",
    body: "purchaseReturns.voidBody",
    confirm: "purchaseReturns.voidConfirm",
    done: "purchaseReturns.voided",
  },
  delete: {
    title: "purchaseReturns.deleteTitle",
    body: "purchaseReturns.deleteBody",
    confirm: "purchaseReturns.deleteConfirm",
    done: "purchaseReturns.deleted",
  },
} as const;

/** As the record of each has it. */
const SHORTEST_REASON = { void: 1, delete: 3 };

/** Takes a debit note back: it stays on record as voided, or leaves every list. `kept` is what was typed before. */
export function takeBackPurchaseReturn(
  { id, returnNumber, returnDate }: PurchaseReturnResponse,
  mode: keyof typeof TEXTS,
  kept: { text: string },
) {
  const texts = TEXTS[mode];
  const fill = (text: string) => fillPlaceholders(text, { number: returnNumber });
  const label = translate("purchaseReturns.voidReason");
  return askDeed({
    title: fill(translate(texts.title)),
    text: (
      <>
        <p>{fill(translate(texts.body))}</p>
        <EarlierMonthNote date={returnDate} />
      </>
    ),
    confirmLabel: translate(texts.confirm),
    asksReason: { label, shortest: SHORTEST_REASON[mode], longest: 200, kept },
    // Void takes the reason as a plain second argument, remove takes it inside an object. Both
    // calls are awaited, so a refusal rejects this function and reaches askDeed.
    run: async (reason) => {
      if (mode === "void") await api.purchaseReturns.void(id, reason);
      else await api.purchaseReturns.remove(id, { reason });
    },
    done: translate(texts.done),
    failed: "purchaseReturns.voidError",
    guide: "purchase-returns.list.void-confirm",
    dialogGuide: "purchase-returns.list.void-modal",
  });
}

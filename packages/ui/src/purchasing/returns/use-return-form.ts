/*
 * Backs the form for a purchase return, new or edited, with its draft, checks, saving and stock
 * figures. The opened values feed useDraft, the draft feeds useEditing, and the chosen lines are
 * derived from the quantities in the draft on each render. Sending picks the edit or the create
 * mutation, and a success leads to the page of the saved note. The returned object is the editing
 * form with a few members added and some replaced by stricter ones.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import {
  CreatePurchaseReturnSchema,
  type PurchaseReturnResponse,
  type ReturnableReceipt,
  type ReturnableReceiptLine,
} from "#shared/commerce/purchase-returns.ts";
import { sumPaise, toRupees } from "#shared/money/paise.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useWritesToAnotherBranch } from "#ui/data/branch-view.ts";
import { useToday } from "#ui/data/day.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { editOf, useCreatePurchaseReturn, useEditPurchaseReturn } from "#ui/data/purchasing-returns.ts";
import type { SaveWay } from "#ui/goods/lookups.ts";
import { fullName } from "#ui/goods/names-of.ts";
import { useModels } from "#ui/goods/use-models.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { fieldsOf } from "#ui/kit/record/fields.tsx";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { PURCHASE_RETURN_ROUTES } from "#ui/paths/purchasing.ts";
import { milliOrZero } from "../lines.ts";
import { lackOf } from "../texts.ts";
import { useTellOtherTotal } from "../use-tell-other-total.ts";
import { chosenLines, type OnHand, type ReturnQuantities } from "./quantities.ts";

export type PurchaseReturnForm = ReturnType<typeof usePurchaseReturnForm>;

/**
 * What the user can change. Quantities are keyed by the id of the receipt line; the other three
 * are plain field texts.
 */
interface ReturnValues {
  quantities: ReturnQuantities;
  returnDate: string;
  reason: string;
  note: string;
}

/**
 * A new return gives an empty object, so a line without an entry is one that was not chosen yet.
 */
const quantitiesOf = (edited: PurchaseReturnResponse | undefined): ReturnQuantities =>
  Object.fromEntries(
    edited?.lines.map((line) => [line.purchaseReceiptLineId, milliOrZero(line.quantity)]) ?? [],
  );

/** What the shop has of the goods of a delivery. Those of the edited note have left it already. */
function useOnHand({ lines }: ReturnableReceipt, gone: ReturnQuantities): OnHand {
  // Lines without an item are dropped and repeated items are asked for once, as one delivery may
  // hold the same item on several lines.
  const { data: items } = useItemLookup([...new Set(lines.flatMap(({ itemId }) => itemId ?? []))]);
  return new Map(
    [...(items?.values() ?? [])].flatMap(({ id, uom, trackInventory, currentStock }) => {
      // An item whose stock is not tracked or not known gets no entry in the map, which differs
      // from an entry with a stock of zero.
      if (!trackInventory || currentStock === null) return [];
      const back = lines.filter(({ itemId }) => itemId === id);
      // Adds back what the edited note took, over all lines of the item. With 5 in stock and two
      // lines that returned 2 and 1, the result is 8, the most that the edited note could now send
      // back. The sum is in bigint, hence 0n for a line not in the note.
      const stock = back.reduce(
        (sum, line) => sum + (gone[line.purchaseReceiptLineId] ?? 0n),
        milliOrZero(currentStock ?? "0"),
      );
      return [[id, { stock, unit: unitShortLabel(uom) }]];
    }),
  );
}

/** What goes back of a delivery and why, until it is issued. */
export function usePurchaseReturnForm(
  receipt: ReturnableReceipt,
  edited: PurchaseReturnResponse | undefined,
) {
  const navigate = useNavigate();
  const toast = useToast();
  const tellOtherTotal = useTellOtherTotal();
  // Fixed at the first render, so the starting values hold even if `edited` arrives anew.
  const [opened] = useState<ReturnValues>(() => ({
    quantities: quantitiesOf(edited),
    returnDate: edited?.returnDate ?? "",
    reason: edited?.reason ?? "",
    note: edited?.note ?? "",
  }));
  const [before] = useState(() => edited && editOf(edited));
  const today = useToday();
  // The first ten characters are the day. It is compared as text further down, which works only
  // because the year comes first, then month and day.
  const arrived = receipt.receivedAt.slice(0, 10);
  // The date of the edited note, or today for a new one. It fills the draft at the start and also
  // stands in for a date that was emptied.
  const usualDate = opened.returnDate || today;
  const draft = useDraft({ ...opened, returnDate: usualDate });
  const { quantities } = draft.values;
  // Gets the opened quantities and not those of the draft, so the stock shown does not move while
  // the user types.
  const onHand = useOnHand(receipt, opened.quantities);
  const modelOf = useModels(receipt.lines);
  const chosen = chosenLines(receipt, quantities);
  const create = useCreatePurchaseReturn();
  const edit = useEditPurchaseReturn();
  // An edit stays in the branch of its debit note.
  const isElsewhere = useWritesToAnotherBranch() && !edited;

  const form = useEditing<ReturnValues, PurchaseReturnResponse, SaveWay>(draft, {
    // In another branch nothing is reported as missing, because the error below already says why
    // the return cannot be made here.
    missing: () => (isElsewhere ? {} : lackOf(chosen.length === 0 && "goods")),
    // The day of the delivery itself passes, only an earlier one is refused. An emptied date is
    // checked as usualDate, the same one that send would use.
    check: ({ returnDate, reason }) => ({
      returnDate:
        (returnDate || usualDate) < arrived
          ? translate("purchaseReturns.beforeDelivery", { date: formatDayMonthYear(arrived) })
          : undefined,
      reason: reason.trim() === "" ? translate("common.required") : undefined,
    }),
    // Returns the promise of the mutation, so useEditing gets both the saved note and a failure.
    // The values come in as arguments, but the lines come from `chosen`.
    async send({ returnDate, reason, note }) {
      const input = {
        // Emptied, it is the one that stood there.
        returnDate: returnDate || usualDate,
        reason: reason.trim(),
        lines: chosen.map(({ line, quantity }) => ({
          purchaseReceiptLineId: line.purchaseReceiptLineId,
          quantity: quantityText(quantity),
        })),
      };
      const typedNote = note.trim();
      // Empty, it takes the stored note away.
      if (edited && before)
        return edit.mutateAsync({ id: edited.id, before, now: { ...input, note: typedNote } });
      // Only a new return names its delivery. A note left empty is omitted here, whereas an edit
      // sends it empty.
      const { purchaseReceiptId } = receipt;
      return create.mutateAsync({ ...input, ...(typedNote && { note: typedNote }), purchaseReceiptId });
    },
    failure: "purchaseReturns.saveError",
    // Compares the subtotal the server booked with the sum of the chosen lines on screen, then
    // returns the path to go to.
    done({ id, returnNumber, subtotal }) {
      toast({
        tone: "success",
        message: translate(edited ? "purchaseReturns.updated" : "purchaseReturns.saved"),
      });
      const shown = sumPaise(chosen.map(({ value }) => value));
      tellOtherTotal(returnNumber, subtotal, toRupees(shown));
      return PURCHASE_RETURN_ROUTES.open(id);
    },
  });

  // The order matters: the spread comes first, so that canSave and error below replace those of
  // the form. Saving also needs a reason, and the message about the other branch goes before any
  // error of the form.
  return {
    ...form,
    receipt,
    isEdit: edited !== undefined,
    onHand,
    // The model is looked up for the line; a line without a name shows a dash in its place.
    nameOf: (line: ReturnableReceiptLine) => fullName({ name: line.name ?? "-", model: modelOf(line) }),
    chosen,
    /** While the note is being issued, the screen shows what is in it. */
    setQuantities: (changed: ReturnQuantities) => form.isBusy || form.change({ quantities: changed }),
    field: fieldsOf({
      form,
      record: CreatePurchaseReturnSchema,
      // The label key is made from the field name, so each field shown through this needs a text
      // under purchaseReturns with the same name.
      textsOf: (name: string) => ({ label: translate(`purchaseReturns.${name}`) }),
    }),
    canSave: form.canSave && draft.values.reason.trim() !== "",
    error: isElsewhere ? translate("purchasing.otherBranch.return") : form.error,
    close: () => void navigate(PURCHASE_RETURN_ROUTES.list),
  };
}

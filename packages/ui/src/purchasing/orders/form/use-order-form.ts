import { useRef, useState } from "react";
import { flushSync } from "react-dom";
import { useNavigate } from "react-router";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import type { CreatePurchaseOrder, PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { branchOutOfSight } from "#ui/data/branch-view.ts";
import { useToday } from "#ui/data/day.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { useCreatePurchaseOrder, useSendPurchaseOrder, useUpdatePurchaseOrder } from "#ui/data/purchasing.ts";
import { isEarlierTry } from "#ui/data/writes.ts";
import type { SaveWay } from "#ui/goods/lookups.ts";
import { useGoodsSave } from "#ui/goods/use-goods-save.ts";
import { useTellLeftOut } from "#ui/goods/use-tell-left-out.ts";
import { sizeOfPack, withGoods } from "#ui/goods/with-goods.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useShownInList } from "#ui/kit/list/list-state.ts";
import { ask } from "#ui/kit/overlay/question.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { useIsGone } from "#ui/lib/is-gone.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { usePrint } from "#ui/printing/use-print.ts";
import { useLineEntry } from "#ui/purchasing/line-entry-bar.tsx";
import { isEditable } from "#ui/purchasing/statuses.ts";
import { useTellMissing } from "#ui/purchasing/use-tell-missing.ts";
import { PURCHASE_ORDER_LIST_ID } from "../columns.ts";
import { purchaseOrderPrintRef } from "../print-ref.ts";
import {
  draftOfOrder,
  lineOfItem,
  type OrderDraft,
  orderedLines,
  orderInput,
  type PoFormLine,
  wrongMember,
} from "./order-draft.ts";

export type OrderForm = ReturnType<typeof useOrderForm>;

/** What may have to be filled, by its name in the shop's field settings. */
const MEMBERS = {
  poDate: "poDate",
  shipTo: "shipTo",
  notes: "notesToSupplier",
  internalNotes: "internalNotes",
} as const;
type CheckedField = keyof typeof MEMBERS;
const CHECKED_FIELDS = Object.keys(MEMBERS) as CheckedField[];
const SHIP_TO_LENGTH = 200;

/** What stands in the form of an order, and its three ways to save. */
export function useOrderForm(order: PurchaseOrderResponse | undefined, start: OrderDraft) {
  const navigate = useNavigate();
  const toast = useToast();
  const isGone = useIsGone();
  const { print } = usePrint();
  const [opened] = useState(start);
  // Several scans may come before the screen is drawn again: each finds the lines as they are.
  const [drafts] = useState(() => createStore(() => opened));
  const typed = useStore(drafts);
  const today = useToday();
  // A date that nobody chose is that of the day on which the order is saved.
  const isDated = order !== undefined || typed.poDate !== opened.poDate;
  const draft = isDated ? typed : { ...typed, poDate: today };
  const [wasTried, setTried] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const fieldsRef = useRef<HTMLDivElement>(null);
  const create = useCreatePurchaseOrder();
  const update = useUpdatePurchaseOrder();
  const send = useSendPurchaseOrder();
  const rules = fieldRules(useFieldConfig("purchase_order").data);
  const isFrozen = order !== undefined && !isEditable(order);
  const leaveTo = useAskedDeparture(typed !== opened && !isBusy);
  const showInList = useShownInList(PURCHASE_ORDER_LIST_ID);
  const missing =
    (!draft.supplier && "supplier") || (orderedLines(draft.lines).length === 0 && "goods") || undefined;
  const canSave = !isFrozen && !isBusy && !missing;
  const tellMissing = useTellMissing(fieldsRef);
  const tellLeftOut = useTellLeftOut();

  const change = (changes: Partial<OrderDraft>) => drafts.setState(changes);
  // The same functions for good: a line is then drawn again only when it changes itself.
  const [{ changeLine, removeLine }] = useState(() => {
    const changeLines = (next: (lines: OrderDraft["lines"]) => OrderDraft["lines"]) =>
      drafts.setState(({ lines }) => ({ lines: next(lines) }));
    return {
      changeLine: (uid: string, changes: Partial<PoFormLine>) =>
        changeLines((lines) => lines.map((line) => (line.uid === uid ? { ...line, ...changes } : line))),
      removeLine: (uid: string) => changeLines((lines) => lines.filter((line) => line.uid !== uid)),
    };
  });
  const goods = useLineEntry({
    linesNow: () => drafts.getState().lines,
    setQuantity: (uid, quantity) => changeLine(uid, { quantity }),
    add(item, added) {
      drafts.setState(({ lines }) => ({ lines: withGoods(lines, item, added, () => lineOfItem(item)) }));
      return true;
    },
    sizeOf: sizeOfPack,
  });
  const isRequired = (field: CheckedField) =>
    field === "poDate" || (rules.isShown(field) && rules.isRequired(field));
  const faultOf = (field: CheckedField): string | undefined => {
    const text = draft[MEMBERS[field]].trim();
    if (isRequired(field) && text === "") return translate("common.required");
    // A saved address may come to more than an order takes.
    const isLong = field === "shipTo" && text.length > SHIP_TO_LENGTH;
    return isLong ? fillPlaceholders(translate("common.faults.tooLong"), { n: SHIP_TO_LENGTH }) : undefined;
  };

  async function write(way: SaveWay): Promise<void> {
    if (!draft.supplier) return;
    // Drawn at once, so that the first wrong field can take the focus.
    flushSync(() => setTried(true));
    const wrong = wrongLineText(draft.lines);
    setError(wrong);
    if (wrong || CHECKED_FIELDS.some(faultOf)) {
      fieldsRef.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus();
      return;
    }
    setBusy(true);
    try {
      const saved = await store(orderInput(draft, draft.supplier.id));
      if (!saved) return setBusy(false);
      const isEarlier = isEarlierTry(saved);
      const isSent = !isEarlier && way !== "draft" && (saved.status !== "draft" || (await issue(saved)));
      // Printing tells of its failure itself; the order is saved.
      if (isSent && way === "print") await print(purchaseOrderPrintRef(saved)).catch(() => {});
      // Whoever went on to a customer meanwhile stays there. Until the next screen is there the form stays busy: a
      // second press would order once more.
      if (isGone.current) return;
      tellLeftOut(saved.poNumber, draft.lines, drafts.getState().lines);
      // Where another branch is shown, the write itself has said so.
      if ((isSent || way === "draft") && !isEarlier && !branchOutOfSight()) {
        const message = fillPlaceholders(translate("common.savedAs"), { name: saved.poNumber });
        toast({ tone: "success", message });
      }
      if (!order) showInList(saved.poNumber, draft.supplier.name);
      leaveTo(isEarlier ? PURCHASE_ORDER_ROUTES.edit(saved.id) : PURCHASE_ORDER_ROUTES.list);
    } catch (failure) {
      // Where the order could not be read once more, no write has told of it.
      if (isGone.current) toast({ tone: "error", message: errorText(failure) });
      setError(errorText(failure, "purchasing.form.saveError"));
      setBusy(false);
    }
  }

  const save = useGoodsSave(
    goods,
    (way) => (canSave ? void write(way) : !isFrozen && tellMissing(missing)),
    isBusy,
  );

  /** Null when somebody else's items are not to be replaced. */
  async function store(input: CreatePurchaseOrder): Promise<PurchaseOrderResponse | null> {
    if (!order) return create.mutateAsync(input);
    const before = orderInput(opened, opened.supplier?.id ?? order.supplierId);
    const changes = changedFields(before, input);
    if (Object.keys(changes).length === 0) return order;
    if (changes.lines && !(await mayReplaceLines(order.id, [before, input]))) return null;
    return update.mutateAsync({ id: order.id, input: changes });
  }

  /** The order is saved: when it cannot be sent, it waits in the list as a draft. */
  const issue = ({ id, poNumber }: PurchaseOrderResponse) =>
    send.mutateAsync(id).then(
      () => true,
      (failure) => {
        const message = fillPlaceholders(translate("purchasing.form.notSent"), { number: poNumber });
        toast({ tone: "warning", message: `${message} ${errorText(failure)}` });
        return false;
      },
    );

  return {
    /** For the element around the fields. */
    fieldsRef,
    draft,
    change,
    changeLine,
    removeLine,
    goods,
    rules,
    /** What is wrong with a field, once someone has tried to save. */
    faultText: (field: CheckedField) => (wasTried ? faultOf(field) : undefined),
    wrongOf: (line: PoFormLine) => (wasTried && orderedLines([line]).length > 0 ? wrongMember(line) : null),
    isFrozen,
    isBusy,
    canSave,
    error,
    /** Answers false where nothing can be saved. */
    save,
    leave: () => void navigate(PURCHASE_ORDER_ROUTES.list),
  };
}

/**
 * Lines have no lasting ids: those of two people cannot be merged, so the other's are shown before they go. `known` are
 * those of before and our own, which are there already when only the answer to an earlier try was lost.
 */
async function mayReplaceLines(id: string, known: readonly CreatePurchaseOrder[]): Promise<boolean> {
  const now = await api.purchasing.get(id);
  const { lines } = orderInput(draftOfOrder(now, undefined), now.supplierId);
  if (known.some((ours) => !("lines" in changedFields({ lines: ours.lines }, { lines })))) return true;
  const goods = now.lines.map(
    ({ name, quantity, unit }) => `${formatQty(quantity)} ${unitShortLabel(unit)} ${name}`,
  );
  const choice = await ask({
    title: translate("purchasing.form.linesChanged.title"),
    text: fillPlaceholders(translate("purchasing.form.linesChanged.text"), { lines: goods.join(", ") }),
    choices: [
      { id: "save", label: translate("purchasing.form.linesChanged.save") },
      { id: "back", label: translate("purchasing.form.linesChanged.back") },
    ],
  });
  return choice === "save";
}

/** Names the first line that the server would refuse. */
function wrongLineText(lines: readonly PoFormLine[]): string | null {
  for (const line of orderedLines(lines)) {
    const member = wrongMember(line);
    if (!member) continue;
    const text = translate(`purchasing.form.wrongLine.${member}`);
    return fillPlaceholders(text, { number: lines.indexOf(line) + 1 });
  }
  return null;
}

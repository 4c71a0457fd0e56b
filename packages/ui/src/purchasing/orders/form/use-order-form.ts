import { useRef, useState } from "react";
import { flushSync } from "react-dom";
import { useNavigate } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { errorText } from "#ui/api/errors.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { useCreatePurchaseOrder, useSendPurchaseOrder, useUpdatePurchaseOrder } from "#ui/data/purchasing.ts";
import { useRequestKeys } from "#ui/data/request-key.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { usePrint } from "#ui/printing/use-print.ts";
import { addGoods } from "#ui/purchasing/lines.ts";
import { isEditable } from "#ui/purchasing/statuses.ts";
import { purchaseOrderPrintRef } from "../print-ref.ts";
import {
  lineOfItem,
  type OrderDraft,
  orderedLines,
  orderInput,
  type PoFormLine,
  wrongMember,
} from "./order-draft.ts";

type SaveMode = "draft" | "issue" | "print";
export type OrderForm = ReturnType<typeof useOrderForm>;

/** What may have to be filled, by its name in the shop's field settings. */
const MEMBERS = {
  poDate: "poDate",
  shipTo: "shipTo",
  notes: "notesToSupplier",
  internalNotes: "internalNotes",
} as const;
type CheckedField = keyof typeof MEMBERS;
const CHECKED_FIELDS: readonly CheckedField[] = ["poDate", "shipTo", "notes", "internalNotes"];

/** What stands in the form of an order, and its three ways to save. */
export function useOrderForm(order: PurchaseOrderResponse | undefined, start: OrderDraft) {
  const navigate = useNavigate();
  const toast = useToast();
  const { print } = usePrint();
  const [draft, setDraft] = useState(start);
  const [wasTried, setTried] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const fieldsRef = useRef<HTMLDivElement>(null);
  const { keyFor } = useRequestKeys();
  const create = useCreatePurchaseOrder();
  const update = useUpdatePurchaseOrder();
  const send = useSendPurchaseOrder();
  const rules = fieldRules(useFieldConfig("purchase_order").data);
  const isFrozen = order !== undefined && !isEditable(order);
  const canSave = !isFrozen && !isBusy && draft.supplier !== null && orderedLines(draft.lines).length > 0;

  const change = (changes: Partial<OrderDraft>) => setDraft((current) => ({ ...current, ...changes }));
  const changeLine = (uid: string, changes: Partial<PoFormLine>) =>
    setDraft((current) => ({
      ...current,
      lines: current.lines.map((line) => (line.uid === uid ? { ...line, ...changes } : line)),
    }));
  const isRequired = (field: CheckedField) =>
    field === "poDate" || (rules.isShown(field) && rules.isRequired(field));
  const isMissing = (field: CheckedField) => isRequired(field) && draft[MEMBERS[field]].trim() === "";

  async function save(mode: SaveMode): Promise<void> {
    if (!canSave || !draft.supplier) return;
    // Drawn at once, so that the first wrong field can take the focus.
    flushSync(() => setTried(true));
    const wrong = wrongLineText(draft.lines);
    setError(wrong);
    if (wrong || CHECKED_FIELDS.some(isMissing)) {
      fieldsRef.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus();
      return;
    }
    setBusy(true);
    const input = orderInput(draft, draft.supplier.id);
    try {
      const saved = order
        ? await update.mutateAsync({ id: order.id, input })
        : await create.mutateAsync({ ...input, idempotencyKey: keyFor(input) });
      if (mode !== "draft" && saved.status === "draft") await issue(saved);
      // Printing tells of its failure itself; the order is saved.
      if (mode === "print") await print(purchaseOrderPrintRef(saved)).catch(() => {});
      void navigate(PURCHASE_ORDER_ROUTES.list);
    } catch (failure) {
      setError(errorText(failure, "purchasing.form.saveError"));
      setBusy(false);
    }
  }

  /** The order is saved: when it cannot be sent, it waits in the list as a draft. */
  const issue = ({ id, poNumber }: PurchaseOrderResponse) =>
    send.mutateAsync(id).catch(() => {
      const message = fillPlaceholders(translate("purchasing.form.notSent"), { number: poNumber });
      toast({ tone: "warning", message });
    });

  return {
    /** For the element around the fields. */
    fieldsRef,
    draft,
    change,
    changeLine,
    removeLine: (uid: string) => change({ lines: draft.lines.filter((line) => line.uid !== uid) }),
    addItem(item: ItemWithCostResponse, quantity: string) {
      const { lines, ...added } = addGoods(draft.lines, item.id, quantity, () => lineOfItem(item));
      change({ lines });
      return added;
    },
    rules,
    /** "Required" under a field that was left empty, once someone has tried to save. */
    missingText: (field: CheckedField) =>
      wasTried && isMissing(field) ? translate("common.required") : undefined,
    isWrong: (line: PoFormLine, member: "quantity" | "requestedUnitCost") =>
      wasTried && orderedLines([line]).length > 0 && wrongMember(line) === member,
    isFrozen,
    isBusy,
    canSave,
    error,
    save,
    leave: () => void navigate(PURCHASE_ORDER_ROUTES.list),
  };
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

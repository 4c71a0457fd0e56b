import { useState } from "react";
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
import { usePrint } from "#ui/printing/use-print.ts";
import { addGoods } from "#ui/purchasing/lines.ts";
import { PURCHASE_ORDER_ROUTES } from "#ui/purchasing/routes.ts";
import { isEditable } from "#ui/purchasing/statuses.ts";
import { purchaseOrderPrintRef } from "../print-ref.ts";
import { lineOfItem, type OrderDraft, orderedLines, orderInput, type PoFormLine } from "./order-draft.ts";

export type SaveMode = "draft" | "issue" | "print";
export type OrderForm = ReturnType<typeof useOrderForm>;

const TEXT_FIELDS = { shipTo: "shipTo", notes: "notesToSupplier", internalNotes: "internalNotes" } as const;

/** What stands in the form of an order, and its three ways to save. */
export function useOrderForm(order: PurchaseOrderResponse | undefined, start: OrderDraft) {
  const navigate = useNavigate();
  const toast = useToast();
  const { print } = usePrint();
  const [draft, setDraft] = useState(start);
  const [wasTried, setTried] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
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
  const isMissing = (field: keyof typeof TEXT_FIELDS) =>
    rules.isShown(field) && rules.isRequired(field) && draft[TEXT_FIELDS[field]].trim() === "";

  async function save(mode: SaveMode): Promise<void> {
    if (!canSave || !draft.supplier) return;
    setTried(true);
    if (isMissing("shipTo") || isMissing("notes") || isMissing("internalNotes")) return;
    setError(null);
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
    missingText: (field: keyof typeof TEXT_FIELDS) =>
      wasTried && isMissing(field) ? translate("common.required") : undefined,
    isFrozen,
    isBusy,
    canSave,
    error,
    save,
    leave: () => void navigate(PURCHASE_ORDER_ROUTES.list),
  };
}

import { useState } from "react";
import { useNavigate } from "react-router";
import {
  type CreatePurchaseOrder,
  CreatePurchaseOrderSchema,
  type PurchaseOrderResponse,
} from "#shared/commerce/purchase-orders.ts";
import { quotedGstType } from "#shared/commerce/supplier-prices.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { branchOutOfSight } from "#ui/data/branch-view.ts";
import { useToday } from "#ui/data/day.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { isEarlierTry } from "#ui/data/once-write.ts";
import { useCreatePurchaseOrder } from "#ui/data/purchasing.ts";
import { useUpdate, useWrite } from "#ui/data/writes.ts";
import { isUnreadable } from "#ui/goods/quantity-box.ts";
import { useGoodsEditing, useGoodsLines } from "#ui/goods/use-goods-editing.ts";
import { fillPlaceholders, findText, translate } from "#ui/i18n/translate.ts";
import { useShownInList } from "#ui/kit/list/list-state.ts";
import { agreesTo } from "#ui/kit/overlay/question.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { useDraft } from "#ui/kit/record/draft.ts";
import { fieldsOf } from "#ui/kit/record/fields.tsx";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { usePrint } from "#ui/printing/use-print.ts";
import { expectedTotals } from "#ui/purchasing/lines.ts";
import { isEditable } from "#ui/purchasing/statuses.ts";
import { usePurchaseTaxType } from "#ui/purchasing/tax-type.tsx";
import { lackOf } from "#ui/purchasing/texts.ts";
import { useQuotedCosts } from "#ui/purchasing/use-quoted-costs.ts";
import { PURCHASE_ORDERS } from "../list.tsx";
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

/** What may have to be filled. */
const CHECKED_FIELDS = ["poDate", "shipTo", "notesToSupplier", "internalNotes"] as const;
const GUIDE = "purchasing.purchase-order-form";
const GUIDES: Partial<Record<string, string>> = {
  ...{ poDate: "po-date", shipTo: "ship-to", notesToSupplier: "notes-supplier" },
  internalNotes: "notes-internal",
};
const SHIP_TO_LENGTH = 200;

interface SavedOrder {
  order: PurchaseOrderResponse;
  /** As far as it was to be. */
  isSent: boolean;
}

/** What stands in the form of an order, and its three ways to save. */
export function useOrderForm(order: PurchaseOrderResponse | undefined, start: OrderDraft) {
  const navigate = useNavigate();
  const toast = useToast();
  const { print } = usePrint();
  const [opened] = useState(start);
  const today = useToday();
  const create = useCreatePurchaseOrder();
  const update = useUpdate(api.purchasing.update);
  const send = useWrite(api.purchasing.send);
  const shopRules = fieldRules(useFieldConfig("purchase_order").data);
  /** The shop's field settings have a name of their own for one. */
  const nameIn = (field: string) => (field === "notesToSupplier" ? "notes" : field);
  const rules = {
    isShown: (field: string) => shopRules.isShown(nameIn(field)),
    isRequired: (field: string) => field === "poDate" || shopRules.isRequired(nameIn(field)),
  };
  const isFrozen = order !== undefined && !isEditable(order);
  const showInList = useShownInList(PURCHASE_ORDERS.id);

  function faultOf(values: OrderDraft, field: (typeof CHECKED_FIELDS)[number]): string | undefined {
    const text = values[field].trim();
    if (text === "" && rules.isShown(field) && rules.isRequired(field)) return translate("common.required");
    // A saved address may come to more than an order takes.
    const isLong = field === "shipTo" && text.length > SHIP_TO_LENGTH;
    return isLong ? translate("common.faults.tooLong", { n: SHIP_TO_LENGTH }) : undefined;
  }

  /** Null when somebody else's items are not to be replaced. */
  async function store(input: CreatePurchaseOrder, begun: OrderDraft): Promise<PurchaseOrderResponse | null> {
    if (!order) return create.mutateAsync(input);
    const before = orderInput(begun, begun.supplier?.id ?? order.supplierId);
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
        const message = translate("purchasing.form.notSent", { number: poNumber });
        toast({ tone: "warning", message: `${message} ${errorText(failure)}` });
        return false;
      },
    );

  // A date that nobody chose is that of the day on which the order is saved.
  const draft = useDraft(order ? opened : { ...opened, poDate: today });
  const { changeLines, ...goods } = useGoodsLines<PoFormLine, OrderDraft>(draft, {
    lineOf: lineOfItem,
    countsWhole: true,
  });
  const { supplier, poDate: date, lines } = draft.values;
  const { policy, effective: taxType } = usePurchaseTaxType({ date, supplier, chosen: null });
  // An order keeps the terms on which it was made, until it goes to somebody else.
  const madeAt = supplier?.id === order?.supplierId ? order?.lines[0]?.gstType : undefined;
  const gstType = madeAt ?? quotedGstType(policy, supplier);
  useQuotedCosts(lines, gstType, changeLines);
  const form = useGoodsEditing(
    draft,
    { entry: goods.entry, nameOf: (saved: SavedOrder) => saved.order.poNumber },
    {
      isLocked: isFrozen,
      missing: ({ supplier, lines }) =>
        lackOf((!supplier && "supplier") || (orderedLines(lines).length === 0 && "goods")),
      check: (draft) => ({
        ...Object.fromEntries(CHECKED_FIELDS.map((field) => [field, faultOf(draft, field)])),
        lines: wrongLineText(draft.lines),
      }),
      async send(draft, begun, way) {
        const saved = draft.supplier && (await store(orderInput(draft, draft.supplier.id), begun));
        if (!saved) return null;
        if (isEarlierTry(saved) || way === "draft") return { order: saved, isSent: way === "draft" };
        const isSent = saved.status !== "draft" || (await issue(saved));
        // Printing tells of its failure itself; the order is saved.
        if (isSent && way === "print") await print(purchaseOrderPrintRef(saved)).catch(() => {});
        return { order: saved, isSent };
      },
      failure: "purchasing.form.saveError",
      done({ order: saved, isSent }, { values }) {
        const isEarlier = isEarlierTry(saved);
        // Where another branch is shown, the write itself has said so.
        if (isSent && !isEarlier && !branchOutOfSight()) {
          const message = translate("common.savedAs", { name: saved.poNumber });
          toast({ tone: "success", message });
        }
        if (!order) showInList(saved.poNumber, values.supplier?.name);
        return isEarlier ? PURCHASE_ORDER_ROUTES.edit(saved.id) : PURCHASE_ORDER_ROUTES.list;
      },
    },
  );

  return {
    ...form,
    ...goods,
    rules,
    totals: expectedTotals(lines, gstType, taxType),
    /** The fields beside the goods by their names. */
    field: fieldsOf({
      form,
      rules,
      record: CreatePurchaseOrderSchema,
      textsOf: (name: string) => ({
        label: translate(`purchasing.form.${name}`),
        placeholder: findText(`purchasing.form.${name}Placeholder`),
        hint: findText(`purchasing.form.${name}Hint`),
        guide: `${GUIDE}.${GUIDES[name]}`,
      }),
    }),
    wrongOf: (line: PoFormLine) =>
      (form.isTried || isUnreadable(line.quantity)) && orderedLines([line]).length > 0
        ? wrongMember(line)
        : null,
    /** Why there cannot be so many of a line. */
    problemOf: (line: PoFormLine) =>
      wrongMember(line) === "quantity" ? (wrongLineText(form.values.lines, [line]) ?? null) : null,
    isFrozen,
    close: () => void navigate(PURCHASE_ORDER_ROUTES.list),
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
  return agreesTo({
    title: translate("purchasing.form.linesChanged.title"),
    text: translate("purchasing.form.linesChanged.text", { lines: goods.join(", ") }),
    yes: translate("purchasing.form.linesChanged.save"),
    no: translate("purchasing.form.linesChanged.back"),
  });
}

/** Names the first of these lines that the server would refuse. */
function wrongLineText(lines: readonly PoFormLine[], of = lines): string | undefined {
  for (const line of orderedLines(of)) {
    const member = wrongMember(line);
    if (!member) continue;
    const text = translate(`purchasing.form.wrongLine.${member}`);
    return fillPlaceholders(text, { number: lines.indexOf(line) + 1 });
  }
  return undefined;
}

import { useState } from "react";
import { useNavigate } from "react-router";
import {
  DEFAULT_HIDDEN_PURCHASE_RECEIPT_FIELDS,
  type PurchaseReceiptResponse,
  ReceivePurchaseOrderSchema,
} from "#shared/commerce/deliveries.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { quotedGstType } from "#shared/commerce/supplier-prices.ts";
import { api } from "#ui/api/endpoints.ts";
import { branchOutOfSight } from "#ui/data/branch-view.ts";
import { useToday } from "#ui/data/day.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { lookUpItems } from "#ui/data/items.ts";
import { useUsualTier } from "#ui/data/price-tiers.ts";
import { usePayForDelivery } from "#ui/data/purchasing.ts";
import { usePurchaseAttachmentUpload } from "#ui/data/purchasing-attachments.ts";
import { useRead } from "#ui/data/reads.ts";
import { agreesToOddPrices } from "#ui/goods/odd-prices.ts";
import { useGoodsEditing, useGoodsLines } from "#ui/goods/use-goods-editing.ts";
import { findText, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useBookedAccount } from "#ui/kit/payment/booked-account.ts";
import { useDraft } from "#ui/kit/record/draft.ts";
import { fieldsOf } from "#ui/kit/record/fields.tsx";
import { useIsGone } from "#ui/lib/is-gone.ts";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { expectedTotals } from "#ui/purchasing/lines.ts";
import { usePurchaseTaxType } from "#ui/purchasing/tax-type.tsx";
import { lackOf } from "#ui/purchasing/texts.ts";
import { useQuotedCosts } from "#ui/purchasing/use-quoted-costs.ts";
import { useTellOtherTotal } from "#ui/purchasing/use-tell-other-total.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useReceiveColumns, useReceivingPolicy } from "./columns.ts";
import {
  type DeliveryDraft,
  isWorthKeeping,
  lackingPapers,
  newDelivery,
  papersOf,
  proposedBy,
} from "./draft.ts";
import { useDeliveredGoods } from "./goods.ts";
import {
  countedOn,
  type ReceiptLineDraft,
  receiptLineFromItem,
  receiptLinesPayload,
  UNTOLD,
  withOwnCost,
  withoutOrder,
} from "./lines.ts";
import { isRepriced, oddPricesOf } from "./odd-prices.ts";
import { canBePaid, NO_PAYMENT, paymentOnDelivery } from "./payment.ts";
import { postedUnpaidText, useBringIn } from "./posting.ts";
import { askWhatArrived, counted, countedByHand, countedByScan } from "./scanned.ts";

const GUIDE = "purchasing.receive";

export type DeliveryForm = ReturnType<typeof useDeliveryForm>;

/** What stands in the form of a delivery, and when it can be posted. `order` is that of the page's address. */
export function useDeliveryForm(routeOrder: PurchaseOrderResponse | undefined) {
  const navigate = useNavigate();
  const toast = useToast();
  const isGone = useIsGone();
  const tellOtherTotal = useTellOtherTotal();
  const policy = useReceivingPolicy();
  const columns = useReceiveColumns();
  const rules = fieldRules(useFieldConfig("purchase_receipt").data, DEFAULT_HIDDEN_PURCHASE_RECEIPT_FIELDS);
  const usualTier = useUsualTier();
  const { db } = usePlatform();
  const canPay = usePermission("accounting.payable.pay") && policy.recordPaymentOnReceive;
  const upload = usePurchaseAttachmentUpload();

  const [opened] = useState(() => newDelivery(routeOrder ?? null));
  const draft = useDraft<DeliveryDraft>(
    // A date that nobody chose is that of the day on which the goods are posted.
    { ...opened, receivedAt: useToday() },
    {
      isWorth: (values) => isWorthKeeping(values, rules),
      keeps: {
        as: "delivery",
        // Whoever comes back without an order finds what was left last.
        isMeant: (left) => !routeOrder || left.order?.id === routeOrder.id,
        along: ["order"],
        blank: { lines: [UNTOLD], payment: NO_PAYMENT },
        restore: (values) => ({ ...values, files: [] }),
      },
    },
  );
  const { values, change, kept } = draft;
  const { order, supplier, payment, posted, lines } = values;
  const { changeLines, ...acts } = useGoodsLines<ReceiptLineDraft, DeliveryDraft>(draft, {
    lineOf: receiptLineFromItem,
    ready: countedByScan,
    typed: countedByHand,
    settled: (before, line) => counted(before, withOwnCost(before, line)),
  });
  const goods = useDeliveredGoods(lines, changeLines, columns.shown);
  const { isOrderCancelled, bringIn } = useBringIn(kept.tryOf("goods"));
  const accountOf = useBookedAccount("out");
  const pay = usePayForDelivery(kept.tryOf("payment"));

  const supplierId = order?.supplierId ?? supplier?.id;
  const taxType = usePurchaseTaxType({
    date: values.receivedAt,
    supplier: order ? { gstin: order.supplierGstin } : supplier,
    chosen: values.taxType,
  });
  // Ordered goods come at the supplier's terms of today too; until he is read, at those of the order.
  const orderedFrom = useRead(api.suppliers.get, order?.supplierId).data;
  const orderedAt = orderedFrom ? undefined : order?.lines[0]?.gstType;
  const gstType = orderedAt ?? quotedGstType(taxType.policy, order ? orderedFrom : supplier);
  useQuotedCosts(lines, gstType, changeLines);
  const totalOf = (of: readonly ReceiptLineDraft[]) => expectedTotals(of, gstType, taxType.effective).total;
  /** The till's own prices are read anew: the save key may be quicker than the list. */
  async function arePricesMeant(of: readonly ReceiptLineDraft[]) {
    const ids = of.filter(isRepriced).flatMap(({ itemId }) => itemId ?? []);
    const known = () =>
      new Map(of.flatMap((line) => goods.itemOf(line) ?? []).map((item) => [item.id, item]));
    const items = ids.length > 0 ? await lookUpItems({ ...db, supported: false }, ids).catch(known) : known();
    return agreesToOddPrices(
      oddPricesOf(of, items, { usualTierId: usualTier?.id, batchPricing: policy.batchPricing }),
    );
  }
  const isPaymentKnown = !payment.isOn || canBePaid(payment.amount);

  async function compareTotal({ id, receiptNumber: number }: PurchaseReceiptResponse, shown: string) {
    const { items } = await api.purchasing.listReceipts({ search: number });
    tellOtherTotal(number, items.find((receipt) => receipt.id === id)?.amountPayable ?? shown, shown);
  }

  const form = useGoodsEditing(
    draft,
    { entry: acts.entry, nameOf: ({ receiptNumber }: PurchaseReceiptResponse) => receiptNumber },
    {
      missing: () =>
        lackOf(
          (!supplierId && "supplier") || (!goods.hasGoods && "goods") || (!isPaymentKnown && "payment"),
        ) ?? (goods.isWrong ? {} : undefined),
      check: (delivery) => ({
        ...Object.fromEntries(
          lackingPapers(delivery, rules).map((field) => [field, translate("common.required")]),
        ),
        unitCost: goods.lacksCost ? translate("common.required") : undefined,
      }),
      async askFirst(delivery) {
        const arrived = await askWhatArrived(delivery, goods.modelOf);
        return arrived && (arrived.posted || (await arePricesMeant(arrived.lines))) ? arrived : null;
      },
      /** Brings the goods into the books, then the money handed over with them, then the papers: each of them once. */
      async send(delivery) {
        if (!supplierId) return null;
        const goodsIn = {
          ...papersOf(delivery, rules),
          supplierId,
          purchaseOrderId: order?.id ?? null,
          // Only batches can have a price of their own; the tick says no where the shop does not sell by them.
          lines: receiptLinesPayload(delivery.lines, policy.batchPricing && policy.keepOldPriceOnReceive),
        };
        // What was asked about last may be all that stood there.
        if (!posted && goodsIn.lines.length === 0) {
          toast({ tone: "warning", message: translate("purchasing.missing.goods") });
          return null;
        }
        const receipt = posted ?? (await bringIn(goodsIn, order));
        if (!receipt) return null;
        // Unanswered, the delivery's own page still shows what is owed.
        if (!posted && !goods.hasHiddenCosts)
          void compareTotal(receipt, totalOf(delivery.lines)).catch(() => {});
        change({ posted: receipt });
        if (payment.isOn) {
          const paidFromAccountId = accountOf(payment.method, null);
          const paid = { ...paymentOnDelivery(payment, receipt, goodsIn), paidFromAccountId };
          await pay.mutateAsync(paid).catch((failure) => {
            if (isGone.current) toast({ tone: "warning", message: postedUnpaidText(receipt) });
            throw failure;
          });
        }
        if (delivery.files.length > 0) {
          await upload(receipt.id, delivery.files).catch(() =>
            toast({ tone: "warning", message: translate("purchases.attachments.postedButUploadFailed") }),
          );
        }
        return receipt;
      },
      failure: "purchasing.receive.postError",
      done({ id, receiptNumber: name }) {
        // Where another branch is shown, the write itself has said where the goods are.
        if (!branchOutOfSight()) toast({ tone: "success", message: translate("common.savedAs", { name }) });
        return PURCHASE_ORDER_ROUTES.openPurchase(id);
      },
    },
  );

  return {
    ...form,
    ...acts,
    goods,
    columns,
    policy,
    rules,
    /** The papers' fields by their names. */
    field: fieldsOf({
      form,
      rules,
      record: ReceivePurchaseOrderSchema,
      textsOf: (name: string) => ({
        label: translate(`purchasing.receive.${name}`),
        placeholder: findText(`purchasing.receive.${name}Placeholder`),
        guide: `${GUIDE}.${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}`,
      }),
    }),
    taxType,
    canPay,
    /** The goods may turn out to have come without it. */
    mayLeaveOrder: !routeOrder || isOrderCancelled,
    /** Begins anew with what is outstanding on another order, or with nothing but what was counted. */
    adoptOrder(adopted: PurchaseOrderResponse | null) {
      const proposed = proposedBy(adopted);
      // What was to be posted on a cancelled order has all arrived.
      const arrived = withoutOrder(draft.now().lines, isOrderCancelled);
      change({
        ...(isOrderCancelled && orderedFrom && { supplier: orderedFrom }),
        order: adopted,
        lines: arrived.length > 0 ? countedOn(proposed, arrived) : proposed,
      });
    },
    /** As the supplier's invoice ends. */
    totalWithGst: taxType.effective === "no_gst" ? null : totalOf(lines),
    close: () => void navigate(PURCHASE_ORDER_ROUTES.list),
  };
}

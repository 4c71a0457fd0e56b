import { useEffect, useRef } from "react";
import { useSearchParams } from "react-router";
import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";
import { useBill } from "#ui/data/bills.ts";
import { useCustomer } from "#ui/data/customers.ts";
import { useEstimate } from "#ui/data/estimates.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { POS_CONVERT_PARAM, POS_DUPLICATE_PARAM, POS_EDIT_ESTIMATE_PARAM } from "#ui/paths/billing.ts";
import { billExtrasForm } from "../cart/extras.ts";
import { billPartyForm } from "../cart/party.ts";
import { cartLinesFromEstimate, cartLinesFromSaved } from "../cart/saved-lines.ts";
import type { PosDocType } from "../constants.ts";
import { type BillFields, billTabsStore } from "../tabs/store.ts";
import { savedCharges } from "./loaded-bill.ts";
import { useBillTabsReady } from "./use-handoff.ts";

/** A bill's discount as it was saved: an amount. */
const savedDiscount = ({ discountAmount }: { discountAmount: string }): BillFields =>
  Number(discountAmount) > 0 ? { cartDiscount: discountAmount, discountType: "flat" } : {};

type Outcome = readonly [tone: "success" | "error", text: TextKey];

/**
 * Does what a link to the counter asks for, says how it went and takes the parameters out of the address. The
 * work runs again until it has an outcome, and then no more: a second run would open the bill twice.
 */
function useLink(id: string | null, parameters: readonly string[], work: () => Outcome | null) {
  const toast = useToast();
  const [, setParams] = useSearchParams();
  const done = useRef<string | null>(null);

  useEffect(() => {
    if (id === null) done.current = null;
    if (id === done.current) return;
    const outcome = work();
    if (!outcome) return;
    done.current = id;
    const [tone, text] = outcome;
    toast({ tone, message: translate(text) });
    setParams(
      (params) => {
        for (const name of parameters) params.delete(name);
        return params;
      },
      { replace: true },
    );
  });
}

/** `?duplicate=ID`: the goods of an old bill on a new one. */
export function useDuplicateIntoCounter(): void {
  const [params] = useSearchParams();
  const id = params.get(POS_DUPLICATE_PARAM);
  const { data: bill, isError } = useBill(id);
  const ready = useBillTabsReady();

  useLink(id, [POS_DUPLICATE_PARAM], () => {
    if (isError) return ["error", "common.errorGeneric"];
    if (!bill || !ready) return null;
    const lines = cartLinesFromSaved(bill.items);
    if (!lines.length) return ["error", "billing.bills.duplicateEmpty"];
    const isOpen = billTabsStore.openBill({ lines, ...savedDiscount(bill) });
    return isOpen ? ["success", "billing.bills.duplicatedToCounter"] : ["error", "billing.tabs.tabLimit"];
  });
}

const fieldsOfEstimate = (estimate: EstimateDetailResponse): BillFields["passedOn"] => ({
  note: estimate.notes ?? "",
  document: {
    invoiceDate: estimate.estimateDate,
    dueDate: estimate.validUntil,
    terms: estimate.terms,
    poReference: estimate.poReference,
    showBankDetails: estimate.showBankDetails,
    bankAccountNumber: estimate.bankAccountNumber,
  },
});

/** `?convert=ID` and `?editEstimate=ID`: an estimate on the counter, to bill it or to change it. */
export function useEstimateIntoCounter(setDocType: (docType: PosDocType) => void): void {
  const [params] = useSearchParams();
  const edited = params.get(POS_EDIT_ESTIMATE_PARAM);
  const id = params.get(POS_CONVERT_PARAM) ?? edited;
  const { data: estimate, isError } = useEstimate(id);
  const customer = useCustomer(estimate?.customerId);
  const isCustomerSettled = !estimate?.customerId || customer.isSuccess || customer.isError;
  const ready = useBillTabsReady();

  useLink(id, [POS_CONVERT_PARAM, POS_EDIT_ESTIMATE_PARAM], () => {
    if (isError) return ["error", "common.errorGeneric"];
    if (!estimate || !ready || !isCustomerSettled) return null;
    const lines = cartLinesFromEstimate(estimate.items);
    if (!lines.length) return ["error", "estimates.list.convertEmpty"];

    const isOpen = billTabsStore.openBill({
      lines,
      customer: customer.data ?? null,
      salespersonId: estimate.salespersonId ?? "",
      charges: savedCharges(estimate),
      details: { party: billPartyForm(estimate), extras: billExtrasForm(estimate) },
      estimate: edited
        ? {
            id: estimate.id,
            purpose: "edit",
            number: estimate.estimateNumber,
            validUntil: estimate.validUntil,
          }
        : { id: estimate.id, purpose: "convert" },
      ...(edited && { passedOn: fieldsOfEstimate(estimate) }),
      ...savedDiscount(estimate),
    });
    if (!isOpen) return ["error", "billing.tabs.tabLimit"];
    setDocType(edited ? "estimate" : "invoice");
    return ["success", edited ? "estimates.list.editingAtCounter" : "estimates.list.convertingAtCounter"];
  });
}

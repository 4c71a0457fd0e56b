import { useEffect } from "react";
import { useNavigate, useParams } from "react-router";
import type { BillEditBlock } from "#shared/commerce/bill-edits.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { useBill, useBillEditability } from "#ui/data/bills.ts";
import { useCustomer } from "#ui/data/customers.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import type { BillHandoff } from "./handoff.ts";
import { billTabFromDraft, billTabFromIssued } from "./loaded-bill.ts";
import { BILLING_SCREEN_PATHS, useNewBill } from "./new-bill.ts";

const BILL_EDIT_BLOCK_TEXTS: Readonly<Record<BillEditBlock, TextKey>> = {
  disabled: "billing.edit.blocked.disabled",
  "not-issued": "billing.edit.blocked.notIssued",
  voided: "billing.edit.blocked.voided",
  "has-return": "billing.edit.blocked.hasReturn",
  "outside-window": "billing.edit.blocked.outsideWindow",
  paid: "billing.edit.blocked.paid",
};

/** Opens a saved draft on the shop's billing screen. */
export function OpenDraftFromRoute() {
  const bill = useBill(useParams().id);
  const isDraft = bill.data?.status === "draft";
  useHandOver(isDraft ? bill.data : undefined, billTabFromDraft);

  if (bill.isError) return <Refusal text="billing.draft.openFailed" guide="billing.draft.back-to-list" />;
  if (bill.data && !isDraft) {
    return <Refusal text="billing.draft.notADraft" guide="billing.draft.back-to-list" />;
  }
  return <Waiting />;
}

/** Opens an issued bill on the shop's billing screen, to correct it. */
export function OpenEditFromRoute() {
  const { id } = useParams();
  const bill = useBill(id);
  const editability = useBillEditability(id);
  // An answer from the cache may have been overtaken: only one that was read now opens the bill.
  const verdict = editability.isFetchedAfterMount ? editability.data : undefined;
  const block = verdict?.blockedReason;
  useHandOver(verdict && !block ? bill.data : undefined, billTabFromIssued);

  if (block) return <Refusal text={BILL_EDIT_BLOCK_TEXTS[block]} guide="billing.edit.back-to-list" />;
  if (bill.isError || editability.isError) {
    return <Refusal text="billing.edit.openFailed" guide="billing.edit.back-to-list" />;
  }
  return <Waiting />;
}

/** Waits for the bill's customer, who may be gone, and leaves for the billing screen. */
function useHandOver(bill: BillDetailResponse | undefined, handoffFrom: typeof billTabFromDraft) {
  const navigate = useNavigate();
  const { enableRoundOff } = useBillingPolicy();
  const { defaultScreen } = useNewBill();
  const customer = useCustomer(bill?.customerId);
  const isSettled = !bill?.customerId || customer.isSuccess || customer.isError;

  useEffect(() => {
    if (!bill || !isSettled) return;
    const roundOff = enableRoundOff && !bill.roundOffWaived;
    const billHandoff: BillHandoff = handoffFrom(bill, customer.data ?? null, roundOff);
    void navigate(BILLING_SCREEN_PATHS[defaultScreen], { replace: true, state: { billHandoff } });
  }, [bill, isSettled, customer.data, enableRoundOff, defaultScreen, handoffFrom, navigate]);
}

const Waiting = () => (
  <div aria-busy="true" className="grid h-full place-items-center">
    <Spinner />
  </div>
);

function Refusal({ text, guide }: { text: TextKey; guide: string }) {
  const navigate = useNavigate();
  return (
    <div className="flex h-full flex-col items-center justify-center gap-3">
      <p className="text-ink-2">{translate(text)}</p>
      <Button variant="ghost" onClick={() => void navigate(BILLING_ROUTES.bills)} {...guideId(guide)}>
        {translate("billing.draft.backToList")}
      </Button>
    </div>
  );
}

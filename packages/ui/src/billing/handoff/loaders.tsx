import { useEffect, useState } from "react";
import { useNavigate, useParams } from "react-router";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { useBill, useBillEditability, useIsLockedDraft } from "#ui/data/bills.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { openBills } from "../open-bill/store.ts";
import { useOpenBillsReady } from "../open-bill/use-open-bill.ts";
import { Coming } from "./coming.tsx";
import { BILL_EDIT_BLOCK_TEXTS } from "./edit-blocks.ts";
import { contentOfDraft, contentOfIssued } from "./loaded-bill.ts";
import { BILLING_SCREEN_PATHS, useNewBill } from "./new-bill.ts";
import { useKnownOf } from "./use-saved-document.ts";

/** Opens a saved draft on the shop's billing screen. */
export function OpenDraftFromRoute() {
  const bill = useBill(useParams().id);
  const isDraft = bill.data?.status === "draft";
  const draft = isDraft ? bill.data : undefined;
  const isLocked = useIsLockedDraft(draft);
  const problem = useOpening(draft, contentOfDraft, isLocked === false);

  if (bill.isError || problem === "unread") {
    return <Refusal text="billing.draft.openFailed" guide="billing.draft.back-to-list" />;
  }
  if (bill.data && !isDraft) {
    return <Refusal text="billing.draft.notADraft" guide="billing.draft.back-to-list" />;
  }
  if (isLocked) return <Refusal text="billing.draft.ofColleague" guide="billing.draft.back-to-list" />;
  return problem ? (
    <Refusal text="billing.tabs.tabLimit" guide="billing.draft.back-to-list" />
  ) : (
    <Coming text="billing.draft.opening" />
  );
}

/** Opens an issued bill on the shop's billing screen, to correct it. */
export function OpenEditFromRoute() {
  const { id } = useParams();
  const bill = useBill(id);
  const editability = useBillEditability(id);
  // An answer from the cache may have been overtaken: only one that was read now opens the bill.
  const verdict = editability.isFetchedAfterMount ? editability.data : undefined;
  const block = verdict?.blockedReason;
  const problem = useOpening(verdict && !block ? bill.data : undefined, contentOfIssued);

  if (block) return <Refusal text={BILL_EDIT_BLOCK_TEXTS[block]} guide="billing.edit.back-to-list" />;
  if (bill.isError || editability.isError || problem === "unread") {
    return <Refusal text="billing.edit.openFailed" guide="billing.edit.back-to-list" />;
  }
  return problem ? (
    <Refusal text="billing.tabs.tabLimit" guide="billing.edit.back-to-list" />
  ) : (
    <Coming text="billing.draft.opening" />
  );
}

/** Puts the bill among the open ones as soon as all of it is known, and leaves for its screen. */
function useOpening(
  bill: BillDetailResponse | undefined,
  contentFrom: typeof contentOfDraft | typeof contentOfIssued,
  mayOpen = true,
) {
  const navigate = useNavigate();
  const { defaultScreen } = useNewBill();
  const isReady = useOpenBillsReady();
  const { known, error } = useKnownOf(bill);
  const [isFull, setFull] = useState(false);

  useEffect(() => {
    if (!bill || !known || !isReady || !mayOpen) return;
    const id = openBills.open(contentFrom(bill, known, known.catalogue), defaultScreen);
    const opened = openBills.find(id ?? "");
    if (opened) void navigate(BILLING_SCREEN_PATHS[opened.screen], { replace: true });
    else setFull(true);
  }, [bill, known, isReady, mayOpen, defaultScreen, contentFrom, navigate]);
  return error ? "unread" : isFull ? "full" : null;
}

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

/*
 * Turns the address of a saved bill into an open bill on the billing screen. Both routes read the
 * bill, decide whether it may be opened, and pass it to `useOpening` only then; that hook waits
 * for the remaining data, puts the bill into the store and navigates away. Until this happens
 * `Opening` shows that the bill is coming, or why it will not. A withheld bill is passed as
 * undefined, so the hooks still run in the same order on each render.
 */
import { useEffect, useState } from "react";
import { useNavigate, useParams } from "react-router";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { api } from "#ui/api/endpoints.ts";
import { useBill, useIsLockedDraft } from "#ui/data/bills.ts";
import { useReadNow } from "#ui/data/reads.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { useWayToSetting } from "#ui/session/use-way-to-setting.ts";
import { openBills } from "../sale/store.ts";
import { useOpenBillsReady } from "../sale/use-open-bill.ts";
import { Coming } from "./coming.tsx";
import { BILL_EDIT_BLOCK_TEXTS, SETTINGS_OF_BLOCKS } from "./edit-blocks.ts";
import { contentOfDraft, contentOfIssued } from "./loaded-bill.ts";
import { BILLING_SCREEN_PATHS, useNewBill } from "./new-bill.ts";
import { useKnownOf } from "./use-saved-document.ts";

/** Opens a saved draft on the shop's billing screen. */
export function OpenDraftFromRoute() {
  const bill = useBill(useParams().id);
  // This is also false while the bill is loading, which is why the refusal below asks for
  // `bill.data` as well.
  const isDraft = bill.data?.status === "draft";
  const draft = isDraft ? bill.data : undefined;
  const isLocked = useIsLockedDraft(draft);
  // Only a definite false lets the draft open. As long as it is not known whose draft it is, the
  // page keeps waiting and neither opens nor refuses.
  const problem = useOpening(draft, contentOfDraft, isLocked === false);

  let refusal: TextKey | null = null;
  if (bill.isError || problem === "unread") refusal = "billing.draft.openFailed";
  else if (bill.data && !isDraft) refusal = "billing.draft.notADraft";
  else if (isLocked) refusal = "billing.draft.ofColleague";
  else if (problem === "full") refusal = "billing.tabs.tabLimit";
  return <Opening refusal={refusal} guide="billing.draft.back-to-list" />;
}

/** Opens an issued bill on the shop's billing screen, to correct it. */
export function OpenEditFromRoute() {
  const { id } = useParams();
  const bill = useBill(id);
  const editability = useReadNow(api.bills.editability, id);
  // An answer from the cache may have been overtaken: only one that was read now opens the bill.
  const verdict = editability.isFetchedAfterMount ? editability.data : undefined;
  const block = verdict?.blockedReason;
  // The bill is held back until a fresh verdict is there and names no block. Bill data from the
  // cache alone therefore opens nothing.
  const problem = useOpening(verdict && !block ? bill.data : undefined, contentOfIssued);

  let refusal: TextKey | null = null;
  // A block comes first, because it tells the user more than a general failure to read.
  if (block) refusal = BILL_EDIT_BLOCK_TEXTS[block];
  else if (bill.isError || editability.isError || problem === "unread") refusal = "billing.edit.openFailed";
  else if (problem === "full") refusal = "billing.tabs.tabLimit";
  // Only some blocks can be lifted by a setting; for the others this stays undefined and no button
  // is offered.
  const setting = block ? SETTINGS_OF_BLOCKS[block] : undefined;
  return <Opening refusal={refusal} setting={setting} guide="billing.edit.back-to-list" />;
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
    // Each of these arrives on its own, so the effect runs again as they change and acts once all
    // are there. Opening earlier would build the bill without its customer, prices or items.
    if (!bill || !known || !isReady || !mayOpen) return;
    const id = openBills.open(contentFrom(bill, known, known.catalogue), defaultScreen);
    const opened = openBills.find(id ?? "");
    // The path comes from the screen the opened bill is on, not from the default one. Replacing
    // the entry keeps the Back button from returning to this address, which would open the bill
    // again. If no opened bill is found, the tab limit is reported.
    if (opened) void navigate(BILLING_SCREEN_PATHS[opened.screen], { replace: true });
    else setFull(true);
  }, [bill, known, isReady, mayOpen, defaultScreen, contentFrom, navigate]);
  // The error is that of reading the items. A customer who cannot be read does not stop the bill.
  return error ? "unread" : isFull ? "full" : null;
}

interface OpeningProps {
  /** Why it cannot be opened. */
  refusal: TextKey | null;
  /** What would have to be changed for it. */
  setting?: TextKey | undefined;
  guide: string;
}

function Opening({ refusal, setting, guide }: OpeningProps) {
  const navigate = useNavigate();
  const wayToSetting = useWayToSetting();
  if (!refusal) return <Coming text="billing.draft.opening" />;
  // The way to the setting is shown only if the block has one and this user has a way to it; the
  // way back to the list is offered with every refusal.
  return (
    <div className="flex h-full flex-col items-center justify-center gap-3">
      <p className="text-ink-2">{translate(refusal)}</p>
      <Button variant="ghost" onClick={() => void navigate(BILLING_ROUTES.bills)} guide={guide}>
        {translate("billing.draft.backToList")}
      </Button>
      {setting && wayToSetting && (
        <Button
          variant="ghost"
          onClick={() => wayToSetting("billing", translate(setting))}
          guide="billing.edit.allow"
        >
          {translate("common.allowEditing")}
        </Button>
      )}
    </div>
  );
}

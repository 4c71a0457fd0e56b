import { useCallback } from "react";
import { useNavigate } from "react-router";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { useMe } from "#ui/session/me.ts";
import { useMayOpen } from "#ui/session/places.ts";
import type { PosDocType } from "../constants.ts";
import { isHandedOver } from "../hand-over/hand-over.ts";
import { discardQuestion } from "../sale/discard-question.ts";
import { type BillingScreen, isEmptyBill, issuedOf } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";
import { useOwnDocTypes } from "../sale/use-doc-types.ts";

export const BILLING_SCREEN_PATHS = {
  pos: BILLING_ROUTES.pos,
  quick: BILLING_ROUTES.quickPos,
  invoice: BILLING_ROUTES.invoice,
} as const satisfies Record<BillingScreen, string>;

/** A bill that nobody could find again, or that must not be mixed with the next one, goes only when somebody says so. */
async function mayLayAside(screen: BillingScreen, hasStrip: boolean): Promise<boolean> {
  const bill = openBills.frontOn(screen);
  // What is being saved ends by itself.
  if (!bill || isEmptyBill(bill) || isHandedOver(bill.id) || (hasStrip && !issuedOf(bill))) return true;
  const { title, text, confirm } = discardQuestion(bill);
  const choice = await ask({
    title,
    text,
    choices: [
      { id: "discard", label: confirm, loses: true },
      { id: "keep", label: translate("common.cancel") },
    ],
  });
  if (choice === "discard") openBills.clear(bill.id);
  return choice === "discard";
}

/** Opens new bills: on the screen that the shop bills on, or on another. What was open there is put on hold. */
export function useNewBill() {
  const navigate = useNavigate();
  const toast = useToast();
  const docTypes = useOwnDocTypes();
  const [usual] = docTypes;
  const canBill = useMayOpen(BILLING_ROUTES.pos);
  const tenantId = useMe().data?.tenantId;
  const { defaultBillingScreen, showPosTabs } = useSettings().billing;

  const newBillOn = useCallback(
    async (screen: BillingScreen, docType = usual) => {
      if (!docType || !tenantId) return;
      // The place itself says why it is closed.
      if (!canBill) return void navigate(BILLING_SCREEN_PATHS[screen]);
      openBills.adoptTenant(tenantId);
      if (!(await mayLayAside(screen, showPosTabs))) return;
      if (!openBills.begin(screen, docType)) {
        toast({ tone: "error", message: translate("billing.tabs.tabLimit") });
      }
      void navigate(BILLING_SCREEN_PATHS[screen]);
    },
    [usual, canBill, tenantId, showPosTabs, navigate, toast],
  );
  const newBill = useCallback(() => void newBillOn(defaultBillingScreen), [newBillOn, defaultBillingScreen]);
  const canMake = (docType: PosDocType) => canBill && docTypes.includes(docType);
  const hasRight = usual !== undefined;
  /** Whoever may make nothing but estimates is not promised a bill. */
  const label = translate(usual === "estimate" ? "billing.invoice.estimateTitle" : "nav.newBill");
  return {
    ...{ hasRight, canBill: canBill && hasRight, canMake, label },
    ...{ defaultScreen: defaultBillingScreen, newBill, newBillOn },
  };
}

import type { ReactNode } from "react";
import type { BillingSidebarScreen } from "#ui/data/billing-sidebar.ts";
import { useCustomFields } from "#ui/data/custom-fields.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { usePriceTiers } from "#ui/data/price-tiers.ts";
import { useBillingSidebarPref } from "#ui/frame/billing-sidebar.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import type { PosDocType } from "../constants.ts";
import { Coming } from "../opening/coming.tsx";
import "../rows/cart.css";

interface BillingFrameProps {
  title: TextKey;
  sidebar: BillingSidebarScreen;
  docType: PosDocType;
  /** What was asked for and is still being read: until it is there, no key may reach the bill in front. */
  coming?: TextKey | null;
  children: ReactNode;
}

/** The window around a bill, on each of the billing screens. */
export function BillingFrame({ title, sidebar, docType, coming = null, children }: BillingFrameProps) {
  useHideBanners();
  useRouteSidebarDefault(true);
  useBillingSidebarPref(docType === "estimate" ? "estimate" : sidebar);
  usePageHeader({ title: translate(title), hideChrome: true });

  // They say which fields a bill has. None may come or go under the hand.
  const fields = [useFieldConfig("bill"), useCustomFields("bill_line")];
  const isSettled = fields.every(({ isFetched, failureCount }) => isFetched || failureCount > 0);
  // What is scanned before would keep the price of another tier.
  const hasPrices = !usePriceTiers().isPending;
  return (
    <div
      className={classList(
        "flex min-h-0 flex-1 flex-col",
        !isSettled && "appear [animation-duration:1s] [animation-timing-function:step-end]",
      )}
    >
      {coming ? <Coming text={coming} /> : hasPrices && children}
    </div>
  );
}

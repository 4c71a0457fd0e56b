import type { ReactNode } from "react";
import { errorText } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { OfflineBanner } from "#ui/kit/theme/connection.tsx";
import type { OfferedActions } from "../use-bill-actions.tsx";
import { CancelledBillBanner } from "./cancelled-banner.tsx";
import { BillReturnsBanner } from "./returns.tsx";
import type { ShownBill } from "./use-bill-detail.ts";

interface DetailBannersProps {
  shown: ShownBill;
  stale: boolean;
  actions: OfferedActions;
  onShowReturns: () => void;
}

/** What to know before the bill itself: an old copy, cancelled, goods came back. */
export function DetailBanners({ shown, stale, actions, onShowReturns }: DetailBannersProps) {
  return (
    <>
      {stale && <OfflineBanner message={translate("billing.bills.offlineDetailNotice")} />}
      <CancelledBillBanner bill={shown.bill} restore={actions.restore} isOffline={stale} />
      <BillReturnsBanner returns={shown.returns} onShow={onShowReturns} />
    </>
  );
}

/** Stands in the place of a bill that is not there yet, or cannot be read. */
export function DetailPending({ error }: { error: Error | null }): ReactNode {
  if (error) {
    return (
      <p role="alert" className="p-4 text-danger-ink">
        {errorText(error)}
      </p>
    );
  }
  return (
    <div className="flex flex-1 animate-[appear_1ms_300ms_backwards] items-center justify-center">
      <Spinner size="lg" />
    </div>
  );
}

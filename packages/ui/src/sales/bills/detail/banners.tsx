import { translate } from "#ui/i18n/translate.ts";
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

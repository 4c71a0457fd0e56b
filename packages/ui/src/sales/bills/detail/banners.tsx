import { isForbiddenError } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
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
      {shown.returnsUnread?.error && !isForbiddenError(shown.returnsUnread.error) && (
        <LoadFailed
          error={shown.returnsUnread.error}
          refetch={shown.returnsUnread.refetch}
          title={translate("billing.bills.returnsUnread")}
        />
      )}
      <BillReturnsBanner returns={shown.returns} onShow={onShowReturns} />
    </>
  );
}

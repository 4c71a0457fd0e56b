import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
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
      <BillReturnsBanner returns={shown.returns} onShow={onShowReturns} />
    </>
  );
}

interface DetailPendingProps {
  error: Error | null;
  /** Asks for the record once more after an error. */
  refetch?: () => unknown;
}

/** Stands in the place of a record that is not there yet, or cannot be read. */
export function DetailPending({ error, refetch }: DetailPendingProps): ReactNode {
  if (error && refetch) return <LoadFailed error={error} refetch={refetch} />;
  return (
    <div className="flex flex-1 animate-[appear_1ms_300ms_backwards] items-center justify-center">
      <Spinner size="lg" />
    </div>
  );
}

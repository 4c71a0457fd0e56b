/*
 * Stacks the notices that stand above an open bill, in a fixed order: old copy, cancellation,
 * returns that could not be read, returns that exist. Each one decides from the bill's state
 * whether it appears, so several can show at once or none. The drawer and the modal both draw this
 * stack and hand in the same kind of data: the bill as read, whether it is stale, and the actions
 * offered for it.
 */
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { isForbiddenError } from "#ui/api/errors.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";
import { NeedsConnection, OfflineBanner } from "#ui/kit/theme/connection.tsx";
import { formatMoment } from "#ui/lib/date-format.ts";
import type { OfferedActions } from "../use-bill-actions.tsx";
import { BillReturnsBanner } from "./returns.tsx";
import type { ShownBill } from "./use-bill-detail.ts";

interface DetailBannersProps {
  shown: ShownBill;
  stale: boolean;
  /**
   * Of these only `restore` is used here, inside the notice of cancellation.
   */
  actions: OfferedActions;
  onShowReturns: () => void;
}

/** What to know before the bill itself: an old copy, cancelled, goods came back. */
export function DetailBanners({ shown, stale, actions, onShowReturns }: DetailBannersProps) {
  // A refusal for lack of rights is left out on purpose: the retry offered with the other errors
  // would only be refused again. The bill stays readable either way, since a failure to read its
  // returns is reported here and not as a failure of the whole bill.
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

interface CancelledBillBannerProps {
  bill: BillDetailResponse;
  /**
   * Undefined when restoring is not offered; the notice then explains the cancellation without a
   * button.
   */
  restore: MenuAction | undefined;
  isOffline: boolean;
}

/** Why a bill is cancelled, and the way back. */
function CancelledBillBanner({ bill, restore, isOffline }: CancelledBillBannerProps) {
  const { status, voidedAt, voidReason, voidedByName } = bill;
  // The status alone decides. A reason or a moment of cancellation on a bill with another status
  // shows nothing.
  if (status !== "voided") return null;
  // `||` rather than `??`, so that an empty reason also gets the fallback text.
  const reason = voidReason || translate("billing.bills.cancelledNoReason");
  // The moment and the name are each left out when missing, while the reason line always has text.
  return (
    <section
      className="grid flex-none gap-1 border-b border-line bg-danger-soft px-4 py-2"
      {...guideId("billing.bills.cancelled-banner")}
    >
      <div className="flex justify-between gap-3 text-danger-ink">
        <b className="font-semibold">{translate("billing.bills.cancelledBannerTitle")}</b>
        {voidedAt && <span className="text-label">{formatMoment(voidedAt)}</span>}
      </div>
      <p>
        {translate("words.reason")}: {reason}
        {voidedByName && ` · ${voidedByName}`}
      </p>
      <p className="text-label text-ink-2">{translate("billing.bills.cancelledLocked")}</p>
      {restore && (
        <NeedsConnection active={isOffline}>
          <Button
            variant="ghost"
            className="mt-1 justify-self-start"
            icon="restore"
            onClick={restore.onSelect}
            guide="billing.bills.restore-btn"
          >
            {restore.label}
          </Button>
        </NeedsConnection>
      )}
    </section>
  );
}

/*
 * Shows the goods that came back on a bill in two places: a strip above it and a section within
 * it. Both get the same list of returns, but the strip leaves voided ones out, while the section
 * still shows them struck through. Neither counts them in its total. The strip's button calls
 * onShow, and the section carries the id by which it can be found and scrolled to.
 */
import { Link } from "react-router";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { RETURN_VOIDED_STATUS } from "#shared/documents/settlement.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatQty, formatRupees, sumAmountsExact } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { RETURN_ROUTES } from "#ui/paths/sales.ts";
import { ReturnStatusPill } from "#ui/sales/returns/status-pill.tsx";

/** The id of the section that the strip above a bill leads to. */
export const BILL_RETURNS_SECTION_ID = "bill-returns-section";

/**
 * The one test for a voided return, shared by strip, section and card, so that they agree on which
 * returns count.
 */
const isVoided = ({ status }: ReturnResponse) => status === RETURN_VOIDED_STATUS;
/**
 * Gives the sum without a sign; the callers put the minus before it. Pass it live returns alone,
 * as it does no filtering.
 */
const totalOf = (returns: readonly ReturnResponse[]) =>
  formatRupees(sumAmountsExact(...returns.map(({ total }) => total)));

/** Says at the top of a bill that goods came back. */
export function BillReturnsBanner(props: { returns: readonly ReturnResponse[]; onShow: () => void }) {
  // If every return was voided, nothing came back after all and the strip stays away.
  const live = props.returns.filter((goods) => !isVoided(goods));
  if (live.length === 0) return null;
  // The strip has room for two links. With returns of 100, 50 and 25 it counts three, shows
  // -₹175.00, links the first two and ends in "+1".
  const count =
    live.length === 1
      ? translate("billing.bills.hasReturnOne")
      : translate("billing.bills.hasReturnMany", { n: live.length });
  return (
    <div
      className="flex flex-none flex-wrap items-center gap-x-3 border-b border-line bg-warning-soft px-4 py-1.5 text-warning-ink"
      {...guideId("billing.bills.returns-banner")}
    >
      <PlainButton
        title={translate("billing.bills.returnsJump")}
        className="flex flex-auto items-center gap-2 py-0.5 text-left"
        onClick={props.onShow}
      >
        <Icon name="salesReturn" />
        <span>
          <b className="font-semibold">{count}</b> -{totalOf(live)}
        </span>
      </PlainButton>
      <span className="flex gap-3 py-0.5">
        {live.slice(0, 2).map(({ id, returnNumber }) => (
          <Link
            key={id}
            to={RETURN_ROUTES.detailFor(id)}
            className="font-medium hover:underline"
            {...guideId("billing.bills.returns-banner-link")}
          >
            {returnNumber}
          </Link>
        ))}
        {live.length > 2 && <span>+{live.length - 2}</span>}
      </span>
    </div>
  );
}

/** What came back, return by return. */
export function BillReturnsSummary({ returns }: { returns: readonly ReturnResponse[] }) {
  // Without returns the id is not in the page either, so a jump to it finds nothing.
  if (returns.length === 0) return null;
  // Serves the sum row alone; the cards run over the full list. When all are voided the cards
  // remain and the sum row is left out.
  const live = returns.filter((goods) => !isVoided(goods));
  return (
    <div id={BILL_RETURNS_SECTION_ID}>
      <DetailBlock label={translate("billing.bills.returnsSection")}>
        {returns.map((goods) => (
          <ReturnCard key={goods.id} goods={goods} />
        ))}
        {live.length > 0 && (
          <FigureRow isSum label={translate("billing.bills.returnedTotal")} amount={`-${totalOf(live)}`} />
        )}
      </DetailBlock>
    </div>
  );
}

function ReturnCard({ goods }: { goods: ReturnResponse }) {
  // A voided return keeps its link, its status and its lines, but number and amount are struck
  // through and lose their colours, which shows why the sum below skips it.
  const voided = isVoided(goods);
  return (
    <div className={classList("py-1", voided && "text-ink-3")}>
      <div className="flex items-center gap-2">
        <Link
          to={RETURN_ROUTES.detailFor(goods.id)}
          className={classList("font-medium hover:underline", voided ? "line-through" : "text-accent-ink")}
          {...guideId("billing.bills.summary-return-link")}
        >
          {goods.returnNumber}
        </Link>
        <ReturnStatusPill status={goods.status} />
        <span className={classList("ml-auto", voided ? "line-through" : "text-danger-ink")}>
          -{formatRupees(goods.total)}
        </span>
      </div>
      {goods.lines.map((line) => (
        <p key={line.id} className="flex justify-between gap-3 text-label text-ink-3">
          <span className="truncate">{line.itemName}</span>
          <span>
            × {formatQty(line.quantity)} {unitShortLabel(line.uom)}
          </span>
        </p>
      ))}
    </div>
  );
}

/*
 * Shows the day of one person at the counter: tiles with today's figures above two columns of
 * bills, collections, dues and low stock. One read brings all the figures, and each part of it is
 * null when it is not given, so the sections test for null and leave themselves out. Quick create
 * and low stock do not depend on that read but on the rights of the user. Quick create is
 * therefore drawn in two places, within the columns and above the failure message.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import type { ShiftDashboard } from "#shared/reports/dashboards.ts";
import { api } from "#ui/api/endpoints.ts";
import { useNewBill } from "#ui/billing/opening/new-bill.ts";
import { useFiguresTime } from "#ui/data/dashboard.ts";
import { useRead } from "#ui/data/reads.ts";
import { CardSection, SectionNote, TextLink } from "#ui/figures/card-section.tsx";
import { customerCountText } from "#ui/figures/cards/figure-cards.tsx";
import { LowStockCard } from "#ui/figures/cards/low-stock-card.tsx";
import { RecentInvoicesTable } from "#ui/figures/cards/recent-invoices.tsx";
import { DueCustomerRow, PaymentMixBars } from "#ui/figures/cards/rows.tsx";
import { KpiTiles } from "#ui/figures/kpi-tile.tsx";
import { FiguresFailed, FiguresLoading } from "#ui/figures/read-state.tsx";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { focusFirstField } from "#ui/kit/fields/focus-first.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { ESTIMATE_ROUTES, RETURN_ROUTES } from "#ui/paths/sales.ts";
import { useMe } from "#ui/session/me.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useWayTo } from "#ui/session/places.ts";
import { billsDeltaChip, matchingDues } from "./shift.ts";

/**
 * Prefix of each guide id in this file; the tiles receive it as well.
 */
const GUIDE = "dashboard.shift";

/** The day of whoever stands at the counter. Parts that the role may not see are not there. */
export function ShiftDashboardScreen() {
  // A role name of null becomes undefined, so the header gets no pill.
  const role = useMe().data?.roleName ?? undefined;
  const { data, isPending, refetch, dataUpdatedAt } = useRead(api.dashboard.shift);
  // Set before the returns below, as a hook has to run on every render, loading and failed ones
  // included.
  usePageHeader({
    title: translate("dashboard.myDashboard"),
    meta: useFiguresTime(dataUpdatedAt),
    pill: role,
  });
  if (isPending) return <FiguresLoading />;
  // Without figures the columns cannot be drawn, so quick create is placed here by itself and
  // billing can go on while the retry waits.
  if (!data) {
    return (
      <>
        <QuickCreate />
        <FiguresFailed message={translate("dashboard.loadError")} onRetry={refetch} />
      </>
    );
  }
  // The parts of the answer are handed on as props, so both sections take the same shape and pick
  // what they need.
  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-y-auto">
      <ShiftFigures {...data} />
      <ShiftColumns {...data} />
    </div>
  );
}

/**
 * Builds the tiles from the parts of the answer. The tests are against null and not for truth,
 * because 0 is a figure to show: no estimates today gives a tile with "0", while null gives false
 * in place of the tile.
 */
function ShiftFigures({ own, estimatesToday, returnsToday, money, dues }: ShiftDashboard) {
  const wayTo = useWayTo();
  // Before the first bill of a day everything is "100% less".
  const hasBilled = Boolean(own?.billsToday);
  // Without the money part this is Number(undefined), which is NaN and not above 0, so nothing
  // counts as taken.
  const hasTaken = Number(money?.avgBillValue) > 0;
  const vsYesterday = translate("dashboard.vsYesterday");
  // Gives both money tiles their comparison. With an average bill of 0 the change is passed as
  // null and the words about yesterday are dropped, even if the answer holds a change such as
  // -100.
  const comparedWith = (deltaPct: number | null) =>
    hasTaken ? { deltaPct, subLabel: vsYesterday } : { deltaPct: null };
  // The chip for bills needs a bill today and a known difference: 5 today against 7 yesterday
  // reads "↓ 2", an equal number reads "↑ 0", and with 0 bills today there is neither chip nor
  // comparison. The click of a tile comes from wayTo, so it goes where the session lets this user
  // go.
  return (
    <KpiTiles
      figures={{
        bills: own !== null && [
          translate("dashboard.myBillsToday"),
          String(own.billsToday),
          {
            ...(hasBilled && own.billsDelta !== null && { neutralChip: billsDeltaChip(own.billsDelta) }),
            subLabel: hasBilled ? vsYesterday : undefined,
            onClick: wayTo(BILLING_ROUTES.bills),
          },
        ],
        estimates: estimatesToday !== null && [
          translate("dashboard.myEstimatesToday"),
          String(estimatesToday),
          { onClick: wayTo(ESTIMATE_ROUTES.list) },
        ],
        returns: returnsToday !== null && [
          translate("dashboard.myReturnsToday"),
          String(returnsToday),
          { onClick: wayTo(RETURN_ROUTES.list) },
        ],
        collected: money !== null && [
          translate("dashboard.collectedToday"),
          formatRupeesRounded(money.collectedToday),
          comparedWith(money.collectedDeltaPct),
        ],
        "avg-bill": money !== null && [
          translate("dashboard.avgBillValue"),
          formatRupeesRounded(money.avgBillValue),
          comparedWith(money.avgBillDeltaPct),
        ],
        dues: dues !== null && [
          translate("dashboard.pendingDues"),
          formatRupeesRounded(dues.outstandingDues),
          {
            neutralChip: customerCountText(dues.outstandingCustomerCount),
            onClick: wayTo(CUSTOMER_PATHS.list),
          },
        ],
      }}
      main="bills"
      guide={GUIDE}
    />
  );
}

/**
 * Lays out the work on the left and the lists to watch on the right.
 */
function ShiftColumns({ own, money, dues }: ShiftDashboard) {
  const navigate = useNavigate();
  // Only the right to bill is asked here, not whether a bill can be made now; QuickCreate makes
  // that finer choice itself.
  const { hasRight: canBill } = useNewBill();
  // Low stock follows a permission, as the shift answer has no part for it.
  const canSeeStock = usePermission("inventory.view");
  const openBills = () => void navigate(BILLING_ROUTES.bills);
  // The second column is made on wide screens only when the left side may have content: quick
  // create needs the right to bill, and the list of bills needs the own part. With neither, the
  // left side is empty and hidden, and the right side takes the full width.
  return (
    <div
      className={classList(
        "grid flex-1",
        (canBill || own) && "lg:grid-cols-[minmax(0,1fr)_16.75rem] lg:*:last:border-l",
      )}
    >
      <div className="min-w-0 empty:hidden *:border-b *:border-line [&_tr:last-child>td]:border-b-0">
        <QuickCreate />
        {own && (
          <CardSection
            title={translate("dashboard.myBillsToday")}
            link={
              <TextLink
                label={translate("dashboard.viewAll")}
                onOpen={openBills}
                guide={`${GUIDE}.view-all-bills`}
              />
            }
            guide={`${GUIDE}.my-bills`}
            flush
          >
            <RecentInvoicesTable rows={own.recentBills} />
          </CardSection>
        )}
      </div>
      <div className="min-w-0 border-line *:border-b *:border-line">
        {money && (
          <CardSection
            title={translate("dashboard.myCollections")}
            meta={translate("dashboard.today")}
            guide={`${GUIDE}.collections`}
          >
            <PaymentMixBars rows={money.paymentSplit} emptyLabel={translate("dashboard.noSalesToday")} />
          </CardSection>
        )}
        {dues && <MyDues dues={dues} />}
        {canSeeStock && (
          <LowStockCard
            title={translate("dashboard.lowStock")}
            meta={translate("dashboard.lowStockMeta")}
            guide={`${GUIDE}.low-stock`}
          />
        )}
      </div>
    </div>
  );
}

/** Also without the figures: a day may begin in an outage. */
function QuickCreate() {
  // hasRight and canBill are separate: a user may hold the right while no bill can be made, and
  // then the search for a customer can still be offered.
  const { hasRight, canBill, canMake, label, newBillOn } = useNewBill();
  // The outer call is the hook and the second asks for the way. The result serves both as the
  // click and as the test whether the button is drawn.
  const findCustomer = useWayTo()(CUSTOMER_PATHS.list);
  // The right to bill comes first, so without it even a user who may open customers gets no
  // section. With it, one usable action is enough; otherwise a title would stand over nothing.
  if (!hasRight || (!canBill && !findCustomer)) return null;
  // The first button opens "pos" in either case and only its words change: where invoices can be
  // made it is named as the POS bill, to tell it from the invoice button beside it. The cursor is
  // placed only when there is a bill button, so Enter does not land on the customer search.
  return (
    <CardSection title={translate("dashboard.quickCreate")} guide={`${GUIDE}.quick-create`}>
      {/* Sign in, Enter, scan. A dialog that was opened before the figures came keeps its cursor. */}
      <div ref={canBill ? focusFirstField : null} className="flex flex-wrap gap-2">
        {canBill && (
          <>
            <Button
              size="lg"
              icon="lightning"
              onClick={() => void newBillOn("pos")}
              guide={`${GUIDE}.new-bill`}
            >
              {canMake("invoice") ? translate("dashboard.newPosBill") : label}
            </Button>
            {canMake("invoice") && (
              <Button
                variant="ghost"
                size="lg"
                icon="sales"
                onClick={() => void newBillOn("invoice")}
                guide={`${GUIDE}.new-invoice`}
              >
                {translate("billing.pos.invoice")}
              </Button>
            )}
          </>
        )}
        {findCustomer && (
          <PlainButton
            className="field-box flex h-8 basis-full items-center gap-2 text-ink-3"
            onClick={findCustomer}
            guide={`${GUIDE}.find-customer`}
          >
            <Icon name="search" />
            {translate("dashboard.findCustomer")}
          </PlainButton>
        )}
      </div>
    </CardSection>
  );
}

/**
 * Lists the customers who owe, with a search over the rows that came with the shift answer. Typing
 * filters these rows only and asks the server for nothing, so a customer outside that list is not
 * found here.
 */
function MyDues({ dues }: { dues: NonNullable<ShiftDashboard["dues"]> }) {
  const wayTo = useWayTo();
  // Without a way to the customers the link to all of them is left out, while the rows stay.
  const openAll = wayTo(CUSTOMER_PATHS.list);
  const [search, setSearch] = useState("");
  // Worked out anew on each render from the full list, so clearing the search needs no reset. A
  // customer without a phone number is matched as if the number were empty text.
  const customers = matchingDues(dues.dueCustomers, search);
  // An empty result has two meanings, told apart by the unfiltered list: rows that the search hid
  // give "no matches", no rows at all give "no dues". A row may stand for an invoice, and then its
  // id is that of a bill and opens the bill; otherwise the id is a customer's. wayTo is called
  // once for each row, a number that changes, so it must stay a plain function and not become a
  // hook.
  return (
    <CardSection
      title={translate("dashboard.customerDues")}
      link={
        openAll && (
          <TextLink
            label={translate("dashboard.viewAll")}
            onOpen={openAll}
            guide={`${GUIDE}.view-all-dues`}
          />
        )
      }
      guide={`${GUIDE}.dues`}
      flush
    >
      <div className="px-4 pb-2 *:w-full!">
        <ListSearchBox
          value={search}
          onChange={setSearch}
          label={translate("dashboard.searchCustomer")}
          guide={`${GUIDE}.dues-search`}
        />
      </div>
      {customers.length === 0 && (
        <SectionNote flush>
          {translate(dues.dueCustomers.length > 0 ? "common.noMatches" : "dashboard.noDues")}
        </SectionNote>
      )}
      {customers.map((customer) => (
        <DueCustomerRow
          key={customer.id}
          customer={customer}
          showPhone
          onOpen={
            customer.isInvoice
              ? wayTo(BILLING_ROUTES.bill(customer.id))
              : wayTo(CUSTOMER_PATHS.edit(customer.id), CUSTOMER_PATHS.view(customer.id))
          }
          guide={`${GUIDE}.dues-row`}
        />
      ))}
    </CardSection>
  );
}

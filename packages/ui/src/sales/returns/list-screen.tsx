/*
 * The screen that lists returns, with the detail of one beside it and a picker to start another.
 * The list definition supplies the query, the pages read with it feed the rows, the header text
 * and the footer, and the opened record decides whether the detail is drawn. Choosing an invoice
 * in the picker navigates to the route for a new return from that bill.
 */
import { useNavigate } from "react-router";
import { businessToday } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { usePages } from "#ui/data/reads.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { LoadMoreFooter, shownText } from "#ui/kit/list/load-more-footer.tsx";
import { useOpenByLink, useRecordBesideList } from "#ui/kit/record/beside-list.ts";
import { returnsMonthText } from "#ui/lib/returns-month-text.ts";
import { RecordList, useRecordList } from "#ui/lists/record-list.tsx";
import { RETURN_NEW_PARAM, RETURN_ROUTES } from "#ui/paths/sales.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ReturnDetailModal } from "./detail.tsx";
import { ReturnInvoicePicker } from "./invoice-picker.tsx";
import { RETURNS } from "./list.tsx";

export function SalesReturnsListScreen() {
  const navigate = useNavigate();
  const canReturn = usePermission("returns.create");
  // The create button sets this flag, but the hook also takes a link parameter. That is why the
  // permission is tested again where the picker is drawn, and not just at the button.
  const [isPicking, setIsPicking] = useOpenByLink(RETURN_NEW_PARAM);
  const shown = useRecordList(RETURNS);
  // The total is requested for the footer: with 50 rows loaded out of 120 it gets both numbers. If
  // no total is there, the loaded count stands in for it.
  const list = useRows(usePages(api.returns.list, { ...shown.query, withTotal: true }));
  const returns = list.rows;
  // The month text is worked out from the rows loaded so far and adds up what was refunded, not
  // the returns' totals. It is left out until the list has data.
  usePageHeader({
    title: RETURNS.title,
    meta:
      list.data &&
      returnsMonthText(returns, businessToday(), ({ refunded }) => refunded, translate("returns.refunded")),
  });
  // One object serves both sides: the list receives it whole for opening rows, and the detail
  // takes its opened id and close function.
  const record = useRecordBesideList("return");
  const { opened, close } = record;

  return (
    <div className="flex min-h-0 flex-1">
      <RecordList
        shown={shown}
        list={list}
        opening={record}
        create={
          canReturn && (
            <ListCreateButton
              label={translate("returns.newReturn")}
              onClick={() => setIsPicking(true)}
              guide={`${RETURNS.guide}.new-return`}
            />
          )
        }
        footer={
          returns.length > 0 && (
            <LoadMoreFooter list={list}>
              {shownText(
                returns.length,
                list.firstPage?.total ?? returns.length,
                translate("returns.returns"),
              )}
            </LoadMoreFooter>
          )
        }
      />
      {opened && <ReturnDetailModal returnId={opened} onClose={close} isBesideList />}
      {isPicking && canReturn && (
        <ReturnInvoicePicker
          onClose={() => setIsPicking(false)}
          onPick={(billId) => void navigate(RETURN_ROUTES.newFor(billId))}
        />
      )}
    </div>
  );
}

/*
 * Shows the page of salespersons, with the profile and the pay dialog that open over it. The
 * commission plans shape the list, the list's state yields a query, and the rows that answer the
 * query feed both the table and the opened profile. Permissions decide which buttons a row and the
 * page offer. Two pieces of state open something on top: the opened record for the profile, and
 * payeeId for the dialog.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import type { SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCommissionPlans } from "#ui/data/commission.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { useCountEach } from "#ui/data/reads.ts";
import { useSalespersonList } from "#ui/data/salespersons.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { LoadMoreFooter } from "#ui/kit/list/load-more-footer.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { RecordList, useRecordList } from "#ui/lists/record-list.tsx";
import { usePartyStatus } from "#ui/parties/use-party-status.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CommissionPayDialog } from "../payout/pay-dialog.tsx";
import { SalespersonViewModal } from "../view/salesperson-modal.tsx";
import { salespersonList } from "./list.tsx";

const GUIDE = "salespersons.salesperson-list";

/** Those who are credited with bills. */
export function SalespersonListScreen() {
  const navigate = useNavigate();
  const canCreate = usePermission("salespersons.create");
  const canPay = usePermission("commission.pay");
  // Asks with no filter, so this is the number of all salespersons and not of those shown. It is
  // undefined until the answer arrives, which leaves the header without a count. As the total of
  // the list it is passed on only while nothing narrows the list.
  const count = useCountEach(api.salespersons.list, [{ key: "all", asks: {} }]).data?.all;
  usePageHeader({
    title: translate("nav.salespersons"),
    meta: count === undefined ? undefined : countText(count),
  });

  // Until the plans have arrived the list is built with none: the plan column shows "-" and the
  // plan filter offers only "all". The next render with plans fills both.
  const shown = useRecordList(salespersonList(useCommissionPlans().data ?? []));
  const { state, query } = shown;
  // The order written after the spread replaces the one in the query: sorting by "recent" goes
  // down, newest first, and any other sort goes up. A query for name with "desc" is thus sent as
  // "asc". The state given to RecordList below is fixed to "asc" in the same spirit.
  const list = useRows(useSalespersonList({ ...query, order: query.sort === "recent" ? "desc" : "asc" }));
  const people = list.rows;
  const profile = useOpenedRecord(people);
  // Null keeps the pay dialog unmounted. The dialog copies the id into its own state once, when it
  // mounts, so setting this back to null on closing is what gives the next person a fresh form.
  const [payeeId, setPayeeId] = useState<string | null>(null);

  // Supplies whether a row may be edited, its status entries for the menu, and the actions of the
  // profile, so that table and profile go by the same rules.
  const status = usePartyStatus<SalespersonResponse>("salespersons", shown);
  // While the configuration is not there, the empty object leaves hiddenFields undefined instead
  // of failing on the destructuring.
  const { hiddenFields } = useFieldConfig("salesperson").data ?? {};

  // The void drops the promise that navigate may return, as nothing here waits for it. The button
  // above the list and the one in the empty list share this function.
  const add = () => void navigate(SALES_TEAM_ROUTES.new);
  const edit = (id: string) => void navigate(SALES_TEAM_ROUTES.edit(id));

  return (
    <>
      <RecordList
        // Names run from A to Z, however often their head is pressed.
        shown={{ ...shown, state: { ...state, order: "asc", turn: () => state.sortBy("name", "asc") } }}
        list={list}
        opening={profile}
        total={state.isNarrowed ? undefined : count}
        hiddenFields={hiddenFields}
        create={
          canCreate && (
            <ListCreateButton
              label={translate("salespersons.form.titleNew")}
              onClick={add}
              guide={`${GUIDE}.new-salesperson-btn`}
            />
          )
        }
        actions={(person) => {
          const label = translate("common.edit");
          const onEdit = () => edit(person.id);
          // Worked out for each person; when nothing comes back, the separator in the menu is left
          // out along with the entries.
          const statusActions = status.itemsFor(person);
          return (
            <>
              {canPay && (
                <IconButton
                  icon="rupeePayments"
                  label={translate("commission.ledger.payCommission")}
                  onClick={() => setPayeeId(person.id)}
                  guide={`${GUIDE}.row-pay-btn`}
                />
              )}
              {status.canEdit && (
                <IconButton icon="edit" label={label} onClick={onEdit} guide={`${GUIDE}.row-edit-btn`} />
              )}
              <RowMenu
                guide={`${GUIDE}.row-more-btn`}
                items={[
                  {
                    label: translate("salespersons.rowMenu.viewProfile"),
                    icon: "user",
                    onSelect: () => profile.open(person),
                  },
                  ...(status.canEdit ? [{ label, icon: "edit", onSelect: onEdit } as const] : []),
                  ...(statusActions.length > 0 ? [{ kind: "separator" } as const, ...statusActions] : []),
                ]}
              />
            </>
          );
        }}
        first={
          canCreate && (
            <Button variant="ghost" icon="plus" onClick={add} guide={`${GUIDE}.empty-add-btn`}>
              {translate("salespersons.list.emptyCta")}
            </Button>
          )
        }
        footer={
          <LoadMoreFooter list={list} loadMoreGuide={`${GUIDE}.load-more`}>
            {people.length > 0 && countText(people.length)}
          </LoadMoreFooter>
        }
      />
      {profile.opened && (
        <SalespersonViewModal
          person={profile.opened}
          onClose={profile.close}
          onStep={profile.step}
          {...status.actionsOf(profile, edit)}
        />
      )}
      {payeeId && <CommissionPayDialog salespersonId={payeeId} onClose={() => setPayeeId(null)} />}
    </>
  );
}

/**
 * Words both the count of all salespersons in the header and the number of rows loaded so far in
 * the footer, so the two may differ while more can be loaded. Being a const below the component,
 * it is reached only when the component renders.
 */
const countText = (count: number) =>
  pluralize(count, translate("salespersons.record"), translate("commission.list.salespersons"));

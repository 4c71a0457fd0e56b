/*
 * Reads the GST position of one registration for one month and shows what fits it: the finished
 * settlement, a reason why it is blocked, or the form to settle it, with the latest settlements
 * below. The pickers change the registration or the period and so the query. The answer says which
 * registration and month are on the screen, and the pickers, the form and the history work from
 * that answer, not from the picks. A pick that would take typed fields away is asked about first.
 * The form also gets a function that reads its own month again just before posting.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { useSearchParams } from "react-router";
import { gstPeriodLabel } from "#shared/accounting/gst-periods.ts";
import type { GstSettlementPosition } from "#shared/accounting/gst-settlements.ts";
import { isUnionTerritory } from "#shared/documents/gst-states.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { readOf, usePages } from "#ui/data/reads.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { focusFirstField } from "#ui/kit/fields/focus-first.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import {
  Table,
  TableBody,
  TableBones,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
} from "#ui/kit/list/table.tsx";
import { mayLeaveTyped } from "#ui/kit/record/departure.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { GstPeriodPicker, GstRegistrationPicker } from "./picker.tsx";
import { SetoffEditor } from "./setoff-editor.tsx";
import { GstSettledCard } from "./settled.tsx";

/** Closes a month of GST: what credit pays, and what the shop pays by challan. */
export function GstSettlementScreen() {
  usePageHeader({ title: translate("accounting.gstSettle.title") });
  // Null until someone picks. The read goes out without a choice then, and the registration shown
  // is the one named in the answer.
  const [registrationId, pickRegistration] = useState<string | null>(null);
  const [params] = useSearchParams();
  // The address only gives the starting value: with "?month=2026-08" the screen opens on
  // "2026-08", and later picks live in this state alone. Without the parameter it is null, and the
  // period comes from the answer.
  const [period, pickPeriod] = useState(params.get("month"));
  const queryClient = useQueryClient();
  // Kept as one object because it serves twice: for the read on the screen and, with staleTime 0,
  // for the read before posting.
  const query = readOf(api.accounting.gstSettlementPosition, { registrationId, period });
  const read = useQuery(query);
  // The position can be there while isCurrent is false, so the parts below test the position
  // itself and hand isCurrent to the wrapper. The failure notice needs both no pending read and no
  // position.
  const { data: position, isPending, isCurrent, error, refetch } = useAnswer(null, read);
  /** Another month's fields take the place of those that are filled. */
  const leaveFor = async (isOpen: boolean, pick: () => void) => (isOpen || (await mayLeaveTyped())) && pick();
  // Picking what is already shown passes isOpen as true and skips the question, since the fields
  // stay. The wrapper below is keyed by settlement id, or by registration and month: a new key
  // builds the form afresh with blank fields, while a new answer for the same open month keeps
  // what was typed.
  return (
    <>
      <ListFilterBar>
        <GstRegistrationPicker
          registration={position?.registration}
          registrations={position?.registrations}
          onPick={(id) => void leaveFor(id === position?.registration.id, () => pickRegistration(id))}
          guide="accounting.gst-settle.registration"
        />
        {position && (
          <GstPeriodPicker
            kind="month"
            period={position.period}
            onChange={(month) => void leaveFor(month === position.period, () => pickPeriod(month))}
            guide="accounting.gst-settle.period"
          />
        )}
      </ListFilterBar>
      {isPending && <TableBones />}
      {!isPending && !position && (
        <LoadFailed
          title={errorText(error, "accounting.gstSettle.loadError")}
          error={error}
          refetch={refetch}
        />
      )}
      {position && (
        <Answered isCurrent={isCurrent}>
          <div data-enter-scope="" className="flex min-h-0 flex-1 flex-col overflow-y-auto pb-4">
            {/* Posted or voided, the month takes the keys along: its last button has gone with the focus. */}
            <div
              key={position.settlement?.id ?? `${position.registration.id} ${position.period}`}
              ref={focusFirstField}
              className="contents"
            >
              <GstMonth
                position={position}
                // The month of this form, also when another one was picked since.
                readAgain={() => readForWork(queryClient, { ...query, staleTime: 0 })}
              />
            </div>
            <GstSettlementHistory registrationId={position.registration.id} />
          </div>
        </Answered>
      )}
    </>
  );
}

interface GstMonthProps {
  position: GstSettlementPosition;
  /**
   * Bound to the query of the render that made it, and resolves with a fresh position for that
   * same registration and month.
   */
  readAgain: () => Promise<GstSettlementPosition>;
}

function GstMonth({ position, readAgain }: GstMonthProps) {
  // One permission decides both: whether a settled month can be voided and whether an open one can
  // be posted.
  const canPost = usePermission("accounting.journal.create");
  const { registration, settlement, blocked } = position;
  // Tested before blocked, so a month that has a settlement shows it even if a reason to block is
  // given as well.
  if (settlement) {
    return (
      <GstSettledCard settlement={settlement} isUtgst={isUnionTerritory(registration)} canVoid={canPost} />
    );
  }
  // The reason is part of the translation key, so each value of blocked needs its own text under
  // accounting.gstSettle.blocked.
  if (blocked) {
    return (
      <p className="max-w-184 px-4 py-4 text-ink-2" {...guideId("accounting.gst-settle.blocked")}>
        {translate(`accounting.gstSettle.blocked.${blocked}`)}
      </p>
    );
  }
  // Reached only with no settlement and no block. Without the permission the editor still shows
  // the figures, but the setoff cannot be changed and there is no post button.
  return <SetoffEditor position={position} readAgain={readAgain} canPost={canPost} />;
}

/** The months of a registration that were settled last. */
function GstSettlementHistory({ registrationId }: { registrationId: string }) {
  // Only the first page is used, as this is a short look back and not a full list. Until data
  // arrives, or without a registration id, the list is empty.
  const settlements =
    usePages(api.accounting.gstSettlements, registrationId ? { registrationId } : null).data?.pages[0]
      ?.items ?? [];
  // The whole section is left out, heading included, so nothing flashes up while the first read is
  // running.
  if (settlements.length === 0) return null;
  return (
    <section className="flex-none border-t border-line" {...guideId("accounting.gst-settle.history")}>
      <h2 className="px-4 py-2 text-read font-semibold">{translate("accounting.gstSettle.historyTitle")}</h2>
      <Table rows="compact" className="table-fixed border-t border-line">
        <TableHead>
          <tr>
            <TableHeadCell>{translate("accounting.gstSettle.colMonth")}</TableHeadCell>
            <TableHeadCell>{translate("accounting.gstSettle.colNumber")}</TableHeadCell>
            <TableHeadCell>{translate("accounting.gstSettle.paymentDate")}</TableHeadCell>
            <TableHeadCell align="right">{translate("accounting.gstSettle.totalPaid")}</TableHeadCell>
            <TableHeadCell className="w-24" />
          </tr>
        </TableHead>
        <TableBody>
          {settlements.map(({ id, period, number, paymentDate, totalPaid, status }) => (
            <TableRow
              key={id}
              className={status === "void" ? "opacity-60" : undefined}
              guide="accounting.gst-settle.history-row"
            >
              <TableCell className="font-medium">{gstPeriodLabel(period)}</TableCell>
              <TableCell className="input-mono">{number}</TableCell>
              <TableCell>{formatDayMonthYear(paymentDate)}</TableCell>
              <TableCell align="right" className="font-medium">
                {formatRupees(totalPaid)}
              </TableCell>
              <TableCell align="right">
                {status === "void" && <ToneBadge>{translate("accounting.voucher.void")}</ToneBadge>}
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </section>
  );
}

/*
 * Lists the further invoice series of one branch and lets people with the branches.manage
 * permission add, rename, retire, restore, delete or make them default. The section settles which
 * branch is shown, filters the loaded series down to it and holds which series the dialog is
 * editing. The table below it sends the row changes: default and restore go out at once, while
 * retire and delete pass through a question first. Adding and renaming are left to the dialog,
 * which is mounted while something is being edited.
 */
import { useState } from "react";
import {
  type InvoiceSeries,
  MAX_INVOICE_SERIES_PER_BRANCH,
  type UpdateInvoiceSeries,
} from "#shared/commerce/invoice-series.ts";
import type { NumberingSettings } from "#shared/rules/numbering.ts";
import { useCurrentBranch } from "#ui/data/current-branch.ts";
import { useInvoiceSeries, useRemoveInvoiceSeries, useUpdateInvoiceSeries } from "#ui/data/invoice-series.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { turned } from "#ui/kit/record/changes.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useAttempt } from "../kit/attempt.ts";
import { SettingsError } from "../kit/notice.tsx";
import { RowButton, SettingsTable, TablePart, TablePending } from "../kit/table-part.tsx";
import { InvoiceSeriesModal } from "./invoice-series-modal.tsx";

/**
 * Shared by the two texts that quote the limit, the intro and the message once it is reached.
 */
const MAX = { max: MAX_INVOICE_SERIES_PER_BRANCH };

/** The further series on which a branch numbers some of its invoices. */
export function InvoiceSeriesSection({ numbering }: { numbering: NumberingSettings }) {
  const { here, branches } = useCurrentBranch();
  // The filter touches the candidates for picking; the current branch is taken as it is, trading
  // or not.
  const trading = branches.filter((candidate) => candidate.isTrading);
  const [picked, setPicked] = useState<string | null>(null);
  // The current branch wins, then the picked one, then the first that trades. A picked id that has
  // left the trading list finds nothing, so the choice falls back to the first. Null remains when
  // no branch can be had, and the section then asks for one.
  const branch = here ?? trading.find((candidate) => candidate.id === picked) ?? trading[0] ?? null;
  const all = useInvoiceSeries();
  // Empty while loading as well as when the branch has no series, which is why the table and the
  // Add button look at all.data too.
  const series = (all.data ?? []).filter((known) => known.branchId === branch?.id);
  const canManage = usePermission("branches.manage");
  // Null closes the dialog, "new" opens it for adding and a series opens it for renaming. Closing
  // unmounts it, so its fields start afresh the next time.
  const [edited, setEdited] = useState<InvoiceSeries | "new" | null>(null);
  // Disables the Add button and is also printed as a line of text, since a tooltip on a disabled
  // button is easily missed.
  const reason = whyNoMore(series, numbering);

  return (
    <TablePart
      title={translate("invoiceSeries.title")}
      intro={translate("invoiceSeries.intro", MAX)}
      action={
        canManage &&
        branch && (
          <Button
            variant="ghost"
            disabled={!all.data || reason !== null}
            title={reason ?? undefined}
            onClick={() => setEdited("new")}
            guide="settings.numbering.series-add"
          >
            {translate("invoiceSeries.add")}
          </Button>
        )
      }
      guide="settings.numbering.series"
    >
      {!here && trading.length > 1 && (
        <SelectField
          label={translate("words.branch")}
          className="w-70"
          value={branch?.id}
          onChange={setPicked}
          guide="settings.numbering.series-branch"
        >
          <NamedOptions of={trading} />
        </SelectField>
      )}
      {canManage && branch && reason && <p className="text-label text-ink-3">{reason}</p>}
      {!branch && <p>{translate("invoiceSeries.chooseBranch")}</p>}
      {branch && !all.data && <TablePending {...all} />}
      {branch && all.data && (
        <SeriesTable
          series={series}
          standardPrefix={numbering.formats.invoice.prefix}
          canManage={canManage}
          onRename={setEdited}
        />
      )}
      {branch && edited && (
        <InvoiceSeriesModal
          branch={branch}
          series={edited === "new" ? null : edited}
          numbering={numbering}
          onClose={() => setEdited(null)}
        />
      )}
    </TablePart>
  );
}

/** Why the branch can have no further series. */
function whyNoMore(series: readonly InvoiceSeries[], numbering: NumberingSettings): string | null {
  // The list isn't filtered by status, so retired series count towards the limit and retiring one
  // makes no room.
  if (series.length >= MAX_INVOICE_SERIES_PER_BRANCH) {
    return translate("invoiceSeries.limitReached", MAX);
  }
  // Without a prefix on the standard invoices the branch can't add a series either, however few it
  // has.
  return numbering.formats.invoice.prefix ? null : translate("invoiceSeries.needsPrefix");
}

interface SeriesTableProps {
  series: readonly InvoiceSeries[];
  /**
   * May be empty; the standard row then shows a dash.
   */
  standardPrefix: string;
  canManage: boolean;
  onRename: (series: InvoiceSeries) => void;
}

function SeriesTable({ series, standardPrefix, canManage, onRename }: SeriesTableProps) {
  const update = useUpdateInvoiceSeries();
  const remove = useRemoveInvoiceSeries();
  // Covers the buttons that act at once, whose failure shows under the table. The retire and
  // delete questions carry their own failure text.
  const { failure, attempt } = useAttempt("invoiceSeries.saveError");
  /** A used series retires; one that has numbered nothing goes. */
  const askLeave = (leaving: InvoiceSeries) => {
    // Picks the wording, button, tone and guide together. It rests on the same flag that picks the
    // request in run, so the question and the deed agree.
    const ending = leaving.used ? "retire" : "delete";
    const names = { name: leaving.name, prefix: leaving.prefix };
    return askDeed({
      title: translate(`invoiceSeries.${ending}Title`, names),
      text: translate(`invoiceSeries.${ending}Body`, names),
      confirmLabel: translate(ending === "retire" ? "invoiceSeries.retire" : "common.delete"),
      tone: ending === "retire" ? "primary" : "danger",
      // A used series is updated and can be restored later from its row; an unused one is removed
      // by its id, and no button here brings it back.
      run: () =>
        leaving.used
          ? update.mutateAsync({ id: leaving.id, input: turned(leaving, { retired: true }) })
          : remove.mutateAsync(leaving.id),
      moves: "nothing",
      failed: "invoiceSeries.saveError",
      guide: `settings.numbering.series-${ending}-confirm`,
    });
  };
  const action = (label: TextKey, guide: string, onClick: () => void) => (
    <RowButton label={translate(label)} onClick={onClick} guide={`settings.numbering.series-${guide}`} />
  );
  // Serves the default and restore buttons. The update is built from the known series and the
  // wished fields; the page test expects a restore to send just { retired: false }.
  const change = (known: InvoiceSeries, fields: UpdateInvoiceSeries) =>
    attempt(() => update.mutateAsync({ id: known.id, input: turned(known, fields) }));
  // The standard row wears the default badge unless an active series holds it. While EL is default
  // and active the badge sits on EL; a retired EL doesn't count even if its flag is still set,
  // which matches statusBadge below.
  const hasOwnDefault = series.some((known) => known.isDefault && !known.retired);

  return (
    <>
      <SettingsTable
        columns={[
          translate("invoiceSeries.colPrefix"),
          translate("words.name"),
          translate("words.status"),
          "",
        ]}
      >
        <TableRow>
          <TableCell className="input-mono font-medium">{standardPrefix || "—"}</TableCell>
          <TableCell className="w-1/2">
            <span className="block">{translate("invoiceSeries.standard")}</span>
            <span className="block text-label text-ink-3">{translate("invoiceSeries.standardNote")}</span>
          </TableCell>
          <TableCell>
            {!hasOwnDefault && (
              <ToneBadge tone="accent">{translate("invoiceSeries.statusDefault")}</ToneBadge>
            )}
          </TableCell>
          <TableCell />
        </TableRow>
        {series.map((known) => {
          // These flags give the same sets of buttons as the page test lists: a used default
          // offers "Remove default", "Rename" and "Retire", a retired one "Rename" and "Restore".
          const { retired, isDefault, used } = known;
          return (
            <TableRow key={known.id} named={known.name}>
              <TableCell className="input-mono font-medium">{known.prefix}</TableCell>
              <TableCell className="w-1/2 max-w-0" title={known.name}>
                {known.name}
              </TableCell>
              <TableCell>{statusBadge(known)}</TableCell>
              <TableCell>
                {canManage && (
                  <span className="flex justify-end gap-1">
                    {!retired &&
                      action(
                        isDefault ? "invoiceSeries.removeDefault" : "invoiceSeries.makeDefault",
                        "default",
                        () => change(known, { isDefault: !isDefault }),
                      )}
                    {action("invoiceSeries.rename", "rename", () => onRename(known))}
                    {retired &&
                      action("invoiceSeries.restore", "restore", () => change(known, { retired: false }))}
                    {!retired && used && action("invoiceSeries.retire", "retire", () => void askLeave(known))}
                    {!retired && !used && action("common.delete", "delete", () => void askLeave(known))}
                  </span>
                )}
              </TableCell>
            </TableRow>
          );
        })}
      </SettingsTable>
      {series.length === 0 && <p className="text-ink-2">{translate("invoiceSeries.empty")}</p>}
      {failure && <SettingsError>{failure}</SettingsError>}
    </>
  );
}

/**
 * The order of the tests matters: a retired series can still have isDefault set, and must not be
 * shown as the default.
 */
function statusBadge({ retired, isDefault }: InvoiceSeries) {
  if (retired) return <ToneBadge>{translate("invoiceSeries.statusRetired")}</ToneBadge>;
  if (isDefault) return <ToneBadge tone="accent">{translate("invoiceSeries.statusDefault")}</ToneBadge>;
  return <ToneBadge tone="success">{translate("words.active")}</ToneBadge>;
}

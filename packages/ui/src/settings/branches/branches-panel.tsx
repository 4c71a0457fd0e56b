/*
 * Lists the branches and the GST registrations in two tables, and opens a dialog to edit a row of
 * either. BranchesPanel keeps what is being edited in two states, null for nothing, and the tables
 * only hand up the row that was pressed. Closing and reopening a branch goes past those dialogs:
 * BranchTable writes isActive itself, after a question when it closes. Each row asks
 * useRulesBranch whether this user may change it, and null is asked for what belongs to no single
 * branch.
 */
import { useState } from "react";
import type { Branch, BranchList, GstRegistration } from "#shared/commerce/branches.ts";
import { useBranches, useRulesBranch, useUpdateBranch } from "#ui/data/branches.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { turned } from "#ui/kit/record/changes.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useAttempt } from "../kit/attempt.ts";
import { SettingsError, SettingsNotice } from "../kit/notice.tsx";
import { SettingsContent, TitledPanelFrame } from "../kit/panel.tsx";
import { RowButton, SettingsTable, TablePart, TablePending } from "../kit/table-part.tsx";
import { BranchDialog } from "./branch-dialog.tsx";
import { useBranchesCodedAsCounters } from "./code-twin.ts";
import { GstRegistrationDialog } from "./registration-dialog.tsx";
import { gstRegistrationLabel, registrationNumber } from "./registration-label.ts";
import { BranchSharingCard } from "./sharing.tsx";

/**
 * Stands in until the branches have loaded, so that the registrations and the dialogs get a list
 * without a check for undefined. It has no sharing, which keeps the sharing card away as well.
 */
const EMPTY_LIST: BranchList = { branches: [], registrations: [] };

/** The shops and offices of the business, and the GST registrations that they bill under. */
export function BranchesPanel() {
  // The whole query result is kept beside its data because TablePending takes it to show the wait
  // or the load error.
  const branches = useBranches();
  const { data } = branches;
  // The branch table waits for data itself, while the registration table takes this list and has
  // no rows until then.
  const list = data ?? EMPTY_LIST;
  // A branch to edit, "new" for one to add, or null while the dialog is closed. BranchDialog gets
  // null for "new", so the two meanings of null must not be mixed up.
  const [edited, setEdited] = useState<Branch | "new" | null>(null);
  const [registration, setRegistration] = useState<GstRegistration | null>(null);
  const title = translate("settings.nav.branches");
  // Asked before the return for a missing permission, since React needs the same hooks in the same
  // order at each render. A new hook belongs above that return too.
  const rulesAll = useRulesBranch()(null);
  if (!usePermission("branches.manage")) {
    return (
      <TitledPanelFrame title={title}>
        <SettingsNotice title={title} note={translate("settings.denied.note")} />
      </TitledPanelFrame>
    );
  }

  // GstRegistrationDialog is mounted only while a registration is set, so its draft starts afresh
  // from that registration at each opening. The sharing card needs three things at once: the right
  // over all branches, a sharing in the list, and sharingLocked.
  return (
    <TitledPanelFrame title={title}>
      <SettingsContent>
        <TablePart
          intro={translate("settings.branches.intro")}
          action={
            rulesAll && (
              <Button disabled={!data} onClick={() => setEdited("new")} guide="settings.branches.add">
                {translate("settings.branches.add")}
              </Button>
            )
          }
        >
          {!data && <TablePending {...branches} title={translate("settings.branches.loadError")} />}
          {data && <BranchTable list={data} onEdit={setEdited} />}
        </TablePart>
        <TablePart
          title={translate("settings.branches.registrations")}
          intro={translate("settings.branches.registrationsIntro")}
        >
          <RegistrationTable list={list} onEdit={setRegistration} />
        </TablePart>
        {rulesAll && list.sharing && list.sharingLocked && <BranchSharingCard sharing={list.sharing} />}
      </SettingsContent>
      {edited && (
        <BranchDialog branch={edited === "new" ? null : edited} list={list} onClose={() => setEdited(null)} />
      )}
      {registration && (
        <GstRegistrationDialog registration={registration} onClose={() => setRegistration(null)} />
      )}
    </TitledPanelFrame>
  );
}

/**
 * Below the rows stand one error for each branch that is coded as a counter and the failure of a
 * reopening. A failed closing has its own text in askDeed and does not pass through attempt.
 */
function BranchTable({ list, onEdit }: { list: BranchList; onEdit: (branch: Branch) => void }) {
  const update = useUpdateBranch();
  const { failure, attempt } = useAttempt("settings.branches.saveError");
  // Counted over the whole list, also over branches that this user may not change. With two open
  // branches either can be closed; then the count is 1 and the button of the remaining one goes
  // off, while closed branches can still be reopened.
  const openCount = list.branches.filter((branch) => branch.isActive).length;
  // Gives back the promise of the write, so that askDeed and attempt can wait for it and tell a
  // failure.
  const setOpen = (branch: Branch, isActive: boolean) =>
    update.mutateAsync({ id: branch.id, input: turned(branch, { isActive }) });
  // Only closing is asked about first; reopening writes at once through attempt.
  const askClose = (branch: Branch) =>
    askDeed({
      title: translate("settings.branches.closeTitle", { name: branch.name }),
      text: translate("settings.branches.closeBody"),
      confirmLabel: translate("settings.branches.close"),
      // The branch is the one of the row that was pressed, and nothing is written before the
      // question is confirmed.
      run: () => setOpen(branch, false),
      moves: "nothing",
      failed: "settings.branches.saveError",
    });
  // Endings of text keys: "colCode" is read as settings.branches.colCode. The empty heading added
  // below belongs to the cell with the buttons, so five names here make six columns, as many as
  // each row has cells.
  const columns = ["colBranch", "colCode", "colRegistration", "colType", "colStatus"] as const;
  const isCodedAsCounter = useBranchesCodedAsCounters();
  const rules = useRulesBranch();

  return (
    <>
      <SettingsTable columns={[...columns.map((column) => translate(`settings.branches.${column}`)), ""]}>
        {list.branches.map((branch) => {
          // Undefined if the list has no registration with this id; the cell then stays empty.
          const registration = list.registrations.find(({ id }) => id === branch.registrationId);
          // Without any open branch nobody could bill, nor open the settings to undo it.
          const isLast = branch.isActive && openCount === 1;
          return (
            <TableRow key={branch.id} named={branch.name}>
              <TableCell className="w-1/3 max-w-0 font-medium" title={branch.name}>
                {branch.name}
              </TableCell>
              <TableCell className="input-mono">
                {branch.invoiceCode ?? translate("settings.branches.noCode")}
              </TableCell>
              {/* Told in full below: it leaves the names their room. */}
              <TableCell className="w-1/3 max-w-0">
                {registration && gstRegistrationLabel(registration)}
              </TableCell>
              <TableCell>
                {translate(branch.isTrading ? "settings.branches.trading" : "settings.branches.office")}
              </TableCell>
              <TableCell>
                <ToneBadge tone={branch.isActive ? "success" : "neutral"}>
                  {translate(branch.isActive ? "settings.branches.open" : "settings.branches.closed")}
                </ToneBadge>
              </TableCell>
              <TableCell>
                {rules(branch.id) && (
                  <span className="flex justify-end gap-1">
                    <RowButton
                      label={translate("common.edit")}
                      onClick={() => onEdit(branch)}
                      guide="settings.branches.edit"
                    />
                    <RowButton
                      label={translate(
                        branch.isActive ? "settings.branches.close" : "settings.branches.reopen",
                      )}
                      disabled={update.isPending || isLast}
                      title={isLast ? translate("settings.branches.lastOpen") : undefined}
                      onClick={() =>
                        void (branch.isActive ? askClose(branch) : attempt(() => setOpen(branch, true)))
                      }
                      guide="settings.branches.close"
                    />
                  </span>
                )}
              </TableCell>
            </TableRow>
          );
        })}
      </SettingsTable>
      {list.branches.filter(isCodedAsCounter).map(({ id, name, invoiceCode }) => (
        <SettingsError key={id}>
          {translate("settings.branches.codedAsTill", { name, code: invoiceCode ?? "" })}
        </SettingsError>
      ))}
      {failure && <SettingsError>{failure}</SettingsError>}
    </>
  );
}

interface RegistrationTableProps {
  list: BranchList;
  onEdit: (registration: GstRegistration) => void;
}

/**
 * Edit shows only to a user who may change each branch that bills under the registration, because
 * the branches share it. A registration without branches can be edited by whoever sees the panel,
 * as every is true for an empty list.
 */
function RegistrationTable({ list, onEdit }: RegistrationTableProps) {
  const rules = useRulesBranch();
  // Gives both the number in the branches column and the branches whose rules decide on Edit.
  // Closed branches are among them, since isActive is not looked at.
  const branchesOf = ({ id }: GstRegistration) =>
    list.branches.filter((branch) => branch.registrationId === id);
  return (
    <SettingsTable
      columns={[
        translate("settings.branches.gstin"),
        translate("settings.branches.colState"),
        translate("settings.branches.schemeLabel"),
        { label: translate("settings.branches.colBranches"), align: "right" },
        "",
      ]}
    >
      {list.registrations.map((registration) => (
        <TableRow key={registration.id} named={registrationNumber(registration)}>
          <TableCell className="input-mono w-1/3 font-medium">{registrationNumber(registration)}</TableCell>
          <TableCell>{registration.state}</TableCell>
          <TableCell>{translate(`settings.branches.scheme.${registration.scheme}`)}</TableCell>
          <TableCell align="right">{branchesOf(registration).length}</TableCell>
          <TableCell align="right">
            {branchesOf(registration).every(({ id }) => rules(id)) && (
              <RowButton
                label={translate("common.edit")}
                onClick={() => onEdit(registration)}
                guide="settings.branches.edit-registration"
              />
            )}
          </TableCell>
        </TableRow>
      ))}
    </SettingsTable>
  );
}

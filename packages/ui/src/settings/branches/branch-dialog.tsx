/*
 * Shows one dialog for adding a branch and for editing one, along with the scheme and GSTIN fields
 * it exports. What is typed lives in a single BranchDraft, and the save is built from it, either
 * as a full new branch or as the fields that changed. The same draft feeds the number preview, the
 * length check and the search for a twin code; the last two hold back the save button.
 */
import { useState } from "react";
import {
  BRANCH_NAME_MAX,
  type Branch,
  type BranchList,
  GST_SCHEMES,
  type GstScheme,
} from "#shared/commerce/branches.ts";
import { DEFAULT_BRANCH_NUMBER_MODE } from "#shared/rules/numbering.ts";
import { useCreateBranch, useUpdateBranch } from "#ui/data/branches.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { gstinNote } from "#ui/kit/fields/faults.ts";
import { Options, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { WriteDialog } from "../kit/write-dialog.tsx";
import {
  type BranchDraft,
  branchDraftFrom,
  branchUpdateFrom,
  invoiceCodeOf,
  isBranchComplete,
  NEW_REGISTRATION_ID,
  newBranchFrom,
  typedInvoiceCode,
} from "./branch-draft.ts";
import { BranchNumberPreview, BranchNumberTooLong } from "./branch-number-preview.tsx";
import { useCodeTwin } from "./code-twin.ts";
import { useBranchNumberOverflow } from "./number-overflow.ts";
import { gstRegistrationLabel } from "./registration-label.ts";
import { BranchSharingChooser } from "./sharing.tsx";

interface BranchDialogProps {
  /** Null adds a new one. */
  branch: Branch | null;
  /**
   * Read live for the registrations; the branches are taken from it once, on opening.
   */
  list: BranchList;
  onClose: () => void;
}

export function BranchDialog({ branch, list, onClose }: BranchDialogProps) {
  // Built once, on the first render. A list that is read again while the dialog is open does not
  // overwrite what was typed.
  const [draft, setDraft] = useState(() => branchDraftFrom(branch, list.registrations));
  // The starting point for the comparison on save. It passes through branchUpdateFrom just as the
  // final draft does, so a space added after the name is trimmed on both sides and does not count
  // as a change.
  const [before] = useState(() => branchUpdateFrom(draft));
  // Merges into the draft of this render, so two calls in one event would lose the first; pass
  // changes that belong together in one object.
  const set = (changes: Partial<BranchDraft>) => setDraft({ ...draft, ...changes });
  const create = useCreateBranch();
  const update = useUpdateBranch();

  // A new branch has no mode yet, so the preview uses the default.
  const numberMode = branch?.numberMode ?? DEFAULT_BRANCH_NUMBER_MODE;
  const invoiceCode = invoiceCodeOf(draft);
  const overflow = useBranchNumberOverflow(branch, invoiceCode);
  // As they were on opening: after a lost answer the list may have the new branch already.
  const [branches] = useState(list.branches);
  // True when the second branch is being added. Because the count comes from the frozen list, a
  // retry after a lost answer still carries the sharing choices.
  const asksSharing = !branch && branches.length === 1;
  const { registrationId } = draft;
  // A result here is shown as the error of the code field and blocks the save.
  const twins = useCodeTwin({ id: branch?.id ?? "", registrationId, invoiceCode }, branches);

  // The registration can be picked for a new branch and is fixed afterwards; branchUpdateFrom
  // leaves it out to match. Scheme and GSTIN appear for a new registration, and the GSTIN goes
  // away again for an unregistered one. Ticking the head office box hides the number preview but
  // not the length error, since the code still blocks the save then.
  return (
    <WriteDialog
      title={translate(branch ? "settings.branches.editTitle" : "settings.branches.addTitle")}
      onClose={onClose}
      write={() =>
        branch
          ? update.mutateAsync({ id: branch.id, input: changedFields(before, branchUpdateFrom(draft)) })
          : create.mutateAsync(newBranchFrom(draft, asksSharing))
      }
      failed="settings.branches.saveError"
      canSave={isBranchComplete(draft) && !overflow && !twins}
      size="md"
      guide="settings.branches.edit-modal"
      saveGuide="settings.branches.save"
    >
      <TextField
        label={translate("settings.branches.name")}
        value={draft.name}
        maxLength={BRANCH_NAME_MAX}
        placeholder={translate("settings.branches.namePlaceholder")}
        onChange={(text) => set({ name: text })}
        guide="settings.branches.name"
      />
      <SelectField
        label={translate("settings.branches.registration")}
        hint={branch && translate("settings.branches.registrationFixed")}
        value={draft.registrationId}
        disabled={branch !== null}
        onChange={(registrationId) => set({ registrationId })}
        guide="settings.branches.registration"
      >
        {list.registrations.map((registration) => (
          <option key={registration.id} value={registration.id}>
            {gstRegistrationLabel(registration)}
          </option>
        ))}
        {!branch && (
          <option value={NEW_REGISTRATION_ID}>{translate("settings.branches.newRegistration")}</option>
        )}
      </SelectField>
      {draft.registrationId === NEW_REGISTRATION_ID && (
        <>
          <SchemeField
            value={draft.newScheme}
            onChange={(newScheme) => set({ newScheme })}
            guide="settings.branches.new-scheme"
          />
          {draft.newScheme !== "unregistered" && (
            <GstinField
              value={draft.newGstin}
              onChange={(newGstin) => set({ newGstin })}
              guide="settings.branches.new-gstin"
            />
          )}
        </>
      )}
      <TextField
        label={translate("settings.branches.code")}
        hint={translate("settings.branches.codeHelp")}
        error={twins ?? undefined}
        mono
        value={draft.invoiceCode}
        onChange={(text) => set({ invoiceCode: typedInvoiceCode(text) })}
        guide="settings.branches.invoice-code"
      />
      <div className="flex flex-col gap-1 empty:hidden">
        {!draft.isOffice && <BranchNumberPreview invoiceCode={invoiceCode} numberMode={numberMode} />}
        {overflow && <BranchNumberTooLong overflow={overflow} />}
        {!draft.isOffice && (
          <p className="text-label text-ink-3">{translate("settings.branches.numberModeNote")}</p>
        )}
      </div>
      {asksSharing && <BranchSharingChooser value={draft.sharing} onChange={(sharing) => set({ sharing })} />}
      <CheckboxInput
        label={translate("settings.branches.officeLabel")}
        checked={draft.isOffice}
        onChange={(event) => set({ isOffice: event.target.checked })}
        guide="settings.branches.head-office"
      />
    </WriteDialog>
  );
}

interface SchemeFieldProps {
  value: GstScheme;
  onChange: (scheme: GstScheme) => void;
  guide: string;
}

export const SchemeField = ({ value, onChange, guide }: SchemeFieldProps) => (
  <SelectField
    label={translate("settings.branches.schemeLabel")}
    value={value}
    onChange={(picked) => {
      // The select hands back plain text. Looking it up in GST_SCHEMES gives a typed scheme, and
      // text that matches none is dropped without calling onChange.
      const chosen = GST_SCHEMES.find((scheme) => scheme === picked);
      if (chosen) onChange(chosen);
    }}
    guide={guide}
  >
    <Options of={GST_SCHEMES} text={(scheme) => translate(`settings.branches.scheme.${scheme}`)} />
  </SelectField>
);

interface GstinFieldProps {
  value: string;
  onChange: (gstin: string) => void;
  guide: string;
}

/**
 * The note on the number is passed as a hint, not as an error. For a new branch, isBranchComplete
 * asks no more than that the field is not blank.
 */
export const GstinField = ({ value, onChange, guide }: GstinFieldProps) => (
  <TextField
    label={translate("settings.branches.gstin")}
    hint={gstinNote(value)}
    mono
    value={value}
    placeholder={translate("settings.branches.gstinPlaceholder")}
    onChange={onChange}
    guide={guide}
  />
);

/*
 * Edits the scheme, GSTIN, first day of GST and composition rate of one registration. The fields
 * write into a draft of plain strings, and registrationUpdateFrom turns the draft into an update
 * with null for what is empty. On saving, that update is compared with the one taken at opening,
 * so that the changes are sent, along with the state that the GSTIN names. Before a change that
 * ends GST, mayEndGst has to agree.
 */
import { useState } from "react";
import type { GstRegistration, UpdateGstRegistration } from "#shared/commerce/branches.ts";
import { gstStateName } from "#shared/documents/gst-states.ts";
import { COMPOSITION_RATE_PLACEHOLDER } from "#shared/money/gst.ts";
import { useUpdateGstRegistration } from "#ui/data/branches.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { gstinText } from "#ui/kit/fields/text-readers.ts";
import { changedFields, turned } from "#ui/kit/record/changes.ts";
import { WriteDialog } from "../kit/write-dialog.tsx";
import { GstinField, SchemeField } from "./branch-dialog.tsx";
import { mayEndGst } from "./end-of-gst.ts";

/**
 * What the inputs hold: empty text where the registration has null, since a controlled input needs
 * a string.
 */
interface RegistrationDraft extends Pick<GstRegistration, "scheme"> {
  gstin: string;
  gstFrom: string;
  compositionRate: string;
}

/** Only a registered business has a GSTIN and a first day of GST, and only composition a rate of its own. */
function registrationUpdateFrom(draft: RegistrationDraft): UpdateGstRegistration {
  // The rate is in the update only under composition, where a blank one becomes null. Under
  // "regular" the key is missing altogether, so nothing is said about a rate that is stored.
  const { scheme } = draft;
  // The draft still holds a GSTIN that was typed before, though its field is hidden; here it is
  // dropped from the update. Going back to another scheme before saving brings it up again.
  if (scheme === "unregistered") return { scheme, gstin: null, gstFrom: null };
  return {
    scheme,
    gstin: gstinText(draft.gstin) || null,
    gstFrom: draft.gstFrom || null,
    ...(scheme === "composition" && { compositionRate: draft.compositionRate.trim() || null }),
  };
}

interface GstRegistrationDialogProps {
  registration: GstRegistration;
  onClose: () => void;
}

export function GstRegistrationDialog({ registration, onClose }: GstRegistrationDialogProps) {
  const [draft, setDraft] = useState<RegistrationDraft>({
    scheme: registration.scheme,
    gstin: registration.gstin ?? "",
    gstFrom: registration.gstFrom ?? "",
    compositionRate: registration.compositionRate ?? "",
  });
  // Taken once, at opening, and through the same function as the later update. Both sides are then
  // trimmed and emptied alike, so that an untouched "" and a stored null do not look like a
  // change.
  const [before] = useState(() => registrationUpdateFrom(draft));
  // Builds on the draft of the current render, so fields that change together belong in one call.
  const set = (changes: Partial<RegistrationDraft>) => setDraft({ ...draft, ...changes });
  const update = useUpdateGstRegistration();

  return (
    <WriteDialog
      title={translate("settings.branches.registration")}
      onClose={onClose}
      write={() => {
        const after = registrationUpdateFrom(draft);
        // Scheme and GSTIN are named as a pair, because each is judged with the other.
        const changes = changedFields(before, after, [["scheme", "gstin"]]);
        // With the state of another GSTIN, each local sale would be taxed as one across the border.
        const state = gstStateName(after.gstin);
        // Without a state name for the GSTIN, the input says nothing about the state. One that
        // begins with 29 names Karnataka.
        const input = { ...changes, ...(state && turned(registration, { state })) };
        return update.mutateAsync({ id: registration.id, input });
      }}
      confirms={() => mayEndGst(registration, { ...registration, ...registrationUpdateFrom(draft) })}
      failed="settings.branches.saveError"
      guide="settings.branches.registration-modal"
    >
      <SchemeField
        value={draft.scheme}
        onChange={(scheme) => set({ scheme })}
        guide="settings.branches.registration-scheme"
      />
      {draft.scheme !== "unregistered" && (
        <>
          <GstinField
            value={draft.gstin}
            onChange={(gstin) => set({ gstin })}
            guide="settings.branches.registration-gstin"
          />
          <FormField
            label={translate("settings.branches.gstFrom")}
            hint={translate("settings.branches.gstFromHelp")}
          >
            {(field) => (
              <DateInput
                {...field}
                value={draft.gstFrom}
                onChange={(gstFrom) => set({ gstFrom })}
                guide="settings.branches.registration-gst-from"
                className="w-50"
              />
            )}
          </FormField>
        </>
      )}
      {draft.scheme === "composition" && (
        <TextField
          label={translate("settings.branches.compositionRate")}
          className="w-50"
          mono
          inputMode="decimal"
          value={draft.compositionRate}
          placeholder={COMPOSITION_RATE_PLACEHOLDER}
          onChange={(text) => set({ compositionRate: text })}
          guide="settings.branches.registration-composition-rate"
        />
      )}
    </WriteDialog>
  );
}

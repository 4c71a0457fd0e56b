/*
 * Lets a shop with several registrations choose one, and labels each by GSTIN and state. The
 * choice is held by the caller, which gets the id of the picked registration.
 */
import type { GstRegistrationRef } from "#shared/accounting/gst-periods.ts";
import { translate } from "#ui/i18n/translate.ts";
import { GstPicker } from "./picker.tsx";

/**
 * The id identifies the choice, the other two fields make its label. A missing GSTIN is replaced
 * by a translated text.
 */
type Registration = Pick<GstRegistrationRef, "id" | "gstin" | "state">;

/** "29ABCDE1234F1Z5 · Karnataka" */
export const gstRegistrationPickLabel = ({ gstin, state }: Registration) =>
  [gstin || translate("reports.gst.noGstin"), state].filter(Boolean).join(" · ");

interface GstRegistrationPickerProps {
  registration: Registration | undefined;
  registrations: readonly Registration[] | undefined;
  onPick: (id: string) => void;
  guide?: string;
}

/** Whose return it is, for shops with several registrations. */
export function GstRegistrationPicker(props: GstRegistrationPickerProps) {
  const { registration, registrations = [], onPick, guide = "reports.gst.registration" } = props;
  // A single registration leaves no choice, and unloaded data gives none either, so nothing is
  // shown in both cases.
  if (!registration || registrations.length < 2) return null;
  return (
    <GstPicker
      icon="snCompany"
      label={gstRegistrationPickLabel(registration)}
      title={translate("reports.gst.registrationLabel")}
      width={260}
      value={registration.id}
      options={registrations.map((one) => ({ value: one.id, label: gstRegistrationPickLabel(one) }))}
      onPick={onPick}
      guide={guide}
      mono
    />
  );
}

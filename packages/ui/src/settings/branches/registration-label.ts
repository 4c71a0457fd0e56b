/*
 * Gives the texts by which a registration is shown in tables.
 */
import type { GstRegistration } from "#shared/commerce/branches.ts";
import { translate } from "#ui/i18n/translate.ts";

/**
 * The scheme is looked at first, so an unregistered business is named as such even if a GSTIN is
 * stored with it.
 */
export const registrationNumber = ({ scheme, gstin }: Pick<GstRegistration, "scheme" | "gstin">) =>
  scheme === "unregistered"
    ? translate("settings.branches.scheme.unregistered")
    : (gstin ?? translate("settings.branches.gstinMissing"));

/** "33AABCU9603R1ZM · Tamil Nadu" */
export const gstRegistrationLabel = (registration: Pick<GstRegistration, "scheme" | "gstin" | "state">) =>
  [registrationNumber(registration), registration.state].filter(Boolean).join(" · ");

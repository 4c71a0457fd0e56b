import {
  defaultGstPeriod,
  type GstPeriodKind,
  type GstRegistrationRef,
  parseGstPeriod,
} from "#shared/accounting/gst-periods.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { invalid } from "../refusal.ts";

/** The return that is being filed, unless another is asked for. */
export function gstPeriodAsked({ now, query }: Call, kind: GstPeriodKind) {
  const period = query.period ?? defaultGstPeriod(kind, businessDate(now));
  const bounds = parseGstPeriod(period);
  if (!bounds) throw invalid("Not a GST return period");
  return { period, kind: bounds.kind, from: bounds.from, to: bounds.to };
}

export function registrationOf({ shop, query }: Call) {
  const registrations: GstRegistrationRef[] = shop.registrations
    .all()
    .map(({ id, gstin, state, scheme }) => ({
      id,
      gstin,
      state,
      scheme,
    }));
  const registration = registrations.find(({ id }) => id === query.registrationId) ?? registrations[0];
  return { registration, registrations };
}

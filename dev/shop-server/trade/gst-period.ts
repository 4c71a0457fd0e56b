/*
 * Works out from a request's query which GST return is meant: the period with its bounds, and the
 * registration with the branches it covers. registrationOf picks among the shop's registrations
 * whatever the view, while returnAsked takes its list and keeps those with a branch in view.
 * Nothing in the shop is changed.
 */
import {
  defaultGstPeriod,
  type GstPeriodKind,
  type GstRegistrationRef,
  parseGstPeriod,
} from "#shared/accounting/gst-periods.ts";
import type { Branch } from "#shared/commerce/branches.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { invalid } from "../refusal.ts";

/** The return that is being filed, unless another is asked for. */
export function gstPeriodAsked({ now, query }: Call, kind: GstPeriodKind) {
  const period = query.period ?? defaultGstPeriod(kind, businessDate(now));
  // A default period goes through the same parse as one that was asked for, so from and to come
  // from one place.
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

/** Whose return is prepared, with its branches in view: two registrations are never merged. */
export function returnAsked(call: Call) {
  const { shop, query, viewedBranches } = call;
  const branches = shop.branches.all();
  const inView = branches.filter(({ id }) => viewedBranches.includes(id));
  const registrations = registrationOf(call).registrations.filter((known) =>
    inView.some(({ registrationId }) => registrationId === known.id),
  );
  // Looked up again in the narrowed list: an id whose branches are out of view falls back to the
  // first registration in view. With three branches under it and two in view, 3 > 2 makes it
  // partial.
  const registration = registrations.find(({ id }) => id === query.registrationId) ?? registrations[0];
  const isOwn = ({ registrationId }: Branch) => registrationId === registration?.id;
  return {
    registrations,
    registration: registration && {
      ...registration,
      partial: branches.filter(isOwn).length > inView.filter(isOwn).length,
    },
    branchIds: inView.filter(isOwn).map(({ id }) => id),
  };
}

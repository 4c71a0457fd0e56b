import { useEffect } from "react";
import { create } from "zustand";
import { isTaxed, resolveTaxPolicy } from "#shared/rules/tax-policy.ts";
import { readStored, writeStored } from "#ui/lib/stored.ts";
import { useBranches } from "./branches.ts";
import { useCurrentBranch } from "./current-branch.ts";
import { useToday } from "./day.ts";

/**
 * Since when the bills of this branch carry no GST any more. The shop's server taxes each paper by the scheme that holds as it is
 * entered, whatever its date.
 */
export const useGstEnd = create<{ since: string | null }>(() => ({ since: null }));

/** What a counter keeps of a registration that is taxed, until it ends. */
const TAXED = "taxed";

/** For the frame: the server does not say when a scheme changed, but a counter sees it. */
export function useWatchGstEnd(): void {
  const today = useToday();
  const { here } = useCurrentBranch();
  const own = useBranches().data?.registrations.find(({ id }) => id === here?.registrationId);
  const isTaxedNow = own && isTaxed(resolveTaxPolicy({ gstin: own.gstin, scheme: own.scheme }, ""));
  useEffect(() => {
    if (!own) return;
    const key = `tobrenk.gst-end.${own.id}`;
    const kept = readStored(key);
    const ended = kept === TAXED ? own.gstFrom || today : kept;
    const since = isTaxedNow ? null : ended;
    useGstEnd.setState({ since });
    const next = isTaxedNow ? TAXED : ended;
    if (next !== kept) writeStored(key, next);
  }, [own, isTaxedNow, today]);
}

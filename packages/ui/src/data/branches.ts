import { useMutation, useQueryClient } from "@tanstack/react-query";
import type { Branch, CreateBranch } from "#shared/commerce/branches.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useMe } from "#ui/session/me.ts";
import { useViewsAllBranches } from "./branch-view.ts";
import { useCopyToCounter } from "./device-state.ts";
import { shows } from "./once-write.ts";
import { readAgain } from "./read-again.ts";
import { useRead } from "./reads.ts";
import { type RecordChange, useSaveOnce } from "./writes.ts";

export const useBranches = () => useRead(api.branches.list);

export function useHasMultipleBranches(): boolean {
  const { data } = useBranches();
  return (data?.branches.filter((branch) => branch.isActive).length ?? 0) > 1;
}

/**
 * Whether this person settles what belongs to a branch: who works at one of several rules no other, nor what they have in common
 * (null).
 */
export function useRulesBranch(): (branchId: string | null) => boolean {
  const own = useMe().data?.branchIds ?? [];
  const branches = useBranches().data?.branches ?? [];
  const worksAtAll = own.length === 0 || branches.every(({ id, isActive }) => !isActive || own.includes(id));
  return (branchId) => worksAtAll || (branchId !== null && own.includes(branchId));
}

/** Says of figures that they are the whole shop's, while the screen stands under one of its branches. */
export function useOfWholeShop(figures: string | undefined): string | undefined {
  const hasSeveral = useHasMultipleBranches();
  const viewsAll = useViewsAllBranches();
  return figures && hasSeveral && !viewsAll ? `${figures} · ${translate("common.ofAllBranches")}` : figures;
}

/**
 * Done when all that is in view is read again: the settings carry the branch's GST details, the goods its prices, and the staff
 * its name.
 */
function useBranchWrite<Input>(write: (input: Input) => Promise<unknown>) {
  const queryClient = useQueryClient();
  const copyToCounter = useCopyToCounter();
  return useMutation({
    mutationFn: write,
    onSuccess: copyToCounter,
    onSettled: () => readAgain(queryClient, "settings"),
  });
}

/** The branch that an unanswered try has made: it could not be deleted again, nor could its registration. */
async function branchMadeFrom({ registrationId, newRegistration, ...branch }: CreateBranch) {
  const { branches, registrations } = await api.branches.list();
  const isUnderIt = ({ registrationId: id }: Branch) => {
    const registration = registrations.find((other) => other.id === id);
    return newRegistration ? registration && shows(registration, newRegistration) : id === registrationId;
  };
  const isIt = ({ name, invoiceCode }: Branch) =>
    name === branch.name && invoiceCode === (branch.invoiceCode ?? null);
  return branches.find((other) => isIt(other) && isUnderIt(other)) ?? null;
}

export const useCreateBranch = () =>
  useSaveOnce<CreateBranch, Branch>(
    {
      send: (branch) => api.branches.create(branch),
      about: ({ name }) => `branch ${name}`,
      madeBefore: branchMadeFrom,
      nameOf: ({ name }) => name,
    },
    "settings",
  );
export const useUpdateBranch = () =>
  useBranchWrite(({ id, input }: RecordChange<Parameters<typeof api.branches.update>[1]>) =>
    api.branches.update(id, input),
  );
export const useUpdateBranchSharing = () => useBranchWrite(api.branches.updateSharing);
export const useUpdateGstRegistration = () =>
  useBranchWrite(({ id, input }: RecordChange<Parameters<typeof api.gstRegistrations.update>[1]>) =>
    api.gstRegistrations.update(id, input),
  );

/**
 * Gives the text of a record's branch cell, or null when a list needs no branch column: only a shop whose
 * branches keep these records apart, seen over all branches, has one.
 */
export function useBranchLabeler(entity: "items" | "customers" | "suppliers") {
  const { data } = useBranches();
  const several = useHasMultipleBranches();
  const viewsAll = useViewsAllBranches();
  if (!data || !several || !viewsAll || data.sharing?.[entity] !== "separate") return null;
  const names = new Map(data.branches.map((branch) => [branch.id, branch.name]));
  return (branchId: string | null | undefined) =>
    branchId ? (names.get(branchId) ?? "") : translate("nav.branch.shared");
}

import { useNavigate } from "react-router";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { usePermission } from "#ui/session/permissions.ts";
import type { OpenLedger } from "./rows.tsx";

export interface StatementTree {
  isDetailed: boolean;
  /** Opens all groups or closes them, whatever was opened one by one. */
  toggleDetailed: () => void;
  isOpen: (group: string) => boolean;
  toggle: (group: string) => void;
}

/** Which groups of a statement are open. */
export function useStatementTree(reportId: string): StatementTree {
  const [{ isDetailed, toggled }, setTree] = useLeftState(`${reportId}.tree`, {
    isDetailed: false,
    toggled: [] as string[],
  });
  return {
    isDetailed,
    toggleDetailed: () => setTree({ isDetailed: !isDetailed, toggled: [] }),
    isOpen: (group) => isDetailed !== toggled.includes(group),
    toggle: (group) =>
      setTree({
        isDetailed,
        toggled: toggled.includes(group) ? toggled.filter((key) => key !== group) : [...toggled, group],
      }),
  };
}

/** Leads from a statement's line to the account's ledger over the same days. */
export function useOpenLedger(window: { from?: string | null; to?: string | null } | undefined): OpenLedger {
  const navigate = useNavigate();
  const canView = usePermission("accounting.view");
  if (!canView) return undefined;
  return (accountId) => {
    const parameters = new URLSearchParams({ account: accountId });
    if (window?.from) parameters.set("from", window.from);
    if (window?.to) parameters.set("to", window.to);
    void navigate(`${ACCOUNTING_ROUTES.ledgers}?${parameters}`);
  };
}

/*
 * Hosts the forms for every kind of new account under one bar that switches between them. The kind
 * is read from the address, limited to what the user may create, and decides between a party form
 * and NewLedgerAccount. Forms report what is typed into a draft held here, which outlives the
 * switch from one form to the next. They also share one way out, which treats a saved record
 * differently from an abandoned one.
 */
import { type ReactNode, useState } from "react";
import { useLocation, useNavigate, useSearchParams } from "react-router";
import { api } from "#ui/api/endpoints.ts";
import { CustomerFormPage } from "#ui/customers/form/customer-form-page.tsx";
import type { PartyDraft } from "#ui/data/party-draft.ts";
import { useRead } from "#ui/data/reads.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import {
  ACCOUNT_TYPE_PARAM,
  ACCOUNTING_ROUTES,
  NEW_ACCOUNT_KINDS,
  type NewAccountKind,
} from "#ui/paths/accounting.ts";
import { SalespersonFormScreen } from "#ui/sales-team/form/salesperson-form.tsx";
import { usePermissionChecker } from "#ui/session/permissions.ts";
import { SupplierForm } from "#ui/suppliers/form/supplier-form.tsx";
import { isPartyKind, PARTY_CONTROL_ROLES } from "./new-account-kinds.ts";
import { NewLedgerAccount } from "./new-ledger-account.tsx";

/** What adds each kind. A right counts only while the shop has its module. */
const PERMISSIONS: Readonly<Record<NewAccountKind, string>> = {
  customer: "customers.create",
  supplier: "suppliers.create",
  salesperson: "salespersons.create",
  bank: "accounting.account.manage",
  cash: "accounting.account.manage",
  other: "accounting.account.manage",
};

/**
 * Needs an entry for every kind that isPartyKind accepts, as the screen looks the form up without
 * a fallback.
 */
const PARTY_FORMS = {
  customer: CustomerFormPage,
  supplier: SupplierForm,
  salesperson: SalespersonFormScreen,
};

/** Whatever money is owed by, owed to or kept in begins here; a name typed for one kind stays for the next. */
export function NewAccountScreen() {
  usePageHeader({ title: translate("accounting.newAccount.pageTitle"), hideChrome: true });
  useHideBanners();
  const [params, setParams] = useSearchParams();
  const [draft, setDraft] = useState<PartyDraft>({});
  const isPermitted = usePermissionChecker();
  // Any non-empty field of the draft counts as typed. This and the other hooks stand above the
  // early return for missing permission, so they run in the same order on every render.
  const leave = useLeave(Object.values(draft).some(Boolean));

  const offered = NEW_ACCOUNT_KINDS.filter((kind) => isPermitted(PERMISSIONS[kind]));
  // A kind in the address that is unknown or not permitted falls back to the first one offered.
  // Nothing is left to fall back to when no kind is permitted.
  const kind = offered.find((one) => one === params.get(ACCOUNT_TYPE_PARAM)) ?? offered[0];
  if (!kind) return <CenteredNotice message="accounting.newAccount.noPermission" />;

  // Choosing a kind replaces the history entry instead of adding one. Otherwise going back one
  // step would return to the previous kind rather than leave the screen.
  const header = (
    <KindBar
      kind={kind}
      offered={offered}
      onKind={(chosen) => setParams({ [ACCOUNT_TYPE_PARAM]: chosen }, { replace: true })}
    />
  );
  // Merges into the latest draft, so a form that reports just a name does not wipe the other
  // fields.
  const addToDraft = (change: PartyDraft) => setDraft((now) => ({ ...now, ...change }));
  const shared = { header, onDone: leave, onDraftChange: addToDraft };
  if (!isPartyKind(kind)) {
    // The key remounts the form when the kind changes. Bank and cash use the same component, and
    // without it the second would keep the form state of the first.
    return <NewLedgerAccount key={kind} kind={kind} initialName={draft.name ?? ""} {...shared} />;
  }
  const PartyForm = PARTY_FORMS[kind];
  return <PartyForm key={kind} initial={draft} {...shared} />;
}

/** Back to where the page was opened from. */
function useLeave(hasTyped: boolean) {
  const leaveTo = useAskedDeparture(hasTyped);
  const navigate = useNavigate();
  const { key } = useLocation();
  // The first page of a window has no history; asked at once, since another kind replaces the entry.
  const [isFirst] = useState(key === "default");
  // After a save the asked departure is used, so the typed draft raises no question; cancelling
  // navigates plainly and can be stopped by one. A page opened directly goes to the chart, any
  // other goes one step back.
  return (isSaved: boolean) => {
    if (isSaved) leaveTo(isFirst ? ACCOUNTING_ROUTES.coa : -1);
    else if (isFirst) void navigate(ACCOUNTING_ROUTES.coa);
    else void navigate(-1);
  };
}

interface KindBarProps {
  kind: NewAccountKind;
  offered: readonly NewAccountKind[];
  onKind: (kind: NewAccountKind) => void;
}

function KindBar({ kind, offered, onKind }: KindBarProps): ReactNode {
  // Until the posting rules are read the list is empty, and the note about where the account is
  // filed is simply absent.
  const rules = useRead(api.accounting.postingRules).data ?? [];
  // Ledger kinds have no control account; their group is picked in the form instead.
  const role = isPartyKind(kind) ? PARTY_CONTROL_ROLES[kind] : null;
  const account = rules.find((rule) => rule.role === role)?.accountName;
  const label = translate("accounting.newAccount.typeLabel");
  return (
    <div className="flex h-11 flex-none items-center gap-3 border-b border-line px-4">
      <span className="text-label font-medium text-ink-2">{label}</span>
      <SegmentedControl
        size="sm"
        className="self-center"
        ariaLabel={label}
        value={kind}
        onChange={onKind}
        options={offered.map((one) => ({
          value: one,
          label: translate(`accounting.newAccount.type.${one}`),
        }))}
        guide="accounting.account-new.type"
      />
      {account && (
        <span className="text-label text-ink-3">
          {translate("accounting.newAccount.filedUnder", { account })}
        </span>
      )}
    </div>
  );
}

/*
 * Shows the hub's quick actions as a grid of tiles, each leading to one route. The tiles are
 * described as data in SHORTCUTS; HubShortcuts drops those the user has no permission for and
 * draws the rest in the order of the list. Texts are kept as keys and translated only while
 * rendering, so a new tile needs an entry in the list and no new markup.
 */
import { useNavigate } from "react-router";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { REPORT_PATHS } from "#ui/paths/reports.ts";
import { usePermissionChecker } from "#ui/session/permissions.ts";
import { HubSection } from "./section.tsx";

interface Shortcut {
  icon: IconName;
  /**
   * Also the React key of the tile, so no two shortcuts may share it.
   */
  name: TextKey;
  about: TextKey;
  to: string;
  /**
   * The permission without which the tile is hidden. When it is left out, the tile is shown to
   * everybody.
   */
  needs?: string;
  guide: string;
}

/**
 * Recording a receipt and paying a supplier lead to the receivables and payables pages, the same
 * routes that the balance bars of the hub open.
 */
const SHORTCUTS: readonly Shortcut[] = [
  {
    icon: "acctJournal",
    name: "accounting.newJournalEntry",
    about: "accounting.manualAdjustment",
    to: ACCOUNTING_ROUTES.voucher(),
    needs: "accounting.journal.create",
    guide: "accounting.hub.qa-journal",
  },
  {
    icon: "acctReceipt",
    name: "accounting.recordReceipt",
    about: "accounting.customerPayment",
    to: ACCOUNTING_ROUTES.receivables,
    guide: "accounting.hub.qa-receipt",
  },
  {
    icon: "acctPay",
    name: "accounting.paySupplier",
    about: "accounting.settleAPayable",
    to: ACCOUNTING_ROUTES.payables,
    guide: "accounting.hub.qa-pay",
  },
  {
    icon: "accounting",
    name: "accounting.chartOfAccounts",
    about: "accounting.manageAccounts",
    to: ACCOUNTING_ROUTES.coa,
    guide: "accounting.hub.qa-coa",
  },
  {
    icon: "acctLedgerLines",
    name: "accounting.ledgers",
    about: "accounting.accountHistory",
    to: ACCOUNTING_ROUTES.ledgers,
    guide: "accounting.hub.qa-ledgers",
  },
  {
    icon: "acctReportDoc",
    name: "accounting.reports",
    about: "accounting.reportsDesc",
    to: REPORT_PATHS.hub,
    guide: "accounting.hub.qa-reports",
  },
];

export function HubShortcuts() {
  const navigate = useNavigate();
  // Yields a function rather than one answer, because the permission to check differs from tile to
  // tile and a hook may not be called inside the filter below.
  const isPermitted = usePermissionChecker();
  // Without accounting.journal.create the first tile drops out and the other five move up, since
  // the filter runs before the grid is laid out.
  return (
    <HubSection title={translate("accounting.quickActions")} className="flex-none pb-3">
      <div className="grid px-2 sm:grid-cols-2 lg:grid-cols-3">
        {SHORTCUTS.filter(({ needs }) => !needs || isPermitted(needs)).map(
          ({ icon, name, about, to, guide }) => (
            <PlainButton
              key={name}
              className="flex h-11 items-center gap-3 rounded-(--radius) px-2 text-left hover:bg-hover"
              onClick={() => void navigate(to)}
              guide={guide}
            >
              <Icon name={icon} className="text-ink-2" />
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">{translate(name)}</span>
                <span className="block truncate text-label text-ink-3">{translate(about)}</span>
              </span>
              <Icon name="chevronRight" size={12} className="text-ink-3" />
            </PlainButton>
          ),
        )}
      </div>
    </HubSection>
  );
}

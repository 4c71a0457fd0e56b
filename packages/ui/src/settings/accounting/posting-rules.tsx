/*
 * Lists where automatic entries post and lets the account of a rule be exchanged for another that
 * fits. PostingRules reads rules and accounts and draws the table once both are there, one group
 * for each section. A group looks up the rule of a role, works out its choices with accountsFor
 * and shows a select or plain text. A choice goes back up through onRemap, is sent by the mutation
 * and runs inside the attempt of the parent, which also holds the failure.
 */
import type { AccountResponse } from "#shared/accounting/accounts.ts";
import {
  type PostingRole,
  type PostingRuleResponse,
  postingRuleAccountFits,
} from "#shared/accounting/posting-rules.ts";
import { api } from "#ui/api/endpoints.ts";
import { useSetPostingRule } from "#ui/data/accounting.ts";
import { missingOf, useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import type { useAttempt } from "../kit/attempt.ts";
import { SettingsSelectRow } from "../kit/controls.tsx";
import { SettingsError } from "../kit/notice.tsx";
import { SettingsTable, TablePart, TablePending } from "../kit/table-part.tsx";

/**
 * Both come from the parent, which uses the same attempt for its rate settings, so the failure
 * shown here may stem from those.
 */
type PostingRulesProps = Pick<ReturnType<typeof useAttempt>, "failure" | "attempt">;

/** Where each automatic entry posts. */
export function PostingRules({ failure, attempt }: PostingRulesProps) {
  const rules = useRead(api.accounting.postingRules);
  // Groups are left out of the request. If the account of a rule is not in this answer, the rule
  // gets no choices but can still be shown, as it carries its own code and name.
  const accounts = useRead(api.accounting.accounts, { includeGroups: false });
  const setRule = useSetPostingRule();
  // Further down this is joined with the pending state of the mutation. While one change is under
  // way all selects turn into text, so a second cannot start before the first has ended.
  const canRemap = usePermission("accounting.account.manage");
  const missing = missingOf([rules, accounts]);

  return (
    <TablePart title={translate("accounting.rules.title")} intro={translate("accounting.rules.mapHint")}>
      {failure && <SettingsError>{failure}</SettingsError>}
      {missing && <TablePending {...missing} title={translate("accounting.rules.loadError")} />}
      {rules.data && accounts.data && (
        <SettingsTable
          columns={[translate("accounting.rules.colPosts"), translate("accounting.rules.colAccount")]}
        >
          {POSTING_RULE_SECTIONS.map((section) => (
            <PostingRuleGroup
              key={section.id}
              section={section}
              rules={rules.data}
              accounts={accounts.data.items}
              canRemap={canRemap && !setRule.isPending}
              onRemap={(rule, accountId) =>
                attempt(() => setRule.mutateAsync({ role: rule.role, accountId }))
              }
            />
          ))}
        </SettingsTable>
      )}
    </TablePart>
  );
}

interface PostingRuleGroupProps {
  /**
   * Taken from the constant, so ids and roles stay literal types and so do the text keys built
   * from them.
   */
  section: (typeof POSTING_RULE_SECTIONS)[number];
  rules: readonly PostingRuleResponse[];
  accounts: readonly AccountResponse[];
  canRemap: boolean;
  onRemap: (rule: PostingRuleResponse, accountId: string) => void;
}

/**
 * The rows follow the order of the section and not that of the answer. A rule whose role stands in
 * no section does not appear.
 */
function PostingRuleGroup({ section, rules, accounts, canRemap, onRemap }: PostingRuleGroupProps) {
  return (
    <>
      <TableRow group>
        <TableCell colSpan={2}>{translate(`accounting.rules.section.${section.id}`)}</TableCell>
      </TableRow>
      {section.roles.map((role) => {
        const rule = rules.find((known) => known.role === role);
        // A role without a rule has no row, though the heading of its section stays.
        if (!rule) return null;
        const name = translate(`accounting.rules.role.${role}`);
        // The current account is among the choices, so a single one means that there is nothing to
        // change to. In that case, or with none, the account is shown as text.
        const choices = accountsFor(rule, accounts);
        return (
          <TableRow key={role} guide="accounting.rules.row">
            {/* Its choices stand below those of the panel. */}
            <TableCell className="w-76 font-medium @min-[52rem]:w-[53.5%]">{name}</TableCell>
            <TableCell>
              {canRemap && choices.length > 1 ? (
                <SettingsSelectRow
                  size="column"
                  ariaLabel={name}
                  value={rule.accountId}
                  options={choices.map(({ id, ...account }) => ({ value: id, label: accountLabel(account) }))}
                  onChange={(accountId) => onRemap(rule, accountId)}
                  guide="accounting.rules.account-select"
                />
              ) : (
                accountLabel({ code: rule.accountCode, name: rule.accountName })
              )}
            </TableCell>
          </TableRow>
        );
      })}
    </>
  );
}

/**
 * Used for the options and for the plain text alike, so a row reads the same when its select gives
 * way to text.
 */
const accountLabel = ({ code, name }: { code: string; name: string }) => `${code} · ${name}`;

/** The account of a rule and those that could take its place. */
function accountsFor(
  { role, accountId }: PostingRuleResponse,
  accounts: readonly AccountResponse[],
): AccountResponse[] {
  const current = accounts.find(({ id }) => id === accountId);
  // Without the current account there is nothing to measure the others against, and the empty list
  // makes the row plain text.
  if (!current) return [];
  // The current account is kept without asking whether it fits, so the select has an option for
  // its own value. Comparing by identity works because current was found in this same array.
  return accounts.filter((account) => account === current || postingRuleAccountFits(role, current, account));
}

/** The posting roles as a shopkeeper looks for them. */
const POSTING_RULE_SECTIONS = [
  {
    id: "sales",
    roles: ["sales_revenue", "cogs", "discount_allowed", "rounding_off", "accounts_receivable"],
  },
  {
    id: "stock",
    roles: ["inventory", "accounts_payable", "goods_in_transit", "branch_clearing", "stock_loss"],
  },
  { id: "money", roles: ["cash", "bank"] },
  {
    id: "gst",
    roles: [
      "output_cgst",
      "output_sgst",
      "output_utgst",
      "output_igst",
      "input_cgst",
      "input_sgst",
      "input_utgst",
      "input_igst",
      "gst_interest",
      "gst_late_fee",
    ],
  },
  {
    id: "other",
    roles: [
      "commission_expense",
      "commission_payable",
      "loyalty_expense",
      "loyalty_liability",
      "opening_balance_equity",
    ],
  },
] as const satisfies readonly { id: string; roles: readonly PostingRole[] }[];

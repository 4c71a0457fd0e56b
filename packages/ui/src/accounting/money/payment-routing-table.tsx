/*
 * Shows, for money coming in and going out, which account each payment method uses, and lets a
 * permitted user change it. A scope, the whole shop or one branch, decides which routes are read
 * and written. An unset route is shown as the account it would fall back to, worked out with the
 * shared resolver. A change is saved at once through the accounting settings, and the keyboard
 * focus is put back on the select afterwards.
 */
import { useLayoutEffect, useRef, useState } from "react";
import {
  eligibleMoneyAccounts,
  MONEY_IN_METHODS,
  MONEY_OUT_METHODS,
  type MoneyAccountResponse,
  type MoneyDirection,
  type MoneyMethod,
  resolveMoneyAccount,
} from "#shared/accounting/money-accounts.ts";
import { errorText } from "#ui/api/errors.ts";
import { useRulesBranch } from "#ui/data/branches.ts";
import { useOpenBranches } from "#ui/data/current-branch.ts";
import { useSaveSettings, useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { NamedOptions } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { routedAccountId, SHOP_ROUTING_SCOPE, withRoute } from "./routing.ts";

/**
 * Kept as literals so that the directions and the translation keys pass the type check. The order
 * is the order on the screen.
 */
const DIRECTIONS = [
  { direction: "in", title: "accounting.money.routeIn", methods: MONEY_IN_METHODS },
  { direction: "out", title: "accounting.money.routeOut", methods: MONEY_OUT_METHODS },
] as const;

/** Where the money of each payment method goes, and comes from. */
export function PaymentRoutingTable({ accounts }: { accounts: readonly MoneyAccountResponse[] }) {
  const maySet = usePermission("settings.global");
  const rulesBranch = useRulesBranch();
  // Settings without any routing yet count as having no routes.
  const { moneyRouting: routing = {} } = useSettings().accounting;
  const { branches } = useOpenBranches();
  // Either the shop's own marker or a branch id.
  const [scope, setScope] = useState(SHOP_ROUTING_SCOPE);
  // One save serves all rows, so while it is pending each route select is disabled and a second
  // change can't overlap the first.
  const save = useSaveSettings<"accounting">();
  // Set by hand in the change handler, not through a `ref` prop: it has to point at whichever row
  // was changed last.
  const changed = useRef<HTMLSelectElement>(null);
  // As a layout effect it runs after the select is enabled again in the page but before painting.
  // Focus is taken only if it fell to the body, so a user who has moved elsewhere in the meantime
  // is left there. On the first render there is no changed select and nothing happens.
  useLayoutEffect(() => {
    // Switched off while it was saved, the choice has dropped the focus.
    if (!save.isPending && document.activeElement === document.body) changed.current?.focus();
  }, [save.isPending]);
  const isShop = scope === SHOP_ROUTING_SCOPE;
  // The shop's routes need the settings permission alone; a branch's need that and the right to
  // rule the branch. Others see the account as plain text.
  const canChange = maySet && (isShop || rulesBranch(scope));

  // Gives the text of the empty option: what applies when this scope makes no choice of its own.
  const usualName = (direction: MoneyDirection, method: MoneyMethod) => {
    // Leaves the branches' routes out. With the branch's own choice included, the fallback would
    // come out as that very choice.
    const shopRoutes = { shop: routing.shop };
    // For the shop no routes are passed at all, which gives the account used with nothing chosen.
    // For a branch the shop's routes are passed, as they stand behind its own.
    const usual = resolveMoneyAccount(
      accounts,
      isShop ? null : shopRoutes,
      isShop ? null : scope,
      direction,
      method,
    );
    // The shop's account may be one that another branch keeps for itself.
    const isAsShop = usual === resolveMoneyAccount(accounts, shopRoutes, null, direction, method);
    // Only a branch can follow the shop. If neither resolves to an account they also count as the
    // same.
    if (!isShop && isAsShop) return translate("accounting.money.routeSameAsShop");
    // The name is added when there is one, as in "Default (Cash box)"; otherwise the bare word
    // stands.
    return translate("accounting.money.routeDefault") + (usual ? ` (${usual.name})` : "");
  };

  // Called as a function, not rendered as a component, so it shares the scope and the save with
  // the table. The key joins direction and method because one method may occur in both directions.
  const row = (direction: MoneyDirection, method: MoneyMethod, title: string) => {
    const choices = eligibleMoneyAccounts(accounts, isShop ? null : scope, direction, method);
    // May name an account that isn't among `choices`. The select then falls back to its empty
    // option, as it has no option to match, and the stored route stays until something is picked.
    const chosen = routedAccountId(routing, scope, direction, method);
    const label = translate(`common.activity.method.${method}`);
    return (
      <TableRow key={`${direction} ${method}`} guide="accounting.money.route-row">
        <TableCell>{label}</TableCell>
        <TableCell>
          {canChange ? (
            <SelectInput
              aria-label={`${label} · ${title}`}
              className="h-6!"
              value={choices.some(({ id }) => id === chosen) ? chosen : ""}
              disabled={save.isPending}
              onChange={(event) => {
                // Remembered before the save starts, because disabling the select is what loses
                // the focus.
                changed.current = event.target;
                // The empty option has the value "", stored as null: no choice of its own.
                const account = event.target.value || null;
                save.mutate({
                  key: "accounting",
                  // Builds on the routing it is handed, not the one this render saw, and replaces
                  // a single method in a single scope.
                  change: ({ moneyRouting = {} }) => ({
                    moneyRouting: withRoute(moneyRouting, scope, direction, method, account),
                  }),
                });
              }}
              guide="accounting.money.route-select"
            >
              <option value="">{usualName(direction, method)}</option>
              <NamedOptions of={choices} />
            </SelectInput>
          ) : (
            (choices.find(({ id }) => id === chosen)?.name ?? usualName(direction, method))
          )}
        </TableCell>
      </TableRow>
    );
  };

  // The scope picker is left out with one branch, where the shop's routes say it all. Each
  // direction gives a heading row followed by its methods, flattened into one list of rows.
  return (
    <section className="max-w-184 flex-none">
      <header className="flex h-11 items-center gap-3 px-4">
        <h2 className="text-read font-semibold">{translate("accounting.money.routeTitle")}</h2>
        {branches.length > 1 && (
          // biome-ignore lint/a11y/noLabelWithoutControl: it stands around its select.
          <label className="ml-auto flex items-center gap-2 text-label whitespace-nowrap text-ink-2">
            {translate("accounting.money.routeScope")}
            <SelectInput
              className="h-7!"
              wrapperClassName="w-52!"
              value={scope}
              onChange={(event) => setScope(event.target.value)}
              guide="accounting.money.route-scope"
            >
              <option value={SHOP_ROUTING_SCOPE}>{translate("accounting.money.routeShop")}</option>
              <NamedOptions of={branches} />
            </SelectInput>
          </label>
        )}
      </header>
      <p className="px-4 pb-3 text-label text-ink-3">{translate("accounting.money.routeHint")}</p>
      {save.error && (
        <Note tone="danger" className="mx-4 mb-3">
          {errorText(save.error)}
        </Note>
      )}
      <Table className="table-fixed border-t border-line">
        <TableHead>
          <tr>
            <TableHeadCell>{translate("accounting.money.routeMethod")}</TableHeadCell>
            <TableHeadCell className="w-3/5">{translate("accounting.money.routeAccount")}</TableHeadCell>
          </tr>
        </TableHead>
        <TableBody>
          {DIRECTIONS.flatMap(({ direction, title, methods }) => [
            <TableRow key={direction} group>
              <TableCell colSpan={2}>{translate(title)}</TableCell>
            </TableRow>,
            ...methods.map((method) => row(direction, method, translate(title))),
          ])}
        </TableBody>
      </Table>
    </section>
  );
}

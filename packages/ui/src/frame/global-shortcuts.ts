import { useLayoutEffect } from "react";
import { useNavigate } from "react-router";
import { useNewBill } from "#ui/billing/opening/new-bill.ts";
import { savingButtonOf } from "#ui/kit/fields/unfinished.ts";
import { topDialog } from "#ui/kit/overlay/top-dialog.ts";
import { currentCreateHandler } from "#ui/kit/shortcuts/create.ts";
import { hearKeys } from "#ui/kit/shortcuts/key-order.ts";
import { isTextKey } from "#ui/kit/shortcuts/match.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { useWayTo } from "#ui/session/places.ts";

const inSight = (scope: Element, boxes: string) =>
  [...scope.querySelectorAll<HTMLInputElement>(boxes)].findLast(
    (candidate) => !candidate.disabled && candidate.checkVisibility(),
  );

/** Puts the cursor into the page's search box; false when none is in sight. */
function focusPageSearch(): boolean {
  const box = inSight(document.body, "input[data-page-search]");
  box?.focus();
  box?.select();
  return box !== undefined;
}

/** Enter has led to the button that saves, and there is one more thing to sell: its name goes to the goods search. */
function typeOnSave(event: KeyboardEvent): void {
  const { activeElement } = document;
  if (!isTextKey(event) || event.key === " " || !activeElement || !savingButtonOf(activeElement)) return;
  inSight(topDialog() ?? document.body, "input[data-page-search]:not([type=search])")?.focus();
}

/** The keys that work on every screen. */
export function GlobalShortcuts(): null {
  const navigate = useNavigate();
  const { canBill, newBill } = useNewBill();
  const openLedgers = useWayTo()(ACCOUNTING_ROUTES.ledgers);
  useLayoutEffect(() => hearKeys("saveButton", typeOnSave), []);

  useShortcut("create", () => {
    const create = currentCreateHandler();
    if (create) return create();
    return canBill ? newBill() : false;
  });
  useShortcut("newBill", newBill);
  useShortcut("find", focusPageSearch);
  useShortcut("ledgers", () => (openLedgers ? openLedgers() : false));
  useShortcut("back", () => void navigate(-1));
  useShortcut("forward", () => void navigate(1));
  return null;
}

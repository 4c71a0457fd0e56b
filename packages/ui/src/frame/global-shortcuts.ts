import { useNavigate } from "react-router";
import { useNewBill } from "#ui/billing/opening/new-bill.ts";
import { currentCreateHandler } from "#ui/kit/shortcuts/create.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { useWayTo } from "#ui/session/places.ts";

/** Puts the cursor into the page's search box; false when none is in sight. */
function focusPageSearch(): boolean {
  const boxes = [...document.querySelectorAll<HTMLInputElement>("input[data-page-search]")];
  const box = boxes.findLast((candidate) => !candidate.disabled && candidate.checkVisibility());
  box?.focus();
  box?.select();
  return box !== undefined;
}

/** The keys that work on every screen. */
export function GlobalShortcuts(): null {
  const navigate = useNavigate();
  const { canBill, newBill } = useNewBill();
  const openLedgers = useWayTo()(ACCOUNTING_ROUTES.ledgers);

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

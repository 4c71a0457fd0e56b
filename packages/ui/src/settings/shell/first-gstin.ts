import { useEffect, useRef } from "react";
import { useNavigate } from "react-router";
import { useBranches } from "#ui/data/branches.ts";
import { readActiveItems } from "#ui/data/items.ts";
import { useSettings } from "#ui/data/settings.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";

/** Undefined until it is known. */
function useHasGstin(): boolean | undefined {
  const { company } = useSettings();
  const registrations = useBranches().data?.registrations;
  return registrations && [company, ...registrations].some(({ gstin }) => gstin);
}

/**
 * Until a shop has a GSTIN nobody has chosen GST rates for its items, and from then on its bills charge them. So the
 * first one leads to the rates, wherever in the settings it was entered.
 */
export function useFirstGstin(): void {
  const navigate = useNavigate();
  const mayEditItems = usePermission("inventory.item.manage");
  const hasGstin = useHasGstin();
  const had = useRef(hasGstin);

  useEffect(() => {
    if (hasGstin === undefined) return;
    const isFirst = had.current === false && hasGstin;
    had.current = hasGstin;
    if (isFirst && mayEditItems) void leadToRates();

    async function leadToRates() {
      // Without the items there is nothing to lead to; the GSTIN is saved.
      const items = await readActiveItems().catch(() => []);
      if (items.length === 0) return;
      const title = translate(`settings.company.firstGstin.${items.length === 1 ? "one" : "many"}`);
      // No way past them: the next bill would charge a tax that nobody chose.
      await ask({
        title: fillPlaceholders(title, { n: items.length }),
        text: translate("settings.company.firstGstin.text"),
        choices: [{ id: "open", label: translate("settings.company.firstGstin.open") }],
      });
      const itemIds = items.map(({ id }) => id);
      await navigate(ITEM_ROUTES.bulkEdit, { state: { itemIds, columns: ["gstRate", "gstType"] } });
    }
  }, [hasGstin, mayEditItems, navigate]);
}

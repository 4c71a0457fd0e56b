import { useEffect, useRef } from "react";
import { useNavigate } from "react-router";
import { isTaxed, resolveTaxPolicy } from "#shared/rules/tax-policy.ts";
import { useBranches } from "#ui/data/branches.ts";
import { isCutGroup, readActiveItems } from "#ui/data/items.ts";
import { useSettings } from "#ui/data/settings.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";

/** Whether some branch charges GST, if only from a later day on. Undefined until it is known. */
function useChargesGst(): boolean | undefined {
  const { gstin, gstRegistrationType: scheme } = useSettings().company;
  const registrations = useBranches().data?.registrations;
  return (
    registrations &&
    [{ gstin, scheme }, ...registrations].some((own) =>
      isTaxed(resolveTaxPolicy({ gstin: own.gstin, scheme: own.scheme }, "")),
    )
  );
}

/**
 * Until a shop has a GSTIN nobody has chosen GST rates for its items, and once it is a regular one its bills charge them. So
 * the first leads to the rates, wherever in the settings it was entered.
 */
export function useFirstGstin(): void {
  const navigate = useNavigate();
  const mayEditItems = usePermission("inventory.item.manage");
  const chargesGst = useChargesGst();
  const charged = useRef(chargesGst);

  useEffect(() => {
    if (chargesGst === undefined) return;
    const isFirst = charged.current === false && chargesGst;
    charged.current = chargesGst;
    if (isFirst && mayEditItems) void leadToRates();

    async function leadToRates() {
      // Without the items there is nothing to lead to; the GSTIN is saved.
      const items = await readActiveItems().catch(() => []);
      if (items.length === 0) return;
      const n = items.length;
      const title = translate(`settings.company.firstGstin.${n === 1 ? "one" : "many"}`);
      const more = isCutGroup(items) ? translate("settings.company.firstGstin.more") : "";
      // No way past them: the next bill would charge a tax that nobody chose.
      await ask({
        title: fillPlaceholders(title, { n }),
        text: `${translate("settings.company.firstGstin.text")} ${fillPlaceholders(more, { n })}`,
        choices: [{ id: "open", label: translate("settings.company.firstGstin.open") }],
      });
      const itemIds = items.map(({ id }) => id);
      await navigate(ITEM_ROUTES.bulkEdit, { state: { itemIds, columns: ["gstRate", "gstType"] } });
    }
  }, [chargesGst, mayEditItems, navigate]);
}

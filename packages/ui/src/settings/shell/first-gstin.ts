import { useEffect, useEffectEvent, useRef } from "react";
import { isCutGroup, readActiveItems } from "#ui/data/items.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import { useChargesGst, useGstStart, useRatesGrid } from "#ui/session/gst-start.ts";
import { usePermission } from "#ui/session/permissions.ts";

/**
 * Until a shop has a GSTIN nobody has chosen GST rates for its items, and once it is a regular one its bills charge them. So
 * the first leads to the rates, wherever in the settings it was entered.
 */
export function useFirstGstin(): void {
  const openGrid = useRatesGrid();
  const mayEditItems = usePermission("inventory.item.manage");
  const { ratesAreRight } = useGstStart();
  const chargesGst = useChargesGst();
  const charged = useRef(chargesGst);
  const leadToRates = useEffectEvent(async () => {
    // Without the items there is nothing to lead to; the GSTIN is saved.
    const items = await readActiveItems().catch(() => null);
    if (!items) return;
    // A shop without items chooses the rate of each one that it adds.
    if (items.length === 0) return ratesAreRight();
    const n = items.length;
    const title = translate(`settings.company.firstGstin.${n === 1 ? "one" : "many"}`);
    const more = isCutGroup(items) ? translate("settings.company.firstGstin.more") : "";
    // No way past them: the next bill would charge a tax that nobody chose.
    await ask({
      title: fillPlaceholders(title, { n }),
      text: `${translate("settings.company.firstGstin.text")} ${fillPlaceholders(more, { n })}`,
      choices: [{ id: "open", label: translate("settings.company.firstGstin.open") }],
    });
    await openGrid(items);
  });

  useEffect(() => {
    if (chargesGst === undefined) return;
    const isFirst = charged.current === false && chargesGst;
    charged.current = chargesGst;
    if (isFirst && mayEditItems) void leadToRates();
  }, [chargesGst, mayEditItems]);
}

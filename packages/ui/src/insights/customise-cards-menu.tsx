/*
 * Draws a button that opens a panel with one checkbox for each entry of `ANALYTICS_CARDS`, in that
 * order. Ticking a box calls `toggle` at once; the panel has no step for saving. A card added to
 * that list also needs a text under `analytics.card.`, as the label is looked up by the card's
 * name.
 */
import { ANALYTICS_CARDS } from "#shared/reports/dashboards.ts";
import { useDashboardCardPrefs } from "#ui/figures/card-prefs.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { MenuSectionLabel } from "#ui/kit/popover/menu-parts.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { useMe } from "#ui/session/me.ts";

/**
 * The panel's own id is built from this one: `insights.home.customise-panel`.
 */
const GUIDE = "insights.home.customise";

/** Chooses the cards of one's own dashboard; the insights always show all of them. */
export function CustomiseCardsMenu() {
  const popover = usePopover();
  // The preferences are asked for by user id, which is `undefined` as long as `useMe` has no data.
  const { isShown, toggle } = useDashboardCardPrefs(useMe().data?.user.id);
  return (
    <>
      <Button {...popover.button} variant="subtle" icon="settings" guide={GUIDE}>
        {translate("analytics.customise")}
      </Button>
      <PopoverPanel
        {...popover.panel}
        label={translate("analytics.customiseTitle")}
        width={230}
        className="p-1.5"
        guide={`${GUIDE}-panel`}
      >
        <MenuSectionLabel>{translate("analytics.customiseTitle")}</MenuSectionLabel>
        {ANALYTICS_CARDS.map((card) => (
          <CheckboxInput
            key={card}
            className="h-7 rounded-(--radius-sm) px-2 hover:bg-hover"
            label={translate(`analytics.card.${card}`)}
            checked={isShown(card)}
            onChange={() => toggle(card)}
          />
        ))}
      </PopoverPanel>
    </>
  );
}

/*
 * Draws the row of tabs above the item form and marks those with errors by a red dot. The open tab
 * and the wrong ones are both given by the parent, and a click only reports the name of the tab.
 */
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import "#ui/kit/list/list.css";
import { ITEM_FORM_TABS, type ItemFormTab } from "./field-places.ts";

interface ItemFormTabsProps {
  tab: ItemFormTab;
  /** Those on which the last save found something wrong. */
  wrongTabs: readonly ItemFormTab[];
  onChange: (tab: ItemFormTab) => void;
}

/**
 * The dot has no text, so its meaning is given to screen readers by its label and to the mouse by
 * its title.
 */
export function ItemFormTabs({ tab, wrongTabs, onChange }: ItemFormTabsProps) {
  return (
    <div role="tablist" className="flex h-9 flex-none border-b border-line px-4">
      {ITEM_FORM_TABS.map((name) => (
        <PlainButton
          key={name}
          role="tab"
          aria-selected={name === tab}
          className="tab-pill"
          onClick={() => onChange(name)}
          guide={`inventory.item-form.tab-${name}`}
        >
          {translate(`inventory.form.tab.${name}`)}
          {wrongTabs.includes(name) && (
            <span
              role="img"
              aria-label={translate("common.required")}
              title={translate("common.required")}
              className="size-1.5 rounded-full bg-danger"
            />
          )}
        </PlainButton>
      ))}
    </div>
  );
}

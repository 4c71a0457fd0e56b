/*
 * Draws the list of shortcuts with a search box above it. The typed text is the one piece of
 * state; the groups are worked out from it on each render, and a line of text takes their place
 * when none is left. Each row shows its keys twice, as caps for the eye and as hidden text for
 * screen readers.
 */
import { Fragment, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { KeyCap } from "#ui/kit/shortcuts/key-cap.tsx";
import { SettingsContent, TitledPanelFrame } from "../kit/panel.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { searchShortcuts } from "./shortcut-list.ts";

export function ShortcutsPanel() {
  const [query, setQuery] = useState("");
  const groups = searchShortcuts(query);
  return (
    <TitledPanelFrame
      title={translate("settings.nav.shortcuts")}
      actions={
        <ListSearchBox
          value={query}
          onChange={setQuery}
          label={translate("settings.shortcuts.searchPlaceholder")}
          guide="settings.shortcuts.search"
        />
      }
    >
      <SettingsContent>
        {groups.map((group) => (
          <SettingsSection layout="stacked" key={group.title} title={group.title}>
            <dl className="pt-1">
              {group.rows.map((row) => (
                <div
                  key={row.keysText + row.what}
                  className="flex min-h-9 items-center gap-4 border-b border-line-soft py-1.5 last:border-b-0"
                >
                  <dt className="w-44 flex-none">
                    <Caps ways={row.caps} />
                    <span className="sr-only">{row.keysText}</span>
                  </dt>
                  <dd className="min-w-0">{row.what}</dd>
                </div>
              ))}
            </dl>
          </SettingsSection>
        ))}
        {groups.length === 0 && <p className="py-8 text-ink-2">{translate("settings.shortcuts.nothing")}</p>}
      </SettingsContent>
    </TitledPanelFrame>
  );
}

/**
 * Kept from screen readers, since the row says the same keys as text. [["Tab"], ["Shift", "Tab"]]
 * is drawn as Tab / Shift Tab, with the slash before each way but the first. The caps serve as
 * React keys, so no two ways of a row may be alike, nor two caps within a way.
 */
const Caps = ({ ways }: { ways: string[][] }) => (
  <span aria-hidden="true" className="flex items-center gap-0.5">
    {ways.map((caps, index) => (
      <Fragment key={caps.join()}>
        {index > 0 && <span className="px-1 text-ink-3">/</span>}
        {caps.map((cap) => (
          <KeyCap key={cap}>{cap}</KeyCap>
        ))}
      </Fragment>
    ))}
  </span>
);

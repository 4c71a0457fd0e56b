/*
 * Draws the settings sidebar: a way back, the search box, the groups of entries and, below them,
 * the single settings that were found. It keeps no state and filters nothing; groups, hits and
 * query come from outside, and typing, picking and going back are reported through callbacks.
 * Entries are links that change the address by themselves, while a hit is a button whose effect is
 * left to `onPick`.
 */
import { Link } from "react-router";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { MenuSectionLabel } from "#ui/kit/popover/menu-parts.tsx";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { type SettingsNavGroup, settingsPanelLabel, standsFor } from "./nav.ts";
import type { SettingsSearchEntry } from "./search.ts";
import "#ui/frame/sidebar/sidebar.css";

interface SettingsNavProps {
  /**
   * Already narrowed to what should be shown. An empty list hides all entries.
   */
  groups: readonly SettingsNavGroup[];
  /**
   * Shown whenever there are any, whatever the query is. Panel, label and description together
   * form the React key, so two hits must not agree in all three.
   */
  hits: readonly SettingsSearchEntry[];
  /**
   * Id of the open panel. The entry that stands for it is marked as current, which may be one with
   * a different id: `bill-fields` marks `item-fields`.
   */
  panel: string;
  /**
   * The note that nothing was found needs a query that is more than spaces, and neither groups nor
   * hits.
   */
  query: string;
  onSearch: (query: string) => void;
  onPick: (hit: SettingsSearchEntry) => void;
  onBack: () => void;
}

/**
 * The links replace the current history entry, so going through several panels does not pile up
 * steps for the browser's back button.
 */
export function SettingsNav({ groups, hits, panel, query, onSearch, onPick, onBack }: SettingsNavProps) {
  // The back button shows just an icon, so this text serves as both its accessible name and its
  // tooltip.
  const back = translate("common.back");
  return (
    <nav className="sidebar" aria-label={translate("nav.settings")}>
      <div className="flex h-12.5 flex-none items-center gap-1 px-(--inset)">
        <PlainButton
          className="nav-row w-7! justify-center px-0!"
          aria-label={back}
          title={back}
          onClick={onBack}
          guide="settings.shell.back-btn"
        >
          <Icon name="back" />
        </PlainButton>
        <span className="text-title font-semibold">{translate("nav.settings")}</span>
      </div>
      <div className="flex-none px-(--inset) pb-1 [&>*]:w-full!">
        <ListSearchBox value={query} onChange={onSearch} label={translate("settings.searchPlaceholder")} />
      </div>
      <div className="sidebar-places pb-2">
        {groups.map((group) => (
          <section key={group.label}>
            <MenuSectionLabel>{translate(group.label)}</MenuSectionLabel>
            {group.items.map((item) => (
              <Link
                key={item.id}
                to={SETTINGS_PATHS.panel(item.id)}
                replace
                data-kb-row=""
                className="nav-row"
                aria-current={standsFor(item, panel) ? "page" : undefined}
                {...guideId(`settings.shell.nav-${item.id}`)}
              >
                <Icon name={item.icon} />
                {translate(item.label)}
              </Link>
            ))}
          </section>
        ))}
        {hits.length > 0 && (
          <section {...guideId("settings.shell.search-results")}>
            <MenuSectionLabel>{translate("settings.searchResults")}</MenuSectionLabel>
            {hits.map((hit) => (
              <PlainButton
                key={`${hit.panel} ${hit.label} ${hit.desc}`}
                data-kb-row=""
                className="nav-row h-auto! flex-col items-start! gap-0! py-1 whitespace-normal!"
                onClick={() => onPick(hit)}
              >
                <span className="text-ink">{hit.label}</span>
                <span className="text-label text-ink-3">{settingsPanelLabel(hit.panel)}</span>
              </PlainButton>
            ))}
          </section>
        )}
        {query.trim() && groups.length === 0 && hits.length === 0 && (
          <p className="p-2 text-ink-3">{translate("settings.searchNothing")}</p>
        )}
      </div>
    </nav>
  );
}

/*
 * Draws the properties page: a bar of tabs, the one panel that belongs to the chosen tab, and a
 * line of counts in the page header. Only the chosen panel is mounted, so whatever a panel keeps
 * in its own state is lost when the tab changes. The search and the selected category therefore
 * live in the screen and are passed down to the categories pane. The same search also narrows the
 * count of top categories in the header.
 */
import { useState } from "react";
import { useCategories, useTags } from "#ui/data/properties.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { BrandsPanel } from "./brands/brands-panel.tsx";
import { CategoriesPane } from "./categories/categories-pane.tsx";
import { topLevel } from "./categories/levels.ts";
import { searchByName } from "./search.ts";
import { TagsPanel } from "./tags/tags-panel.tsx";
import { UnitsPanel } from "./units/units-panel.tsx";

/**
 * The order here is the order of the tabs. Each tab name also ends a guide id, as in
 * "inventory.properties.tab-tags".
 */
const PROPERTIES_TABS = [
  { tab: "categories", labelKey: "inventory.properties.tabCategories" },
  { tab: "tags", labelKey: "inventory.properties.tabTags" },
  { tab: "brands", labelKey: "inventory.properties.tabBrands" },
  { tab: "units", labelKey: "inventory.properties.tabUnits" },
] as const;
/**
 * Taken from the list, so a tab added there is accepted by setShown at once; its panel still has
 * to be added in the screen below.
 */
type PropertiesTab = (typeof PROPERTIES_TABS)[number]["tab"];

/** The words that the shop's items are sorted by. */
export function PropertiesScreen() {
  const [shown, setShown] = useState<PropertiesTab>("categories");
  // Kept here, so that the categories are found again as they were left.
  const [search, setSearch] = useState("");
  // Null while no category has been picked.
  const [selectedId, setSelectedId] = useState<string | null>(null);
  // Asked once here and handed to whichever panel is shown.
  const canManage = usePermission("inventory.item.manage");
  usePageHeader({ title: translate("nav.properties"), meta: useCounts(search) });

  return (
    <div className="flex min-h-0 flex-1 flex-col bg-surface">
      <ListTabBar>
        {PROPERTIES_TABS.map(({ tab, labelKey }) => (
          <TabPill
            key={tab}
            label={translate(labelKey)}
            active={tab === shown}
            onClick={() => setShown(tab)}
            guide={`inventory.properties.tab-${tab}`}
          />
        ))}
      </ListTabBar>
      {shown === "categories" && (
        <CategoriesPane
          canManage={canManage}
          search={search}
          onSearch={setSearch}
          selectedId={selectedId}
          onSelect={setSelectedId}
        />
      )}
      {shown === "tags" && <TagsPanel canManage={canManage} />}
      {shown === "brands" && <BrandsPanel canManage={canManage} />}
      {shown === "units" && <UnitsPanel canManage={canManage} />}
    </div>
  );
}

/** "4 categories · 9 sub-categories · 1 tag", once they are known. */
function useCounts(search: string): string | undefined {
  const { data: categories } = useCategories();
  const { data: tags } = useTags();
  // Without categories there is no line at all, whereas missing tags only shorten it.
  if (!categories) return undefined;
  // Only top categories follow the search. With Oil and ghee, Spices and a sub-category Mustard,
  // "spi" gives 1 category and 1 sub-category.
  const top = searchByName(topLevel(categories), search).length;
  const subs = categories.filter(({ parentId }) => parentId).length;
  // Tags that are not loaded leave undefined, which the filter drops together with its separator.
  // An empty list is truthy, so no tags are still counted as 0.
  return [
    pluralize(
      top,
      translate("inventory.properties.countCatOne"),
      translate("inventory.properties.countCats"),
    ),
    pluralize(
      subs,
      translate("inventory.properties.countSubOne"),
      translate("inventory.properties.countSubs"),
    ),
    tags &&
      pluralize(
        tags.length,
        translate("inventory.properties.countTagOne"),
        translate("inventory.properties.countTags"),
      ),
  ]
    .filter(Boolean)
    .join(" · ");
}

import type { ReactNode } from "react";
import { useActiveItemCount } from "#ui/data/items.ts";
import { useCategories, useCategoryCounts } from "#ui/data/properties.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CategoryIcon } from "#ui/kit/icons/category-icon.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { QUICK_POS_PANE_HEADER_CLASS, QUICK_POS_PANE_TITLE_CLASS } from "./pane-classes.ts";
import { railCategories } from "./rail-categories.ts";
import type { ResizablePane } from "./use-resizable-pane.ts";
import "./quick.css";

interface CategoryRailProps {
  pane: ResizablePane;
  activeId: string | null;
  onSelect: (id: string | null) => void;
}

/** The kinds of goods, beside the grid that shows them. */
export function CategoryRail({ pane, activeId, onSelect }: CategoryRailProps) {
  const { collapsed } = pane;
  const { data: categories = [] } = useCategories();
  const { data: counts } = useCategoryCounts();
  const { data: activeCount } = useActiveItemCount();
  const toggle = translate("billing.quickPos.toggleCategories");
  const icon = (name: string) => <CategoryIcon name={name} size={15} />;

  return (
    <nav
      aria-label={translate("billing.quickPos.categories")}
      className={classList("category-rail", !pane.dragging && "category-rail-moving")}
      style={{ width: rem(pane.width) }}
    >
      <div className={classList(QUICK_POS_PANE_HEADER_CLASS, collapsed && "justify-center px-0!")}>
        {!collapsed && (
          <h2 className={QUICK_POS_PANE_TITLE_CLASS}>{translate("billing.quickPos.categories")}</h2>
        )}
        <button
          type="button"
          title={toggle}
          aria-label={toggle}
          aria-expanded={!collapsed}
          className={ICON_BUTTON_CLASS}
          onClick={() => pane.setCollapsed(!collapsed)}
          {...guideId("billing.quick-pos.cat-toggle")}
        >
          <Icon name="chevronRight" className={classList(!collapsed && "rotate-180")} />
        </button>
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto pb-2">
        <CategoryRailEntry
          collapsed={collapsed}
          icon={icon("all-items")}
          label={translate("billing.quickPos.allItems")}
          count={activeCount}
          active={activeId === null}
          onClick={() => onSelect(null)}
        />
        {railCategories(categories, counts, activeId).map((category) => (
          <CategoryRailEntry
            key={category.id}
            collapsed={collapsed}
            icon={icon(category.icon)}
            label={category.name}
            count={counts && (counts.get(category.id) ?? 0)}
            active={category.id === activeId}
            onClick={() => onSelect(category.id)}
          />
        ))}
      </div>
    </nav>
  );
}

interface CategoryRailEntryProps {
  collapsed: boolean;
  icon: ReactNode;
  label: string;
  count: number | undefined;
  active: boolean;
  onClick: () => void;
}

const CategoryRailEntry = (props: CategoryRailEntryProps) => (
  <button
    type="button"
    title={props.label}
    aria-label={props.label}
    aria-current={props.active || undefined}
    className={classList("category-entry", props.collapsed && "justify-center")}
    onClick={props.onClick}
    {...guideId("billing.quick-pos.category")}
  >
    {props.icon}
    {!props.collapsed && (
      <>
        <span className="min-w-0 flex-1 truncate">{props.label}</span>
        {props.count !== undefined && <span className="text-label text-ink-3">{props.count}</span>}
      </>
    )}
  </button>
);

/*
 * Lets the user choose a category icon from a popover, or leave it to follow the category's name.
 * The button shows the chosen icon or, when there is none, the one suggested for the name. Inside
 * the popover, the search text decides between a flat list of matches and the full list in groups
 * with tabs. The tabs and the scroll position keep each other in step, which relies on the
 * sections being drawn in the order of CATEGORY_ICON_GROUPS. A pick travels up through onPick, is
 * reported to the owner and closes the popover.
 */
import { useRef, useState } from "react";
import {
  CATEGORY_ICON_GROUPS,
  CATEGORY_ICONS,
  type CategoryIconGroup,
  type CategoryIconKey,
} from "#shared/commerce/category-icons.ts";
import { suggestCategoryIcon } from "#shared/commerce/suggest-category-icon.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import type { FieldAttributes } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { CATEGORY_ICON_LABELS, CategoryIcon } from "#ui/kit/icons/category-icon.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { MenuSectionLabel } from "#ui/kit/popover/menu-parts.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { normalizeName } from "#ui/lib/names.ts";

interface CategoryIconPickerProps extends FieldAttributes {
  /** Null follows the name. */
  value: CategoryIconKey | null;
  /**
   * Used only to suggest the icon on the button while value is null.
   */
  name: string;
  onChange: (icon: CategoryIconKey | null) => void;
  /**
   * Whether a chosen icon may be given up again for the automatic one.
   */
  allowAuto: boolean;
}

export function CategoryIconPicker(props: CategoryIconPickerProps) {
  const { value, name, onChange, allowAuto, ...field } = props;
  const popover = usePopover();
  // Reports the choice and closes the popover. Null comes only from the automatic button, as the
  // grid passes real icon keys.
  const pick = (icon: CategoryIconKey | null) => {
    onChange(icon);
    popover.close();
  };
  // The popover offers the automatic button only when it is allowed and an icon is chosen; with
  // value null the icon already follows the name, so there would be nothing to undo.
  return (
    <>
      <PlainButton
        {...field}
        {...popover.button}
        aria-haspopup="dialog"
        className="field-box input-md input-field flex items-center gap-2 text-left"
        guide="inventory.properties.icon-picker"
      >
        <span className="flex size-5 items-center justify-center rounded-(--radius-sm) bg-accent-soft text-accent-ink">
          <CategoryIcon name={value ?? suggestCategoryIcon(name)} />
        </span>
        {translate(value ? "inventory.properties.iconChange" : "inventory.properties.iconAuto")}
        {!value && (
          <span className="truncate text-ink-3">{translate("inventory.properties.iconAutoHint")}</span>
        )}
        <Icon name="chevronDown" className="ml-auto text-ink-3" />
      </PlainButton>
      <PopoverPanel
        {...popover.panel}
        label={translate("inventory.properties.iconLabel")}
        guide="inventory.properties.icon-picker-panel"
        width={340}
        height={420}
        maxHeight={420}
        scroll="inner"
      >
        <CategoryIconPanel
          value={value}
          onPick={pick}
          onAuto={allowAuto && value ? () => pick(null) : undefined}
        />
      </PopoverPanel>
    </>
  );
}

type GroupKey = CategoryIconGroup["key"];

const groupName = (key: GroupKey) => translate(`inventory.properties.iconGroups.${key}`);

interface CategoryIconPanelProps {
  value: CategoryIconKey | null;
  onPick: (icon: CategoryIconKey) => void;
  /** Offers to let the icon follow the name again. */
  onAuto?: () => void;
}

/**
 * The content of the popover. It keeps the search text and the marked tab, while the chosen icon
 * stays with the owner.
 */
function CategoryIconPanel({ value, onPick, onAuto }: CategoryIconPanelProps) {
  const listRef = useRef<HTMLDivElement>(null);
  const [search, setSearch] = useState("");
  // Starts at the first group, which is what an unscrolled list shows.
  const [shown, setShown] = useState<GroupKey>(CATEGORY_ICON_GROUPS[0].key);
  // Null draws the groups. An empty array is truthy, so a search without matches still goes to
  // FoundIcons and gets its message.
  const found = searchCategoryIcons(search);
  const searchLabel = translate("inventory.properties.iconSearch");

  // Looked up in the DOM at each call, because the sections are gone while search results are
  // shown; the array is then empty. Its order matches CATEGORY_ICON_GROUPS, so one index serves
  // both.
  const sections = () => [...(listRef.current?.querySelectorAll<HTMLElement>("[data-icon-group]") ?? [])];
  // Marks the tab at once, then scrolls to its section, leaving a gap of 4 pixels above it.
  const scrollTo = (position: number, key: GroupKey) => {
    setShown(key);
    const section = sections()[position];
    // offsetTop counts from the list because the list is positioned with the relative class.
    // Without that class it would count from some outer element, and the scroll would land in the
    // wrong place.
    if (section) listRef.current?.scrollTo({ top: section.offsetTop - 4 });
  };
  // Marks the tab of the last section that starts at or above the top of the view.
  const followScroll = () => {
    // The 8 pixels must stay larger than the 4 that scrollTo leaves. A section at 300 is scrolled
    // to 296, and 296 + 8 = 304 still reaches it; without the allowance the tab before it would be
    // marked.
    const top = (listRef.current?.scrollTop ?? 0) + 8;
    // When no section qualifies the index is -1, which finds no group, so the marked tab stays as
    // it was.
    const group = CATEGORY_ICON_GROUPS[sections().findLastIndex((section) => section.offsetTop <= top)];
    if (group) setShown(group.key);
  };

  // The tabs go away during a search, but the scrolling list stays mounted and only its content is
  // swapped, so listRef keeps pointing at the same element.
  return (
    <>
      <div className="flex-none p-2">
        <TextInput
          type="search"
          data-start=""
          aria-label={searchLabel}
          placeholder={searchLabel}
          value={search}
          onChange={({ target }) => setSearch(target.value)}
          guide="inventory.properties.icon-search"
        />
      </div>
      {!found && (
        <div role="tablist" className="flex flex-none justify-between border-b border-line px-2 pb-1">
          {CATEGORY_ICON_GROUPS.map(({ key, tab }, position) => (
            <PlainButton
              key={key}
              role="tab"
              aria-selected={key === shown}
              aria-label={groupName(key)}
              title={groupName(key)}
              className={classList(
                "flex size-8 items-center justify-center rounded-(--radius) -outline-offset-2",
                key === shown ? "bg-accent-soft text-accent-ink" : "text-ink-2 hover:bg-hover",
              )}
              onClick={() => scrollTo(position, key)}
              guide="inventory.properties.icon-group-tab"
            >
              <CategoryIcon name={tab} />
            </PlainButton>
          ))}
        </div>
      )}
      <div
        ref={listRef}
        className="relative min-h-0 flex-1 overflow-y-auto px-2 pb-2"
        onScroll={followScroll}
      >
        {found ? (
          <FoundIcons icons={found} value={value} onPick={onPick} />
        ) : (
          CATEGORY_ICON_GROUPS.map(({ key, icons }) => (
            <section key={key} data-icon-group="">
              <MenuSectionLabel>{groupName(key)}</MenuSectionLabel>
              <CategoryIconGrid icons={icons.map((icon) => icon.key)} value={value} onPick={onPick} />
            </section>
          ))
        )}
      </div>
      {onAuto && (
        <footer className="flex-none border-t border-line p-2">
          <Button variant="subtle" className="w-full" onClick={onAuto} guide="inventory.properties.icon-auto">
            {translate("inventory.properties.iconUseAuto")}
          </Button>
        </footer>
      )}
    </>
  );
}

interface CategoryIconGridProps {
  icons: readonly CategoryIconKey[];
  value: CategoryIconKey | null;
  onPick: (icon: CategoryIconKey) => void;
}

/**
 * Takes the grid's own props so that it can pass them on untouched below the results heading.
 */
function FoundIcons(grid: CategoryIconGridProps) {
  if (grid.icons.length === 0) {
    return <p className="py-8 text-center text-ink-3">{translate("inventory.properties.iconNoMatch")}</p>;
  }
  return (
    <>
      <MenuSectionLabel>{translate("inventory.properties.iconResults")}</MenuSectionLabel>
      <CategoryIconGrid {...grid} />
    </>
  );
}

/**
 * An icon counts as pressed only when it equals the chosen value. With value null none is marked,
 * not even the suggested one.
 */
function CategoryIconGrid({ icons, value, onPick }: CategoryIconGridProps) {
  return (
    <div className="grid grid-cols-8 gap-1">
      {icons.map((icon) => (
        <PlainButton
          key={icon}
          title={CATEGORY_ICON_LABELS[icon]}
          aria-label={CATEGORY_ICON_LABELS[icon]}
          aria-pressed={icon === value}
          className={classList(
            "flex aspect-square items-center justify-center rounded-(--radius) -outline-offset-2",
            icon === value
              ? "bg-accent-soft text-accent-ink ring-1 ring-accent ring-inset"
              : "hover:bg-hover",
          )}
          onClick={() => onPick(icon)}
          guide="inventory.properties.icon-option"
        >
          <CategoryIcon name={icon} size={18} />
        </PlainButton>
      ))}
    </div>
  );
}

/** Null while nothing is searched for. */
function searchCategoryIcons(typed: string): CategoryIconKey[] | null {
  const wanted = normalizeName(typed);
  // Without this check an empty search would match every icon, since each string includes the
  // empty one.
  if (!wanted) return null;
  // A label may match anywhere, a keyword only from its start: "art" finds a label "Cart" but not
  // a keyword "cart". Labels are lowercased for the comparison and keywords are taken as written.
  // Matches keep the order of CATEGORY_ICONS.
  return CATEGORY_ICONS.filter(
    ({ label, keywords }) =>
      label.toLowerCase().includes(wanted) || keywords.some((keyword) => keyword.startsWith(wanted)),
  ).map(({ key }) => key);
}

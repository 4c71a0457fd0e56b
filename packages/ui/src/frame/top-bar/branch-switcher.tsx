import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import { MenuSectionLabel } from "#ui/kit/popover/menu-parts.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useBranchOptions } from "./branch-options.ts";

const MENU_WIDTH = 240;

const VARIANTS = {
  chip: {
    guide: "nav.topbar.branch-switcher",
    className: "h-7 gap-1.5 px-2 text-label font-medium text-ink-2",
  },
  title: { guide: "nav.topbar.branch-title", className: "-ml-2 h-8 gap-1.5 px-2 text-title font-semibold" },
};

/** Says which branch is looked at, and changes it for those who work in several. */
export function BranchSwitcher({ variant = "chip" }: { variant?: keyof typeof VARIANTS }) {
  const { visible, canSwitch, pinned, shown, label, options, choose } = useBranchOptions();
  const popover = usePopover();
  if (!visible) return null;

  const { guide, className } = VARIANTS[variant];
  const title = translate("words.branch");
  const face = (
    <>
      {variant === "chip" && <Icon name="snCompany" />}
      <span className="max-w-50 truncate">{label}</span>
    </>
  );
  const look = classList("inline-flex flex-none items-center rounded-(--radius)", className);
  if (!canSwitch) {
    return (
      <span className={look} title={pinned ? translate("nav.branch.pinnedTitle") : title} {...guideId(guide)}>
        {face}
      </span>
    );
  }
  return (
    <>
      <PlainButton
        {...popover.button}
        title={title}
        aria-haspopup="menu"
        className={classList(look, "hover:bg-hover hover:text-ink aria-expanded:bg-press")}
        guide={guide}
      >
        {face}
        <Icon name="chevronDown" className="text-ink-3" />
      </PlainButton>
      <PopoverPanel
        {...popover.panel}
        label={title}
        guide="nav.topbar.branch-menu"
        width={MENU_WIDTH}
        className="p-1"
      >
        <MenuSectionLabel>{title}</MenuSectionLabel>
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the buttons inside are what is worked. */}
        <div onKeyDown={moveFocusByArrows}>
          {options.map(({ value, label: name }) => {
            const isShown = value === shown;
            return (
              <PlainButton
                key={value}
                className={classList("menu-row", isShown && "font-semibold")}
                aria-pressed={isShown}
                data-start={isShown ? "" : undefined}
                onClick={() => {
                  void choose(value);
                  popover.close();
                }}
                guide="nav.topbar.branch-option"
              >
                <span className="min-w-0 flex-1 truncate">{name}</span>
                {isShown && <Icon name="check" className="text-accent-ink" />}
              </PlainButton>
            );
          })}
        </div>
      </PopoverPanel>
    </>
  );
}

import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { useTheme } from "#ui/kit/theme/theme.ts";

export function ThemeToggle({ guide }: { guide: string }) {
  const { theme, toggle } = useTheme();
  const label = translate("nav.toggleTheme");
  return (
    <button
      type="button"
      title={label}
      aria-label={label}
      className={ICON_BUTTON_CLASS}
      onClick={toggle}
      {...guideId(guide)}
    >
      <Icon name={theme === "dark" ? "sun" : "moon"} />
    </button>
  );
}

import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { useTheme } from "#ui/kit/theme/theme.ts";

export function ThemeToggle({ guide }: { guide: string }) {
  const { theme, toggle } = useTheme();
  return (
    <IconButton
      icon={theme === "dark" ? "sun" : "moon"}
      label={translate("nav.toggleTheme")}
      onClick={toggle}
      guide={guide}
    />
  );
}

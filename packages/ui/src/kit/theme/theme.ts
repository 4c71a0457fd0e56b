import { create } from "zustand";
import { readStored, writeStored } from "#ui/lib/stored.ts";

type Theme = "light" | "dark";

const THEME_KEY = "tobrenk.theme";
const systemDark = window.matchMedia("(prefers-color-scheme: dark)");

interface ThemeStore {
  choice: Theme | "auto";
  system: Theme;
}

const systemTheme = (): Theme => (systemDark.matches ? "dark" : "light");

function storedChoice(): ThemeStore["choice"] {
  const stored = readStored(THEME_KEY);
  return stored === "light" || stored === "dark" ? stored : "auto";
}

const appliedTheme = ({ choice, system }: ThemeStore): Theme => (choice === "auto" ? system : choice);

const useThemeStore = create<ThemeStore>(() => ({ choice: storedChoice(), system: systemTheme() }));

function apply(store: ThemeStore): void {
  document.documentElement.dataset.theme = appliedTheme(store);
}

// Here and not in a component: the first screen is drawn in its colours, whichever it is.
apply(useThemeStore.getState());
useThemeStore.subscribe(apply);
systemDark.addEventListener("change", () => useThemeStore.setState({ system: systemTheme() }));

function toggle(): void {
  const choice = appliedTheme(useThemeStore.getState()) === "dark" ? "light" : "dark";
  writeStored(THEME_KEY, choice);
  useThemeStore.setState({ choice });
}

/** The theme in use. It follows the system until someone toggles it. */
export function useTheme(): { theme: Theme; toggle: () => void } {
  return { theme: useThemeStore(appliedTheme), toggle };
}

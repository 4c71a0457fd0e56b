export const SETTINGS_PATHS = {
  home: "/settings",
  panel: (panel: string) => `/settings/${panel}`,
  templates: "/templates",
} as const;

/*
 * Opens a settings path against a test server whose settings behave like stored ones. openSettings
 * fills a bundle from the defaults, answers reads with it and replaces one section for each PUT,
 * so a later read returns what the screen saved. The caller's answers are spread last and
 * therefore win over the built-in routes of the same name.
 */
import "#ui/kit/theme/index.css";
import type { Branch } from "#shared/commerce/branches.ts";
import { SETTINGS_DEFAULTS, type SettingsBundle } from "#shared/settings/registry.ts";
import { settingsRoutes } from "#ui/app/routes/settings.tsx";
import { openPage, signedIn, type TestServer, testServer } from "#ui/testing/test-page.tsx";

interface SettingsOptions {
  permissions?: string[];
  settings?: Partial<SettingsBundle>;
  answers?: NonNullable<TestServer["answers"]>;
  platform?: Parameters<typeof openPage>[1];
}

export const bundleOf = (settings: Partial<SettingsBundle> = {}): SettingsBundle => ({
  ...SETTINGS_DEFAULTS,
  publicSlug: "",
  moneyAccounts: [],
  ...settings,
});

export const marketRoad: Branch = {
  id: "b1",
  name: "Market Road",
  code: "MR",
  invoiceCode: null,
  registrationId: "g1",
  isTrading: true,
  isActive: true,
  numberMode: "counter_offline",
};

/** The settings screen of a shop; `saved` holds what it was asked to save, in order. */
export async function openSettings(path: string, options: SettingsOptions = {}) {
  const { permissions = ["settings.global"], settings, answers, platform } = options;
  const saved: unknown[] = [];
  // Rebound by save; the settings route is a function, so it reads the current bundle at each
  // request and not the first one.
  let bundle = bundleOf(settings);
  // The sent value replaces the whole section without merging, so a section sent in part loses its
  // other fields in the next read.
  const save = (section: string) => (body: unknown) => {
    const { value } = body as { value: object };
    saved.push(value);
    bundle = { ...bundle, [section]: value };
    return bundle;
  };
  const server = testServer({
    "GET /api/v1/me": { ...signedIn, permissions },
    "GET /api/v1/settings": () => bundle,
    "GET /api/v1/branches": { branches: [], registrations: [] },
    "GET /api/v1/price-tiers": [],
    "GET /api/v1/settings/fields/bill_line/custom-fields": [],
    "GET /api/v1/settings/fields/item/form-config": { hiddenFields: [] },
    ...Object.fromEntries(
      Object.keys(SETTINGS_DEFAULTS).map((key) => [`PUT /api/v1/settings/${key}`, save(key)]),
    ),
    ...answers,
  });
  const page = await openPage(path, platform, [
    { HydrateFallback: () => null, children: settingsRoutes },
    { path: "*", element: <p>elsewhere</p> },
  ]);
  return { ...page, server, saved };
}

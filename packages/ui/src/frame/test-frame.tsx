import { page as browser } from "vitest/browser";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { apiConfig } from "#ui/api/client.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { openPage, signedIn, type TestServer, testServer } from "#ui/testing/test-page.tsx";
import { AppLayout } from "./app-layout.tsx";
import { BranchView } from "./branch-selection-sync.tsx";

const branch = (id: string, name: string, rest = {}) => ({
  id,
  name,
  code: id,
  invoiceCode: null,
  registrationId: "g1",
  isTrading: true,
  isActive: true,
  numberMode: "shared",
  ...rest,
});

export const twoBranches = [branch("b1", "Market Road"), branch("b2", "Station Road")];

export const clerk = {
  ...signedIn,
  branchIds: ["b1", "b2"],
  permissions: ["billing.view", "billing.invoice.create", "inventory.view", "reports.view", "expenses.view"],
};

interface FrameOptions {
  answers?: NonNullable<TestServer["answers"]>;
  platform?: Parameters<typeof openPage>[1];
  /** What stands at each path; the settings have a frame of their own. */
  screens?: Record<string, () => React.ReactNode>;
}

/** The application's frame around small screens of the test's own. */
export async function openFrame(path: string, { answers, platform, screens = {} }: FrameOptions = {}) {
  await browser.viewport(1366, 680);
  const server = testServer({
    "GET /api/v1/me": clerk,
    "GET /api/v1/branches": { branches: twoBranches, registrations: [] },
    "GET /api/v1/settings": { ...SETTINGS_DEFAULTS, moneyAccounts: [] },
    "GET /api/v1/notifications": { items: [], unreadCount: 0 },
    ...answers,
  });
  const routes = Object.entries(screens).map(([at, Component]) => ({ path: at, Component }));
  const isSetting = (route: { path: string }) => route.path.startsWith("/settings");
  const inside = [
    ...routes.filter((route) => !isSetting(route)),
    { path: "*", element: <p>another screen</p> },
  ];
  const page = await openPage(path, platform, [
    {
      Component: BranchView,
      children: [...routes.filter(isSetting), { Component: AppLayout, children: inside }],
    },
  ]);
  return { ...page, server };
}

/** What is sent is done, and its answers wait until the returned function is called. */
export function holdAnswers(): () => void {
  const { wait: released, letGo: release } = heldBack();
  const answer = apiConfig.fetch;
  apiConfig.fetch = async (url, init) => {
    const reply = await answer(url, init);
    if (init?.method === "POST") await released;
    return reply;
  };
  return release;
}

import { createMemoryRouter, type RouteObject } from "react-router";
import { expect, onTestFinished } from "vitest";
import type { Locator } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { MeResponse } from "#shared/session/session.ts";
import { SETTINGS_DEFAULTS, settingsBundleFrom } from "#shared/settings/registry.ts";
import type { LocalSession } from "#shared/staff/local-session.ts";
import { authApiConfig } from "#ui/api/auth-client.ts";
import { apiConfig } from "#ui/api/client.ts";
import { SettingsGate } from "#ui/app/gates/settings-gate.tsx";
import { AppRoot } from "#ui/app/root.tsx";
import { routeTable } from "#ui/app/routes.tsx";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { testPlatform } from "#ui/platform/test-platform.tsx";

/** An answer's data, or a refusal. */
type Answer = object | null | Refused;

export class Refused {
  readonly status: number;
  readonly body: object;
  constructor(status: number, code: string, details: object = {}) {
    this.status = status;
    this.body = { code, message: code, ...details };
  }
}

type Answers = Record<
  string,
  Answer | ((body: unknown, headers: Headers, query: URLSearchParams) => Answer | Promise<Answer>)
>;

export interface TestServer {
  /** What each route answers; another one is not found. Null for a server that is away. */
  answers: Answers | null;
  /** From now on these routes answer so; the others as before. */
  change: (answers: Answers) => void;
  /** "GET /api/v1/me", in the order they came. */
  asked: string[];
}

/** What every screen rests on, unless a test gives its own. */
const USUAL_ANSWERS: Record<string, Answer> = {
  "GET /api/v1/settings": settingsBundleFrom({}, ""),
  "GET /api/v1/price-tiers": [],
};

/** Stands in for the shop's server until the test ends. */
export function testServer(answers: TestServer["answers"]): TestServer {
  const server: TestServer = {
    answers,
    change: (changed) => {
      server.answers = { ...server.answers, ...changed };
    },
    asked: [],
  };
  async function answer(url: RequestInfo | URL, { method = "GET", body, headers }: RequestInit = {}) {
    const { pathname: path, searchParams } = new URL(String(url), location.href);
    const route = `${method} ${path}`;
    server.asked.push(route);
    if (!server.answers) throw new TypeError("Failed to fetch");
    const planned = server.answers[route] ?? USUAL_ANSWERS[route] ?? new Refused(404, "NOT_FOUND");
    const sent = body === undefined ? undefined : JSON.parse(String(body));
    const data =
      typeof planned === "function" ? await planned(sent, new Headers(headers), searchParams) : planned;
    const isBare = path.startsWith("/api/auth/");
    if (data instanceof Refused) {
      return Response.json(isBare ? data.body : { success: false, error: data.body }, {
        status: data.status,
      });
    }
    return Response.json(isBare ? data : { success: true, data });
  }
  const { fetch } = apiConfig;
  apiConfig.fetch = answer;
  authApiConfig.fetch = answer;
  onTestFinished(() => {
    apiConfig.fetch = fetch;
    authApiConfig.fetch = fetch;
  });
  return server;
}

/** For a route: keeps what it is sent, and gives this answer. */
export const keepIn = (sent: unknown[], answer: Answer) => (body: unknown) => {
  sent.push(body);
  return answer;
};

/** Keeps requests with this in their address on their way, until the returned function is called. */
export function holdRequests(part = ""): () => void {
  const { wait, letGo } = heldBack();
  const { fetch } = apiConfig;
  apiConfig.fetch = async (url, init) => {
    if (String(url).includes(part)) await wait;
    return fetch(url, init);
  };
  return letGo;
}

/** For a press that brings a notice. It goes off by itself: somebody looks for it before the press. */
export const seeNotice = (notice: Locator, press: Promise<unknown>) =>
  Promise.all([expect.element(notice).toBeVisible(), press]);

/** Somebody who works in a shop and may see its figures. */
export const signedIn: MeResponse = {
  user: { id: "u1", name: "Asha Rao", phone: null, email: null, username: "asha", hasPassword: true },
  tenantId: "t1",
  organizationId: "o1",
  roleId: "r1",
  roleName: "Owner",
  branchIds: ["b1"],
  permissions: ["reports.view"],
  modules: SETTINGS_DEFAULTS.modules,
  security: SETTINGS_DEFAULTS.security,
};

/** Somebody who works by PIN. */
export const pinSession: LocalSession = {
  userId: "u1",
  name: "Asha Rao",
  tenantId: "t1",
  roleName: "Cashier",
  branchIds: [],
  permissions: [],
  signedInAt: "2026-06-12T05:00:00.000Z",
  modules: {},
  security: null,
};

/** A counter without a local session; its other families are left out. */
export const counterAuth = {
  localSession: () => Promise.resolve(null),
  listUsers: () => Promise.resolve([]),
  counterContext: () => Promise.reject(new Error("nothing is known")),
  onSessionChanged: () => () => {},
};

type PlatformParts = Parameters<typeof testPlatform>[0];

/** The whole page, opened at a path; or other screens, in the place of the application's. */
export const openPage = (path: string, platform?: PlatformParts, screens?: RouteObject[]) =>
  openRoutes(path, platform, screens ? [{ Component: SettingsGate, children: screens }] : routeTable);

/** A counter's copy of the settings, unless a test gives its own. */
const copiedSettings = { settings: async () => ({ company: {} }), moneyAccounts: async () => [] };

export async function openRoutes(
  path: string,
  { db, ...platform }: NonNullable<PlatformParts> = { auth: counterAuth },
  routes: RouteObject[],
) {
  const router = createMemoryRouter(routes, { initialEntries: [path] });
  const parts = { ...platform, ...(db && { db: { ...copiedSettings, ...db } }) };
  const screen = await render(<AppRoot platform={testPlatform(parts)} router={router} />);
  return { screen, path: () => router.state.location.pathname, router };
}

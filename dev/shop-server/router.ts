import type { Call } from "./call.ts";
import type { Shop } from "./store.ts";
import type { Table } from "./table.ts";

/** "open" needs no session, "session" a signed-in person, "shop" one who works in a shop; else a permission key. */
export type Access = "open" | "session" | "shop" | (string & {});

/** The tables whose records belong to one branch each. */
export type BranchTable = {
  [Name in keyof Shop]: Shop[Name] extends Table<infer Row>
    ? Row extends { branchId: string }
      ? Name
      : never
    : never;
}[keyof Shop];

interface Change {
  /** The table of the record `{id}` that a write changes, when it belongs to a branch. */
  of?: BranchTable | readonly BranchTable[];
}

export interface Route extends Change {
  method: string;
  path: string;
  access: Access;
  answer: (call: Call) => unknown;
  /** The sign-in routes answer without the envelope. */
  bare: boolean;
}

export function route(
  line: string,
  access: Access,
  answer: (call: Call) => unknown,
  change: Change = {},
): Route {
  const [method = "", path = ""] = line.split(" ");
  return { method, path: `/api/v1${path}`, access, answer, bare: false, ...change };
}

export function authRoute(line: string, access: Access, answer: (call: Call) => unknown): Route {
  const [method = "", path = ""] = line.split(" ");
  return { method, path: `/api/auth${path}`, access, answer, bare: true };
}

interface Match {
  route: Route;
  params: Record<string, string>;
}

/** Fixed segments go before parameters, so `/bills/summary` is never the bill "summary". */
export class Router {
  readonly #bySize = new Map<string, { route: Route; segments: string[] }[]>();

  constructor(routes: Route[]) {
    for (const route of routes) {
      const segments = route.path.split("/");
      const key = `${route.method} ${segments.length}`;
      this.#bySize.set(key, [...(this.#bySize.get(key) ?? []), { route, segments }]);
    }
    for (const group of this.#bySize.values())
      group.sort((a, b) => (rank(a.segments) < rank(b.segments) ? -1 : 1));
  }

  match(method: string, path: string): Match | null {
    const asked = path.split("/");
    for (const { route, segments } of this.#bySize.get(`${method} ${asked.length}`) ?? []) {
      const params: Record<string, string> = {};
      const fits = segments.every((segment, index) => {
        const value = asked[index] ?? "";
        if (!segment.startsWith("{")) return segment === value;
        const param = decoded(value);
        params[segment.slice(1, -1)] = param;
        return param !== "";
      });
      if (fits) return { route, params };
    }
    return null;
  }
}

function decoded(segment: string): string {
  try {
    return decodeURIComponent(segment);
  } catch {
    return ""; // "%zz" names nothing.
  }
}

const rank = (segments: string[]) =>
  segments.map((segment) => (segment.startsWith("{") ? "1" : "0")).join("");

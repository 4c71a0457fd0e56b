/*
 * Checks the full set of guide rows against the component sources, and the registry builder
 * against ids that it must refuse. Importing the catalog already needs a registry that builds.
 */
import { expect, test } from "vitest";
import { guideRegistry } from "./catalog.ts";
import { buildGuideRegistry, guide } from "./registry.ts";

const screens: Record<string, string> = import.meta.glob(["../**/*.tsx", "!../**/*.test.tsx"], {
  query: "?raw",
  import: "default",
  eager: true,
});

/**
 * The tests on refused ids differ only in the id, so the other fields are fixed.
 */
const row = (id: string) => guide(id, "button", "Save", "Saves the record.");

test("every guide id is given once, in the form module.screen.control", () => {
  for (const id of guideRegistry.keys()) expect(id).toMatch(/^[a-z0-9-]+(\.[a-z0-9-]+){2,}$/);
});

test("every id that a control names has its row", () => {
  const named = Object.values(screens).flatMap((source) => [...source.matchAll(/(?:guideId\(|guide=)"([a-z0-9-]+\.[a-z0-9-]+\.[a-z0-9.-]+)"/g)].map(([, id = ""]) => id));
  // Without a known id here, a glob or pattern that matched nothing would let the last check pass
  // on an empty list.
  expect(named).toContain("auth.login.identifier-input");
  const known = [...guideRegistry.keys()];
  // A component with several controls gets the beginning of their ids.
  const isKnown = (id: string) => guideRegistry.has(id) || known.some((other) => other.startsWith(`${id}.`) || other.startsWith(`${id}-`));
  // Comparing with an empty array makes a failure print the unknown ids.
  expect(named.filter((id) => !isKnown(id))).toEqual([]);
});

test("a second or a retired id stops the page", () => {
  expect(() => buildGuideRegistry([row("a.b.c"), row("a.b.c")])).toThrow("Duplicate guide id: a.b.c");
  expect(() => buildGuideRegistry([row("settings.templates.list")])).toThrow("Retired guide id reused: settings.templates.list");
});

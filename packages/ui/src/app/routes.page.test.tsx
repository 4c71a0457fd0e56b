/*
 * Checks the route table as a whole: each path is unique, leads back to its own route and has
 * something to draw.
 */
import { matchRoutes, type RouteObject } from "react-router";
import { expect, test } from "vitest";
import { routeTable } from "./routes.tsx";

/**
 * Goes depth first; a route without a path, such as a gate or a frame, adds only its children.
 */
const pathsOf = (routes: RouteObject[]): string[] =>
  routes.flatMap((route) => [...(route.path ? [route.path] : []), ...pathsOf(route.children ?? [])]);
/**
 * The matches run from the outermost route to the innermost, so the last is the screen.
 */
const shownAt = (location: string) => matchRoutes(routeTable, location)?.at(-1)?.route;

test("every path is listed once and shows a screen", async () => {
  const paths = pathsOf(routeTable);
  // Adding or removing a path means changing this count.
  expect(paths).toHaveLength(89);
  expect(new Set(paths).size).toBe(paths.length);
  await Promise.all(
    paths.map(async (path) => {
      // Makes an address from a pattern: "/a/:id" becomes "/a/x1", and "*" becomes "/nowhere".
      const route = shownAt(path.replaceAll(/:\w+/g, "x1").replace("*", "/nowhere"));
      expect(route?.path).toBe(path);
      const lazy = typeof route?.lazy === "function" ? await route.lazy() : undefined;
      expect(route?.element ?? route?.Component ?? lazy?.element, path).toBeTruthy();
    }),
  );
  // Every screen of the application is fetched and compiled here, however busy the machine is.
}, 300_000);

test("a fixed path wins over a parameter in its place", () => {
  const fixed = [
    "/items/new",
    "/customers/ledger",
    "/suppliers/ledger",
    "/expenses/categories",
    "/purchase-orders/receive",
    "/sales-team/commissions",
    "/sales-team/commission-plans",
    "/settings/templates",
  ];
  expect(fixed.map((path) => shownAt(path)?.path)).toEqual(fixed);
});

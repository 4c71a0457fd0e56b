import { expect, test } from "vitest";
import { guideRegistry } from "./catalog.ts";
import { buildGuideRegistry, guide } from "./registry.ts";

const row = (id: string) => guide(id, "button", "Save", "Saves the record.");

test("every guide id is given once, in the form module.screen.control", () => {
  for (const id of guideRegistry.keys()) expect(id).toMatch(/^[a-z0-9-]+(\.[a-z0-9-]+){2,}$/);
});

test("a second or a retired id stops the page", () => {
  expect(() => buildGuideRegistry([row("a.b.c"), row("a.b.c")])).toThrow("Duplicate guide id: a.b.c");
  expect(() => buildGuideRegistry([row("settings.templates.list")])).toThrow(
    "Retired guide id reused: settings.templates.list",
  );
});

/*
 * Checks the way from a statement's lines to what is shown or exported: which rows the open groups
 * let through, how a line is named, and how an export indents it. One small tree serves the tests
 * of visibility and of export.
 */
import { expect, test } from "vitest";
import { statementLine as line } from "./lines.fixture.ts";
import { fileRows, sectionRows, shownRows, statementLineLabel } from "./lines.ts";

/**
 * The slice drops the section's own heading row, so the expected lists hold only the five lines.
 */
const tree = sectionRows(
  "Balance sheet",
  {},
  [
    line("Assets", { kind: "group" }),
    line("Banks", { kind: "group", parentKey: "Assets", depth: 1 }),
    line("City Bank", { parentKey: "Banks", depth: 2 }),
    line("Cash", { parentKey: "Assets", depth: 1 }),
    line("Loans"),
  ],
  () => ({}),
).slice(1);

test.each([
  [[], ["Assets", "Loans"]],
  [["Assets"], ["Assets", "Banks", "Cash", "Loans"]],
  [["Banks"], ["Assets", "Loans"]],
  [
    ["Assets", "Banks"],
    ["Assets", "Banks", "City Bank", "Cash", "Loans"],
  ],
])("with %j open, the statement shows %j", (open: string[], shown) => {
  // With only Banks open, Assets is closed and hides Banks, and a hidden group counts as closed,
  // so City Bank stays hidden too.
  const rows = shownRows(tree, (key) => open.includes(key));
  expect(rows.map(({ label }) => label)).toEqual(shown);
});

test("a line is named by its account, its computation or its GST rate", () => {
  const rate = { rate: "18", kind: "intra", returns: false, untagged: false } as const;
  expect([
    statementLineLabel(line("Sales", { computed: "salesReturns" })),
    statementLineLabel(line("Sales", { rate })),
    statementLineLabel(line("Sales", { rate: { ...rate, rate: "5", kind: "inter", returns: true } })),
    statementLineLabel(line("Sales", { rate: { ...rate, rate: null, kind: "exempt" } })),
    statementLineLabel(line("Sales", { rate: { ...rate, rate: null, kind: null, untagged: true } })),
  ]).toEqual([
    "Less: Sales returns",
    "Sales @18% CGST/SGST",
    "Sales Returns @5% IGST",
    "Sales (Exempt)",
    "Sales (no rate)",
  ]);
});

test("an export indents its lines, and without detail keeps the outermost", () => {
  // City Bank is at depth 2, which gives (2 + 1) * 4 = 12 spaces.
  expect(fileRows(tree, true, (label) => [label])[2]).toEqual(["            City Bank"]);
  expect(fileRows(tree, false, (label) => [label])).toEqual([["    Assets"], ["    Loans"]]);
});

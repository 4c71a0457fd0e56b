/*
 * Checks how typed names are sorted against a shop's entries, which of them get created, and that
 * one failure does not end the run.
 */
import { expect, test } from "vitest";
import { classifyBulkNames, createEachName, namesToCreate } from "./classify.ts";

/**
 * Malt is one letter away from Salt, yet Salt is expected as new, so a single differing letter is
 * not enough for a near match.
 */
const existing = ["Sugar", "rice-bag", "Basmathi", "Malt"].map((label) => ({ id: label, label }));

test.each([
  ["sugar", "exists Sugar"],
  ["Sugarr", "near Sugar"],
  ["Rice Bag", "near rice-bag"],
  ["Basmati", "near Basmathi"],
  ["Salt", "new"],
  ["चीनी", "new"],
])("%s is %s", (name, becomes) => {
  const [row] = classifyBulkNames(name, existing);
  // A new row has no match, so the false is filtered out and just the status is left.
  expect([row?.status, row && "match" in row && row.match.label].filter(Boolean).join(" ")).toBe(becomes);
});

test("a name like one that exists is created only when it is ticked, and one typed twice once", () => {
  const rows = classifyBulkNames("Sugarr\nSalt\n SALT \nSugar", existing);
  expect(rows.map(({ status }) => status)).toEqual(["near", "new", "duplicate", "exists"]);
  expect(namesToCreate(rows, new Set())).toEqual(["Salt"]);
  expect(namesToCreate(rows, new Set(["Sugarr"]))).toEqual(["Sugarr", "Salt"]);
});

test("a refused name does not stop those after it", async () => {
  const created: string[] = [];
  const failures = await createEachName(["Salt", "Dal", "Tea"], async (name) => {
    if (name === "Dal") throw new Error("taken");
    created.push(name);
  });
  expect(created).toEqual(["Salt", "Tea"]);
  expect(failures.map(({ name }) => name)).toEqual(["Dal"]);
});

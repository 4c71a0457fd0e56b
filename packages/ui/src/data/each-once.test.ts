import { expect, test } from "vitest";
import { eachOnce } from "./each-once.ts";

test("a record that a later page brings again stays where it was", () => {
  const pageOf = (...ids: string[]) => ({ items: ids.map((id) => ({ id })), nextCursor: null });
  const data = { pages: [pageOf("a", "b"), pageOf("b", "c")], pageParams: [null, "2"] };
  expect(eachOnce(data).pages).toEqual([pageOf("a", "b"), pageOf("c")]);
  const whole = { pages: [pageOf("a"), pageOf("b")], pageParams: [null, "1"] };
  expect(eachOnce(whole)).toBe(whole);
  const unnamed = { pages: [{ items: [{ n: 1 }] }, { items: [{ n: 1 }] }], pageParams: [null, "1"] };
  expect(eachOnce(unnamed)).toBe(unnamed);
});

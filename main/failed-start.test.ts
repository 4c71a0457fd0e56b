/*
 * Checks that known error codes become advice for the shop, on the error itself or on its cause,
 * and that other codes give none.
 */
import { expect, test } from "vitest";
import { explainFailedStart } from "./failed-start.ts";

const failure = (code: string) => Object.assign(new Error(`${code}: open`), { code });

test("a start that fails for the folder or the disk says what to do, also when the reason lies deeper", () => {
  const explain = (error: unknown) => explainFailedStart(error, "/shop") ?? "";
  expect(explain(failure("EACCES"))).toContain("/shop belongs to another account");
  for (const code of ["SQLITE_FULL", "SQLITE_IOERR_SHMSIZE"]) {
    // The outer error has no code of its own, so only the walk down to the cause can find it.
    const mirror = new Error("The data of this counter cannot be opened", { cause: failure(code) });
    expect(explain(mirror)).toContain("Make room");
  }
  expect(explain(failure("SQLITE_NOTADB"))).toBe("");
});

import { expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { branchViewStore } from "./branch-view.ts";
import { useAnswer } from "./last-answer.ts";

const settled = { isPending: false, isError: false, error: null, refetch: () => {} };
const reading = { ...settled, data: undefined, isPending: true };

test("an answer stays with its own question until the next one, a failure or another branch", async () => {
  const december = { ...settled, data: ["sale"] };
  const hook = await renderHook(
    (
      {
        month,
        read,
        subject,
      }: {
        month: string;
        read: typeof december | typeof reading;
        subject?: string;
      } = {
        month: "December",
        read: december,
      },
    ) => useAnswer({ month }, read, subject),
  );
  const shown = () => {
    const { data, answered, isCurrent } = hook.result.current;
    return [data?.[0], answered.month, isCurrent];
  };
  expect(shown()).toEqual(["sale", "December", true]);
  await hook.rerender({ month: "October", read: reading });
  expect(shown()).toEqual(["sale", "December", false]);
  await hook.rerender({ month: "October", read: { ...reading, isPending: false, isError: true } });
  expect(shown()).toEqual([undefined, "October", true]);

  await hook.rerender({ month: "December", read: december });
  await hook.rerender({ month: "December", read: reading, subject: "another customer" });
  expect(shown()).toEqual([undefined, "December", true]);
  await hook.rerender({ month: "December", read: december });
  branchViewStore.setSelection("b2");
  await hook.rerender({ month: "December", read: december });
  await hook.rerender({ month: "December", read: reading });
  expect(shown()).toEqual([undefined, "December", true]);
  branchViewStore.clearSelection();
});

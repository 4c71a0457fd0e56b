import "#ui/kit/theme/index.css";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { ApiError } from "#ui/api/errors.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { typeAtOnce } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { useIsLeaving } from "#ui/session/left-screen.ts";
import { askDeed, type Deed } from "./deed.tsx";
import { readQuestion } from "./question.fixture.ts";
import { QuestionHost } from "./question-host.tsx";

const press = (keys: string) => userEvent.keyboard(keys);

/** A screen with a button that asks; it tells what came of it. */
async function open(deed: Partial<Deed<unknown>>) {
  const onAnswer = vi.fn();
  const run = vi.fn(async () => {});
  const question = { title: "Delete?", text: "It is on 3 bills.", confirmLabel: "Delete", run, ...deed };
  await render(
    <>
      <button type="button" onClick={() => void askDeed(question).then(onAnswer)}>
        Remove
      </button>
      <QuestionHost />
    </>,
    { wrapper: onPlatform(testPlatform()) },
  );
  await page.getByRole("button", { name: "Remove" }).click();
  return { onAnswer, run };
}

test("a question stays until its deed is done, and says itself why it was refused", async () => {
  const { wait, letGo } = heldBack();
  const run = vi.fn(async (reason: string) => {
    if (run.mock.calls.length > 1) return reason;
    await wait;
    throw new ApiError("IN_USE", "A later month is settled", 409);
  });
  const done = (reason: unknown) => `Voided: ${reason}`;
  const { onAnswer } = await open({ asksReason: { label: "Reason" }, run, done });
  const dialog = page.getByRole("dialog");
  const confirm = dialog.getByRole("button", { name: "Delete" });
  await expect.element(dialog.getByLabelText("Reason")).toHaveFocus();
  await expect.element(confirm).toBeDisabled();
  await dialog.getByLabelText("Reason").fill(" typed twice ");
  await confirm.dblClick();
  await press("{Escape}");
  await expect.element(dialog.getByRole("button", { name: "Cancel" })).toBeDisabled();
  letGo();
  await expect.element(dialog.getByRole("alert")).toHaveTextContent("A later month is settled");
  expect(onAnswer).not.toHaveBeenCalled();
  await confirm.click();
  await expect.element(page.getByText("Voided: typed twice")).toBeVisible();
  expect([onAnswer.mock.calls, run.mock.calls.length]).toEqual([[[true]], 2]);
});

test("the focus is on the answer, Tab goes between the two, and Escape does nothing", async () => {
  const { onAnswer, run } = await open({});
  await expect.element(page.getByRole("button", { name: "Delete" })).toHaveFocus();
  await press("{Tab}");
  await expect.element(page.getByRole("button", { name: "Cancel" })).toHaveFocus();
  await press("{Shift>}{Tab}{/Shift}");
  await expect.element(page.getByRole("button", { name: "Delete" })).toHaveFocus();
  await press("{Escape}");
  await expect.poll(() => onAnswer.mock.calls).toEqual([[false]]);
  expect(run).not.toHaveBeenCalled();
  await expect.element(page.getByRole("button", { name: "Remove" })).toHaveFocus();
});

test("a question that asks for something has the focus there", async () => {
  await open({ text: <TextInput aria-label="Move the items to" /> });
  await expect.element(page.getByLabelText("Move the items to")).toHaveFocus();
});

test("Escape leaves a question whose deed still runs; refused, the question is back", async () => {
  let refuse = () => {};
  const answer = new Promise<void>((_, reject) => {
    refuse = () => reject(new ApiError("IN_USE", "It is on a bill", 409));
  });
  const { onAnswer } = await open({ run: () => answer });
  await readQuestion();
  await press("{Enter}");
  await expect.element(page.getByRole("button", { name: "Delete" })).toBeDisabled();
  await press("{Escape}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(onAnswer.mock.calls).toEqual([[false]]);
  const typing = performance.now();
  refuse();
  await expect.element(page.getByRole("alert")).toHaveTextContent("It is on a bill");
  await expect.element(page.getByRole("button", { name: "Delete" })).toHaveFocus();
  // Whoever was typing elsewhere does not press it unseen.
  expect(typeAtOnce(["Enter"], typing)).toBe(true);
});

test("a question goes with its person, and the next one hears nothing of it", async () => {
  const { wait, letGo } = heldBack();
  const { onAnswer } = await open({ run: () => wait, done: "Deleted" });
  await readQuestion();
  await press("{Enter}");
  useIsLeaving.setState(true);
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  useIsLeaving.setState(false);
  await page.getByRole("button", { name: "Remove" }).click();
  letGo();
  await wait;
  await expect.element(page.getByRole("button", { name: "Delete" })).toBeEnabled();
  await expect.element(page.getByText("Deleted")).not.toBeInTheDocument();
  expect(onAnswer.mock.calls).toEqual([[false]]);
});

/** Presses Enter in the moment in which it is so, however busy the machine is; answers whether nobody has heard it. */
const isKeptAsSoonAs = (isSo: () => boolean) =>
  new Promise<boolean>((answer) => {
    const look = () => {
      if (!isSo()) return;
      changes.disconnect();
      const enter = new KeyboardEvent("keydown", { key: "Enter", bubbles: true, cancelable: true });
      (document.activeElement ?? document.body).dispatchEvent(enter);
      answer(enter.defaultPrevented);
    };
    const changes = new MutationObserver(look);
    changes.observe(document.body, { childList: true, subtree: true });
  });

test("the second press of a hurried hand is no answer, and the key that has answered does nothing behind it", async () => {
  const { run } = await open({});
  const remove = page.getByRole("button", { name: "Remove" });
  const isAsked = () => document.querySelector('[role="dialog"]') !== null;
  await press("{Escape}");
  await expect.element(remove).toHaveFocus();
  let takesClicks = true;
  const isNoAnswer = isKeptAsSoonAs(() => {
    const button = [...document.querySelectorAll("button")].find((one) => one.textContent === "Delete");
    takesClicks = !button || getComputedStyle(button).pointerEvents !== "none";
    return isAsked();
  });
  await press("{Enter}");
  expect([await isNoAnswer, takesClicks]).toEqual([true, false]);
  expect(run).not.toHaveBeenCalled();

  await readQuestion();
  const isOver = isKeptAsSoonAs(() => !isAsked());
  await press("{Enter}");
  expect(await isOver).toBe(true);
  await expect.element(remove).toHaveFocus();
  // Whoever presses another key has gone on.
  await press("{Shift>}{Tab}{/Shift}{Tab}{Enter}");
  await expect.element(page.getByRole("dialog")).toBeVisible();
  expect(run).toHaveBeenCalledOnce();
});

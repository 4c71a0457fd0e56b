/*
 * Checks useFocusAfter in a real browser, since it rests on what a browser does with the focus of
 * a button that gets disabled.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { useFocusAfter } from "./kept-focus.ts";

function SaveButtons({ refusal }: { refusal: Promise<void> }) {
  const [isBusy, setBusy] = useState(false);
  useFocusAfter(isBusy);
  const save = () => {
    setBusy(true);
    // The refusal is a promise that resolves, which switches both buttons on again.
    void refusal.then(() => setBusy(false));
  };
  return ["Save & Print", "Save only"].map((name) => (
    <button key={name} type="button" disabled={isBusy} onClick={save}>
      {name}
    </button>
  ));
}

test("after a refused save the button that was pressed has the keys again", async () => {
  const { wait: refusal, letGo: refuse } = heldBack();
  await render(<SaveButtons refusal={refusal} />);
  // Two Tabs lead to the second button, so a focus that merely went to the first one would fail
  // the test.
  await userEvent.keyboard("{Tab}{Tab}{Enter}");
  // The focus has to be seen on the body first; otherwise the last check could pass before
  // anything was lost.
  await expect.poll(() => document.activeElement).toBe(document.body);
  refuse();
  await expect.element(page.getByRole("button", { name: "Save only" })).toHaveFocus();
});

/*
 * Runs the date field and the period picker in a real browser, with real clicks and keys, because
 * focus, selection and moving from part to part are what is being tested. Small host components
 * hold the value as a form would. Results are polled, since the page is drawn anew only after the
 * keys have been handled.
 */
import "#ui/kit/theme/index.css";
import { useRef, useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { paste } from "#ui/kit/fields/paste.fixture.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { DateInput } from "./date-input.tsx";
import { DateRangePicker } from "./date-range-picker.tsx";
import type { DateRangeValue } from "./range.ts";

const press = (keys: string) => userEvent.keyboard(keys);
/**
 * Joins every input in the document, so it fits tests with a single date on the page. An empty
 * date reads "//".
 */
const typed = () => [...document.querySelectorAll("input")].map((part) => part.value).join("/");

/**
 * The button behind the date gives the focus somewhere to go, which is what triggers the checks on
 * leaving.
 */
function Field({
  start = "",
  isExpiry = false,
  onChange,
}: {
  start?: string;
  isExpiry?: boolean;
  onChange?: (date: string) => void;
}) {
  const [date, setDate] = useState(start);
  return (
    <>
      <DateInput
        isExpiry={isExpiry}
        value={date}
        onChange={(next) => {
          onChange?.(next);
          setDate(next);
        }}
      />
      <button type="button">Next</button>
    </>
  );
}

// 31 April has all its digits but is no day, so the caller gets "" while the text stays. The mark
// may appear only after the focus has left the whole group.
test("a date is typed in one go; what is no date stays and is marked after leaving it", async () => {
  const onChange = vi.fn();
  await render(<Field onChange={onChange} />);
  await page.getByLabelText("Day").click();
  await press("31042025");
  await expect.poll(() => [typed(), onChange.mock.lastCall]).toEqual(["31/04/2025", [""]]);
  await expect.element(page.getByLabelText("Day")).not.toHaveAttribute("aria-invalid");
  await page.getByText("Next").click();
  await expect.element(page.getByLabelText("Day")).toHaveAttribute("aria-invalid", "true");

  await page.getByLabelText("Day").click();
  // The click selects the day, so 30 replaces 31 and completes the date with the month and year
  // still there.
  await press("30");
  await expect.poll(() => [typed(), onChange.mock.lastCall]).toEqual(["30/04/2025", ["2025-04-30"]]);

  // After 30 the focus is on the month: the first Backspace empties it, the second moves back to
  // the day. What is left, 30//2025, already has the value "", so Clear has to remove the typed
  // parts as well.
  await press("{Backspace}{Backspace}");
  await page.getByRole("button", { name: "Open calendar" }).click();
  await page.getByText("Clear").click();
  await expect.poll(typed).toBe("//");
});

// 27 cannot be a month, so 02/27 becomes the end of February 2027. In 11/2027 the month part first
// receives 20, giving 30/11/20, and the year then grows to 27. 12 can be a month, so 05/12/2027
// stays a whole date.
test.each([
  ["02/27", "28/02/2027"],
  ["0228", "29/02/2028"],
  ["11/2027", "30/11/2027"],
  ["05/12/2027", "05/12/2027"],
])("goods expire as it stands on the pack: %s", async (keys, date) => {
  await render(<Field isExpiry />);
  await page.getByLabelText("Day").click();
  await press(keys);
  await page.getByText("Next").click();
  await expect.poll(typed).toBe(date);
});

test("a date is typed and pasted in any usual way", async () => {
  await render(<Field start="2025-01-31" />);
  const day = page.getByLabelText("Day");
  const next = page.getByText("Next");
  for (const [keys, date] of [
    ["5/12/2026", "05/12/2026"],
    ["05/12/26", "05/12/2026"],
    ["6-1-20", "06/01/2020"],
    ["7.1.2026", "07/01/2026"],
    ["७ १ २०२५", "07/01/2025"],
  ] as const) {
    // Each round types over the date before it. A year of 20 is left alone until the focus leaves,
    // as it may be the start of 2026.
    await day.click();
    await press(keys);
    await next.click();
    await expect.poll(typed).toBe(date);
  }
  for (const [text, date] of [
    ["2026-03-15", "15/03/2026"],
    ["5 Sep 2026", "05/09/2026"],
    ["tomorrow", "05/09/2026"],
    ["31/02/2026", "31/02/2026"],
  ] as const) {
    // A whole date pasted into any part fills all three. "tomorrow" holds no date, so the one
    // before it stays.
    await page.getByLabelText("Month").click();
    paste(text);
    await expect.poll(typed).toBe(date);
  }
});

/**
 * Never hands down an empty value: each "" comes back as 30 January 2027.
 */
function ValidTill() {
  const [date, setDate] = useState("");
  return <DateInput value={date || "2027-01-30"} onChange={setDate} />;
}

// At 15/0/2027 the field reports "" and receives the usual date in return, which must not
// overwrite the parts being typed.
test("a usual date in the place of none does not stop the typing", async () => {
  await render(<ValidTill />);
  await page.getByLabelText("Day").click();
  await press("15022027");
  await expect.poll(typed).toBe("15/02/2027");
  await page.getByLabelText("Day").click();
  await press("1603");
  await expect.poll(typed).toBe("16/03/2027");
});

test("the calendar is worked by arrow keys, also over the end of a month", async () => {
  await render(<Field start="2026-01-31" />);
  await page.getByRole("button", { name: "Open calendar" }).click();
  // From 31 January: right to 1 February, down a week to the 8th, then a month on to 8 March.
  await press("{ArrowRight}{ArrowDown}{PageDown}{Enter}");
  await expect.poll(typed).toBe("08/03/2026");
  await expect.element(page.getByRole("button", { name: "Open calendar" })).toHaveFocus();

  await press("{Enter}");
  await page.getByRole("button", { name: "Choose year" }).click();
  await page.getByRole("button", { name: "2028" }).click();
  await press("{ArrowLeft}{Enter}{Enter}");
  await expect.poll(typed).toBe("01/02/2028");
});

test("Escape closes the calendar and leaves the dialog with what was typed", async () => {
  // The dialog's own onClose fails the test, so Escape must get no further than the calendar.
  await render(
    <Modal open title="Receive" onClose={() => expect.fail("the dialog closed")}>
      <Field />
    </Modal>,
  );
  await page.getByLabelText("Day").click();
  await press("12");
  await page.getByRole("button", { name: "Open calendar" }).click();
  await press("{Escape}");
  await expect
    .poll(() => [typed(), document.querySelectorAll('[role="dialog"]').length])
    .toEqual(["12//", 1]);
});

/**
 * The value is fixed, so the calendar opens on March 2026 whatever the day of the run.
 */
function Period({ onChange }: { onChange: (range: DateRangeValue) => void }) {
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  return (
    <>
      <button ref={buttonRef} type="button" onClick={() => setOpen(true)}>
        Period
      </button>
      <DateRangePicker
        anchorRef={buttonRef}
        open={open}
        value={{ preset: "custom", from: "2026-03-01", to: "2026-03-02" }}
        onChange={onChange}
        onClose={() => setOpen(false)}
        guide="test"
      />
    </>
  );
}

test("two clicks make a range, whichever day comes first", async () => {
  const onChange = vi.fn();
  await render(<Period onChange={onChange} />);
  await page.getByText("Period").click();
  // Without exact, "5" would also match 15 and 25.
  await page.getByRole("button", { name: "20", exact: true }).click();
  await expect.element(page.getByText("Apply")).toBeDisabled();
  await page.getByRole("button", { name: "5", exact: true }).click();
  await page.getByText("Apply").click();
  await expect
    .poll(() => onChange.mock.calls)
    .toEqual([[{ preset: "custom", from: "2026-03-05", to: "2026-03-20" }]]);
});

test("Enter after the last date applies the range", async () => {
  const onChange = vi.fn();
  await render(<Period onChange={onChange} />);
  await page.getByText("Period").click();
  // The last Day box belongs to the end of the range; its Enter applies without the button.
  await userEvent.click(page.getByRole("textbox", { name: "Day" }).last());
  await userEvent.keyboard("09042026{Enter}");
  await expect
    .poll(() => onChange.mock.calls)
    .toEqual([[{ preset: "custom", from: "2026-03-01", to: "2026-04-09" }]]);
});

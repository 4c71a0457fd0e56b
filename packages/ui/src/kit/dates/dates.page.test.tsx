import "#ui/kit/theme/index.css";
import { useRef, useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { DateInput } from "./date-input.tsx";
import { DateRangePicker } from "./date-range-picker.tsx";
import type { DateRangeValue } from "./range.ts";

const press = (keys: string) => userEvent.keyboard(keys);
const typed = () => [...document.querySelectorAll("input")].map((part) => part.value).join("/");

function Field({ start = "", onChange }: { start?: string; onChange?: (date: string) => void }) {
  const [date, setDate] = useState(start);
  return (
    <>
      <DateInput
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
  await press("30");
  await expect.poll(() => [typed(), onChange.mock.lastCall]).toEqual(["30/04/2025", ["2025-04-30"]]);

  await press("{Backspace}{Backspace}");
  await page.getByRole("button", { name: "Open calendar" }).click();
  await page.getByText("Clear").click();
  await expect.poll(typed).toBe("//");
});

test("the calendar is worked by arrow keys, also over the end of a month", async () => {
  await render(<Field start="2026-01-31" />);
  await page.getByRole("button", { name: "Open calendar" }).click();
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
  await page.getByRole("button", { name: "20", exact: true }).click();
  await expect.element(page.getByText("Apply")).toBeDisabled();
  await page.getByRole("button", { name: "5", exact: true }).click();
  await page.getByText("Apply").click();
  await expect
    .poll(() => onChange.mock.calls)
    .toEqual([[{ preset: "custom", from: "2026-03-05", to: "2026-03-20" }]]);
});

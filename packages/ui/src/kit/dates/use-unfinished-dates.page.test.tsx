import "#ui/kit/theme/index.css";
import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { DateInput } from "./date-input.tsx";
import { useUnfinishedDates } from "./use-unfinished-dates.ts";

function Term() {
  const [from, setFrom] = useState("2026-04-01");
  const [until, setUntil] = useState("");
  const dates = useUnfinishedDates<"from" | "until">();
  return (
    <>
      <DateInput ariaLabel="From" value={from} onChange={setFrom} onUnfinished={dates.watch("from")} />
      <DateInput ariaLabel="Until" value={until} onChange={setUntil} onUnfinished={dates.watch("until")} />
      <output>{Object.keys(dates.faults).join(" ")}</output>
    </>
  );
}

test("a form knows which of its dates are half typed, until they are whole or empty", async () => {
  await render(<Term />);
  const day = (name: string) => page.getByRole("group", { name }).getByLabelText("Day");
  const unfinished = () => document.querySelector("output")?.textContent;
  await day("Until").click();
  await userEvent.keyboard("3006");
  await expect.poll(unfinished).toBe("until");
  await day("From").click();
  await userEvent.keyboard("{Backspace}");
  await expect.poll(unfinished).toBe("until from");
  await userEvent.keyboard("02");
  await expect.poll(unfinished).toBe("until");
  await day("Until").click();
  await userEvent.keyboard("{Backspace}{Tab}{Backspace}");
  await expect.poll(unfinished).toBe("");
});

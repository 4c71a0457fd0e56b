import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { addDays } from "#shared/rules/business-date.ts";
import { itIsNoon } from "#shared/rules/noon.fixture.ts";
import { useDateRange, useDay } from "./day.ts";

function Form() {
  const { shown, choose } = useDay();
  return (
    <>
      <output>{shown}</output>
      <button type="button" onClick={() => choose("2026-03-31")}>
        31 March
      </button>
    </>
  );
}

test("a form left open over midnight has the new day, unless somebody chose one", async () => {
  const today = itIsNoon();
  await render(<Form />);
  const date = page.getByRole("status");
  await expect.element(date).toHaveTextContent(today);

  const next = itIsNoon(addDays(today, 1));
  await expect.element(date).toHaveTextContent(next);

  await page.getByRole("button").click();
  itIsNoon(today);
  await new Promise((resolve) => setTimeout(resolve, 1_200));
  await expect.element(date).toHaveTextContent("2026-03-31");
});

const Days = () => <output>{Object.values(useDateRange({ preset: "today" })).join()}</output>;

test("a list of today that stands open over midnight asks for the new day", async () => {
  const today = itIsNoon();
  await render(<Days />);
  const days = page.getByRole("status");
  await expect.element(days).toHaveTextContent(`${today},${today}`);
  const next = itIsNoon(addDays(today, 1));
  await expect.element(days).toHaveTextContent(`${next},${next}`);
});

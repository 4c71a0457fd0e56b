import { afterEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { addDays, businessToday, setShopClock } from "#shared/rules/business-date.ts";
import { useDateRange, useDay } from "./day.ts";

afterEach(() => setShopClock(0));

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
  const today = businessToday();
  await render(<Form />);
  const date = page.getByRole("status");
  await expect.element(date).toHaveTextContent(today);

  setShopClock(86_400_000);
  await expect.element(date).toHaveTextContent(addDays(today, 1));

  await page.getByRole("button").click();
  setShopClock(0);
  await new Promise((resolve) => setTimeout(resolve, 1_200));
  await expect.element(date).toHaveTextContent("2026-03-31");
});

const Days = () => <output>{Object.values(useDateRange({ preset: "today" })).join()}</output>;

test("a list of today that stands open over midnight asks for the new day", async () => {
  const today = businessToday();
  await render(<Days />);
  const days = page.getByRole("status");
  await expect.element(days).toHaveTextContent(`${today},${today}`);
  setShopClock(86_400_000);
  const next = addDays(today, 1);
  await expect.element(days).toHaveTextContent(`${next},${next}`);
});

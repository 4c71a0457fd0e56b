import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { TagInput } from "./tag-input.tsx";

let tags: string[];
function Tags({ max }: { max?: number }) {
  const [value, setValue] = useState(["Regular"]);
  tags = value;
  return <TagInput value={value} onChange={setValue} max={max} />;
}
const box = page.getByRole("textbox");
const press = (keys: string) => userEvent.keyboard(keys);

test("tags are typed, pasted and taken back", async () => {
  await render(<Tags />);
  await box.click();
  await press("regular{Enter}");
  expect([tags, box.element()]).toEqual([["Regular"], expect.objectContaining({ value: "" })]);
  await press("Wholesale,Cash{Enter}");
  expect(tags).toEqual(["Regular", "Wholesale", "Cash"]);
  await box.fill("Near, CASH , Fest");
  expect(tags).toEqual(["Regular", "Wholesale", "Cash", "Near"]);
  await expect.element(box).toHaveValue(" Fest");
  await box.clear();
  await press("{Backspace}");
  expect(tags).toEqual(["Regular", "Wholesale", "Cash"]);
});

test("a tag that finds no room stays in the box", async () => {
  await render(<Tags max={2} />);
  await box.fill("Near,Far");
  await press("{Enter}");
  expect(tags).toEqual(["Regular", "Near"]);
  await expect.element(box).toHaveValue("Far");
});

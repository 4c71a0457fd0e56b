import { useState } from "react";
import { expect, test, vi } from "vitest";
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
  await expect.element(box).toHaveValue("");
  expect(tags).toEqual(["Regular"]);
  await press("Wholesale,Cash{Enter}");
  await expect.poll(() => tags).toEqual(["Regular", "Wholesale", "Cash"]);
  await box.fill("Near, CASH , Fest");
  await expect.poll(() => tags).toEqual(["Regular", "Wholesale", "Cash", "Near"]);
  await expect.element(box).toHaveValue(" Fest");
  await box.fill("x".repeat(50));
  await expect.element(box).toHaveValue("x".repeat(40));
  await box.clear();
  await press("{Backspace}");
  await expect.poll(() => tags).toEqual(["Regular", "Wholesale", "Cash"]);
});

function TaggedForm({ onSave }: { onSave: (tags: string[]) => void }) {
  const [value, setValue] = useState<string[]>([]);
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault();
        onSave(value);
      }}
    >
      <TagInput value={value} onChange={setValue} />
    </form>
  );
}

test("a tag still being typed is saved with its form", async () => {
  const onSave = vi.fn();
  await render(<TaggedForm onSave={onSave} />);
  await box.click();
  await press("Wholesale");
  document.querySelector("form")?.requestSubmit();
  await expect.poll(() => onSave.mock.calls).toEqual([[["Wholesale"]]]);
});

test("a tag that finds no room stays in the box", async () => {
  await render(<Tags max={2} />);
  await box.fill("Near,Far");
  await press("{Enter}");
  await expect.poll(() => tags).toEqual(["Regular", "Near"]);
  await expect.element(box).toHaveValue("Far");
});

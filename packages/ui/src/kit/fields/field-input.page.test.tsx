import "#ui/kit/theme/index.css";
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Button } from "#ui/kit/button/button.tsx";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { commit, compose } from "./compose.fixture.ts";
import { FormField } from "./form-field.tsx";
import { paste } from "./paste.fixture.ts";
import { PhoneInput } from "./phone-input.tsx";
import { TextInput } from "./text-input.tsx";

const press = (keys: string) => userEvent.keyboard(keys);

function Form({ onSave }: { onSave: (values: object) => void }) {
  const [price, setPrice] = useState("");
  const [phone, setPhone] = useState("");
  const [until, setUntil] = useState("");
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault();
        onSave({ price, phone, until });
      }}
    >
      <FormField label="Price">
        {(field) => (
          <TextInput
            {...field}
            inputMode="decimal"
            value={price}
            onChange={(event) => setPrice(event.target.value)}
          />
        )}
      </FormField>
      <FormField label="Phone">
        {(field) => (
          <PhoneInput {...field} value={phone} onChange={(event) => setPhone(event.target.value)} />
        )}
      </FormField>
      <FormField label="Until">
        {(field) => <DateInput {...field} value={until} onChange={setUntil} />}
      </FormField>
      <Button>Save</Button>
      <output>{JSON.stringify({ price, phone, until })}</output>
    </form>
  );
}

test("an amount shows its digits grouped until somebody is in its field", async () => {
  await render(<Form onSave={() => {}} />);
  const price = page.getByLabelText("Price");
  await price.click();
  await press("1234567.5{Tab}");
  await expect.element(price).toHaveValue("12,34,567.5");
  const field = price.element() as HTMLInputElement;
  field.setSelectionRange(4, 4);
  field.focus();
  await press("0");
  await expect.element(price).toHaveValue("12304567.5");
  await press("{Tab}");
  await expect.element(price).toHaveValue("1,23,04,567.5");
  field.select();
  await press("42");
  await expect.element(price).toHaveValue("42");
});

test("what is typed stays as typed, and the form has what it means", async () => {
  await render(<Form onSave={() => {}} />);
  const values = () => JSON.parse(document.querySelector("output")?.textContent ?? "{}");
  const price = page.getByLabelText("Price");
  await price.click();
  await press("1,18x0.");
  await expect.element(price).toHaveValue("1,180.");
  await expect.poll(() => values().price).toBe("1180");
  // In the middle of the text, too.
  await press("{Control>}a{/Control}118.{ArrowLeft}{ArrowLeft}56");
  await expect.element(price).toHaveValue("11568.");
  // What was to be replaced does not stay in front of what follows a wrong key.
  await press("{Control>}a{/Control}xq2 00");
  await expect.element(price).toHaveValue("200");
  await press("{Control>}a{/Control}-250.50");
  await expect.element(price).toHaveValue("-250.50");
  await expect.poll(() => values().price).toBe("");

  await press("{Control>}a{/Control}Rs. 500");
  await expect.poll(() => values().price).toBe("500");
  await press("{Control>}a{/Control}₹ 1 000");
  await expect.poll(() => values().price).toBe("1000");
  await press("{Control>}a{/Control}1/2");
  await expect.element(price).toHaveValue("1/");
  await expect.poll(() => values().price).toBe("");
  await press("{Control>}a{/Control}500+200");
  await expect.element(price).toHaveValue("500+200");
  await expect.poll(() => values().price).toBe("");
  await press("{Control>}a{/Control}1,00.5");
  await expect.element(price).toHaveValue("1,00.");
  await expect.poll(() => values().price).toBe("");

  await press("{Control>}a{/Control}१२.५{Tab}");
  await expect.element(price).toHaveValue("12.5");
  await press("+91 98765 43210");
  await expect.element(page.getByLabelText("Phone")).toHaveValue("+91 98765 43210");
  await press("{Tab}");
  await expect.element(page.getByLabelText("Phone")).toHaveValue("9876543210");
  await expect.poll(values).toEqual({ price: "12.5", phone: "9876543210", until: "" });
});

function Percent() {
  const [text, setText] = useState("2.2");
  return <TextInput type="number" value={text} onChange={({ target }) => setText(target.value)} />;
}

test("an arrow key in a number box counts as people do", async () => {
  await render(<Percent />);
  await page.getByRole("spinbutton").click();
  await press("{ArrowDown}");
  await expect.element(page.getByRole("spinbutton")).toHaveValue("1.2");
});

test("Ctrl+Z takes back what was typed or pasted, also where the form has it in other characters", async () => {
  await render(<Form onSave={() => {}} />);
  const price = page.getByLabelText("Price");
  await price.click();
  await press("45");
  await press("{Control>}a{/Control}");
  document.execCommand("insertText", false, "Rs. 1,000/-");
  await expect.element(page.getByText('"price":"1000"')).toBeVisible();
  await press("{Control>}z{/Control}");
  await expect.element(price).toHaveValue("45");
  await expect.element(page.getByText('"price":"45"')).toBeVisible();
});

test("prices copied from a column of a spreadsheet do not become one large price", async () => {
  await render(<Form onSave={() => {}} />);
  const price = page.getByLabelText("Price");
  await price.click();
  paste("98\n110\n112\n");
  await expect.element(price).toHaveValue("98\t110\t112");
  await press("{Tab}");
  await expect.element(price).toBeInvalid();
  await navigator.clipboard.writeText("98\n");
  await press("{Shift>}{Tab}{/Shift}");
  await userEvent.paste();
  await expect.element(page.getByText('"price":"98"')).toBeVisible();
});

test("digits that an input method writes are there once", async () => {
  await render(<Form onSave={() => {}} />);
  const price = page.getByLabelText("Price");
  await price.click();
  await compose("१");
  await compose("१२");
  await commit("१२");
  await expect.element(price).toHaveValue("१२");
  await press(".");
  await compose("५");
  await commit("५");
  await expect.element(price).toHaveValue("१२.५");
  await press("{Tab}");
  await expect.element(price).toHaveValue("12.5");
  await compose("९८७६५");
  await commit("९८७६५४३२१०");
  await press("{Tab}");
  await expect.element(page.getByLabelText("Phone")).toHaveValue("9876543210");
});

function Search() {
  const [text, setText] = useState("");
  return <TextInput code type="search" value={text} onChange={({ target }) => setText(target.value)} />;
}

test("a search that Escape empties in the middle of a word stays empty", async () => {
  await render(<Search />);
  const search = page.getByRole("searchbox");
  await search.click();
  await compose("चा");
  await press("{Escape}");
  await expect.element(search).toHaveValue("");
  await compose("दाल");
  await commit("दाल");
  await expect.element(search).toHaveValue("दाल");
});

test("no save gets past half a date or an unreadable number", async () => {
  const onSave = vi.fn();
  await render(<Form onSave={onSave} />);
  await page.getByLabelText("Price").fill("12,50");
  await page.getByRole("group", { name: "Until" }).getByLabelText("Day").click();
  await press("15/3");

  await page.getByRole("button", { name: "Save" }).click();
  await expect.element(page.getByLabelText("Price")).toHaveFocus();
  await expect.element(page.getByText("Enter a number like 1250 or 12.50")).toBeVisible();

  await press("{Control>}a{/Control}12.50{Enter}{Enter}");
  await page.getByRole("button", { name: "Save" }).click();
  await expect.element(page.getByLabelText("Day")).toHaveFocus();
  await expect.element(page.getByText("Enter the whole date, or leave it empty")).toBeVisible();
  expect(onSave).not.toHaveBeenCalled();

  await press("15/3/26");
  await page.getByRole("button", { name: "Save" }).click();
  expect(onSave.mock.calls).toEqual([[{ price: "12.50", phone: "", until: "2026-03-15" }]]);
});

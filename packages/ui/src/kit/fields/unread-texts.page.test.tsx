import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { TextInput } from "./text-input.tsx";
import { createUnreadTexts, KeepsUnread, UnreadAt } from "./unread-texts.tsx";

const press = (keys: string) => userEvent.keyboard(keys);
const RATES = ["0", "0.1", "18"].map((value) => ({ value, label: `${value}%` }));
const unread = createUnreadTexts();

/** Two tabs of one draft, of which one is drawn. */
function Draft({ onSave }: { onSave: (values: object) => void }) {
  const [tab, setTab] = useState("cost");
  const [values, setValues] = useState({ cost: "98", rate: "18" });
  const change = (changed: Partial<typeof values>) => setValues((now) => ({ ...now, ...changed }));
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault();
        onSave(values);
      }}
    >
      <KeepsUnread unread={unread} show={setTab}>
        {tab === "cost" && (
          <UnreadAt place="cost">
            <TextInput
              aria-label="Cost"
              inputMode="decimal"
              value={values.cost}
              onChange={({ target }) => change({ cost: target.value })}
            />
          </UnreadAt>
        )}
        {tab === "rate" && (
          <UnreadAt place="rate">
            <SelectDropdown
              ariaLabel="Rate"
              searchable
              options={RATES}
              value={values.rate}
              onChange={(rate) => change({ rate })}
            />
          </UnreadAt>
        )}
      </KeepsUnread>
      <button type="button" onClick={() => setTab(tab === "cost" ? "rate" : "cost")}>
        Other tab
      </button>
      <button type="submit">Save</button>
    </form>
  );
}

test("what cannot be read holds the save from a field that is not drawn, and the save leads there", async () => {
  const save = vi.fn();
  await render(<Draft onSave={save} />);
  const [cost, rate] = [page.getByRole("textbox", { name: "Cost" }), page.getByRole("combobox")];
  const other = page.getByRole("button", { name: "Other tab" });
  const pressSave = () => page.getByRole("button", { name: "Save" }).click();
  await cost.fill("131,50");
  await other.click();
  await rate.click();
  await press("7{Tab}");
  await other.click();
  await expect.element(cost).toHaveValue("131,50");
  await expect.element(cost).toHaveAttribute("aria-invalid", "true");
  await other.click();

  await pressSave();
  await expect.element(rate).toHaveTextContent("7");
  await expect.element(rate).toHaveFocus();
  await press("{Enter}{Control>}a{/Control}0{Enter}");
  await expect.element(rate).toHaveTextContent("0%");
  await pressSave();
  await expect.element(cost).toHaveFocus();
  expect(save).not.toHaveBeenCalled();

  await press("{Control>}a{/Control}131.50");
  await other.click();
  await pressSave();
  expect(save).toHaveBeenCalledExactlyOnceWith({ cost: "131.50", rate: "0" });

  // Put there from outside, as behind the next goods: it stands over what the field had before.
  unread.put("cost", "2,5", "131.50");
  await pressSave();
  await expect.element(cost).toHaveValue("2,5");
  // Whatever has no field any more holds nothing back.
  unread.drop("cost");
  unread.put("gone", "2,5");
  await pressSave();
  expect(save).toHaveBeenCalledTimes(2);
});

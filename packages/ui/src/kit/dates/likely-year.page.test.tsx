import "#ui/kit/theme/index.css";
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { itIsNoon } from "#shared/rules/noon.fixture.ts";
import { useGstEnd } from "#ui/data/gst-end.ts";
import { QuestionHost } from "#ui/kit/overlay/question-host.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { DateField } from "./date-field.tsx";

const press = (keys: string) => userEvent.keyboard(keys);

interface DeliveryProps {
  books?: "taxed";
  start: string;
  usual: string | undefined;
  onSave: (date: string) => void;
}

function Delivery({ start, usual, onSave, books }: DeliveryProps) {
  const [date, setDate] = useState(start);
  useShortcut("save", () => onSave(date));
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault();
        onSave(date);
      }}
    >
      <DateField label="Received on" books={books ?? true} {...{ usual }} value={date} onChange={setDate} />
      <button type="submit">Post</button>
      <QuestionHost />
    </form>
  );
}

async function open(start = "2027-01-02", usual?: string) {
  itIsNoon("2027-01-02");
  const onSave = vi.fn();
  await render(<Delivery {...{ start, usual, onSave }} />);
  const type = async (date: string) => {
    await page.getByLabelText("Day").click();
    await press(date);
  };
  return { onSave, type, saved: () => onSave.mock.calls.flat() };
}
const answer = (name: string) => page.getByRole("dialog").getByRole("button", { name }).click();

test("the save key right behind a date of a wrong year waits, and saves the day that was meant", async () => {
  const { type, saved } = await open();
  await type("30122027");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByRole("dialog", { name: "Did you mean 30 Dec 2026?" })).toBeVisible();
  expect(saved()).toEqual([]);
  await answer("30 Dec 2026");
  await expect.poll(saved).toEqual(["2026-12-30"]);
  await page.getByText("Post").click();
  await expect.poll(saved).toEqual(["2026-12-30", "2026-12-30"]);
});

test("a date that was meant as it stands is asked about once, and a closed question saves nothing", async () => {
  const { type, saved } = await open();
  await type("02012026");
  await page.getByText("Post").click();
  await page.getByRole("dialog", { name: "Did you mean 2 Jan 2027?" }).getByLabelText("Close").click();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(saved()).toEqual([]);
  await page.getByText("Post").click();
  await answer("2 Jan 2026");
  await expect.poll(saved).toEqual(["2026-01-02"]);
  await press("{Control>}s{/Control}");
  await expect.poll(saved).toEqual(["2026-01-02", "2026-01-02"]);
});

test("a date that nobody entered here is not asked about; one ahead says so beside its field", async () => {
  const { type, saved } = await open("2027-12-30");
  await page.getByText("Post").click();
  await expect.poll(saved).toEqual(["2027-12-30"]);
  await type("15022027");
  await expect.element(page.getByText("This date lies ahead of today.")).toBeVisible();
  await press("{Control>}s{/Control}");
  await expect.poll(saved).toEqual(["2027-12-30", "2027-02-15"]);
});

test("what was typed into a new document before its form was drawn again is asked about", async () => {
  const { saved } = await open("2027-12-30", "2027-01-02");
  await page.getByText("Post").click();
  await answer("30 Dec 2026");
  await expect.poll(saved).toEqual(["2026-12-30"]);
});

test("a paper of the days when the shop charged GST says at its save that it gets none", async () => {
  itIsNoon("2027-04-02");
  useGstEnd.setState({ since: "2027-04-01" });
  const onSave = vi.fn();
  await render(<Delivery start="2027-03-31" usual="2027-03-31" onSave={onSave} books="taxed" />);
  await page.getByRole("button", { name: "Post" }).click();
  await expect.element(page.getByText("Since 01 Apr 2027 this shop charges no GST.")).toBeVisible();
  expect(onSave).not.toHaveBeenCalled();
  await page.getByRole("button", { name: "Save without GST" }).click();
  await expect.poll(() => onSave.mock.calls).toEqual([["2027-03-31"]]);
  useGstEnd.setState({ since: null });
});

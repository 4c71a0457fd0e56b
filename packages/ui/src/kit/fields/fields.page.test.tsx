/*
 * Drives the field controls in a browser page and checks what a person at the keyboard gets from
 * them: where the focus lands, which value reaches the caller, and when a form is sent. Small
 * stateful components beside the tests play the caller, since the controls get their value from
 * outside. Results are mostly polled, because focus and redrawn values may settle only after the
 * key has been sent.
 */
import { type FormEvent, useState } from "react";
import { flushSync } from "react-dom";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { EnterKeyNavigator } from "./enter-key-navigator.tsx";
import { FormField } from "./form-field.tsx";
import { GstinStateSelect } from "./gstin-state-select.tsx";
import { OtpInput } from "./otp-input.tsx";
import { paste } from "./paste.fixture.ts";
import { PhoneInput } from "./phone-input.tsx";
import { PinPad } from "./pin-pad.tsx";
import { SegmentedControl } from "./segmented-control.tsx";
import { SelectInput } from "./select-input.tsx";
import { TextInput } from "./text-input.tsx";

const press = (keys: string) => userEvent.keyboard(keys);
/**
 * A control is known by its `aria-label` and a plain button by its text, so "Pin 1" and "Save"
 * compare alike. With nothing focused this is the text of the whole body.
 */
const focused = () =>
  document.activeElement?.getAttribute("aria-label") ?? document.activeElement?.textContent;

function submitSpy() {
  // Without `preventDefault` the browser would really send the form and load the test page anew.
  const onSubmit = vi.fn((event: FormEvent) => event.preventDefault());
  return { onSubmit, submitted: () => onSubmit.mock.calls.length };
}

test("Enter leads through a form to the button that submits it", async () => {
  const { onSubmit, submitted } = submitSpy();
  await render(
    <form onSubmit={onSubmit}>
      <TextInput aria-label="Name" />
      <TextInput aria-label="Off" disabled />
      <TextInput aria-label="Fixed" readOnly />
      <TextInput aria-label="Code" defaultValue="DL-109" />
      <SelectInput aria-label="Unit">
        <option>kg</option>
      </SelectInput>
      <input type="checkbox" aria-label="Active" />
      <OtpInput label="Pin" value="" onChange={() => {}} />
      <button type="button">Cancel</button>
      <button type="submit">Save</button>
      <EnterKeyNavigator />
    </form>,
  );
  await page.getByLabelText("Name").click();
  // The disabled and the read-only field, the checkbox and "Cancel" are passed over. A filled
  // field is still a stop, and the six boxes of the code count as one: from "Pin 1" the next stop
  // is "Save".
  for (const stop of ["Code", "Unit", "Pin 1", "Save"]) {
    await press("{Enter}");
    await expect.poll(focused).toBe(stop);
  }
  expect(submitted()).toBe(0);
  // Holds the key down for nine keydowns before it is released: the repeats must not send the form
  // again.
  await press("{Enter>9/}");
  await expect.poll(submitted).toBe(1);
});

// In these rows the browser's own Enter sends the form, hence one submit with the focus still on
// "first". Where there is a "second", a key taken for navigation would show as a move to it.
test.each([
  ["a form's only field submits it", <TextInput key="field" aria-label="first" />, "{Enter}", 1],
  [
    "Shift+Enter is left alone",
    [<TextInput key="1" aria-label="first" />, <TextInput key="2" aria-label="second" />],
    "{Shift>}{Enter}{/Shift}",
    1,
  ],
  [
    "an open suggestion list has the key",
    [<TextInput key="1" aria-label="first" aria-expanded />, <TextInput key="2" aria-label="second" />],
    "{Enter}",
    1,
  ],
])("%s", async (_case, fields, keys, submits) => {
  const { onSubmit, submitted } = submitSpy();
  await render(
    <form onSubmit={onSubmit}>
      {fields}
      <button type="submit">Save</button>
      <EnterKeyNavigator />
    </form>,
  );
  await page.getByLabelText("first").click();
  await press(keys);
  await expect.poll(() => [focused(), submitted()]).toEqual(["first", submits]);
});

function CodeForm() {
  const [code, setCode] = useState("");
  return (
    <>
      {/* As at the sign-in, which sends a whole code at once. */}
      <OtpInput label="Code" value={code} onChange={(digits) => flushSync(() => setCode(digits))} />
      <output>{code}</output>
    </>
  );
}

test("the boxes of a code fill, close up and take a paste", async () => {
  await render(<CodeForm />);
  const state = () => [document.querySelector("output")?.textContent, focused()];

  await page.getByLabelText("Code 1").click();
  // The letter leaves box 2 empty and the focus there, so 2 and 3 land in boxes 2 and 3.
  await press("1a23");
  await expect.poll(state).toEqual(["123", "Code 4"]);
  // Box 4 is empty, so Backspace clears the box before it and goes there.
  await press("{Backspace}");
  await expect.poll(state).toEqual(["12", "Code 3"]);
  await page.getByLabelText("Code 5").click();
  // A code has no gaps: typed into box 5 behind "12", the 7 becomes the third digit, while the
  // focus still moves on to box 6.
  await press("7");
  await expect.poll(state).toEqual(["127", "Code 6"]);
  paste("98 76 54");
  await expect.poll(state).toEqual(["987654", "Code 6"]);
  await page.getByLabelText("Code 1").click();
  // 9 and 8 are there already and only move the focus on; 6 then replaces the 7 in box 3.
  await press("986");
  await expect.poll(state).toEqual(["986654", "Code 4"]);
  paste("12");
  await expect.poll(state).toEqual(["12", "Code 3"]);

  paste("129456");
  await page.getByLabelText("Code 3").click();
  // Removing the 9 from "129456" closes the code up to "12456", and box 3 now shows the 4. The 3
  // typed next is put in before that 4 instead of replacing it, which gives "123456".
  await press("{Backspace}");
  await expect.poll(state).toEqual(["12456", "Code 3"]);
  await press("3");
  await expect.poll(state).toEqual(["123456", "Code 4"]);
});

/**
 * Set anew by each render of `PinAtSlowCounter`, so that the test can change its state from
 * outside.
 */
let refuse = () => {};

function PinAtSlowCounter() {
  const [pin, setPin] = useState("1234");
  const [isChecking, setChecking] = useState(true);
  refuse = () => {
    setPin("");
    setChecking(false);
  };
  // Where drawing takes long, React lets keys in before it runs what waits for the paint.
  const end = performance.now() + 20;
  while (performance.now() < end);
  const pad = { value: pin, length: 6, onChange: setPin, disabled: isChecking, onSubmit: () => {} };
  return <PinPad {...pad} label="Sign in" guidePrefix="auth.counter-sign-in" />;
}

test("a digit that is typed the moment a PIN is refused begins a new one", async () => {
  await render(<PinAtSlowCounter />);
  const told = page.getByRole("status");
  // The observer is told right after React has changed the status text, before the browser paints.
  // It disconnects first, because the digit changes that text again and would otherwise send
  // another key.
  const pressAtOnce = new MutationObserver(() => {
    pressAtOnce.disconnect();
    window.dispatchEvent(new KeyboardEvent("keydown", { key: "9" }));
  });
  pressAtOnce.observe(told.element(), { childList: true, characterData: true, subtree: true });
  setTimeout(refuse);
  // The 9 alone counts: 0 would mean that the key was lost, 5 that it was added to the refused
  // "1234".
  await expect.element(told).toHaveTextContent("1 of 6 digits typed");
});

test("a pasted phone number arrives as ten digits", async () => {
  const onChange = vi.fn();
  await render(<PhoneInput aria-label="Phone" onChange={(event) => onChange(event.target.value)} />);
  await page.getByLabelText("Phone").fill("+91 00000-01014");
  await expect.poll(() => onChange.mock.lastCall).toEqual(["0000001014"]);
});

test("arrow keys move the choice of a strip and go round", async () => {
  const onChange = vi.fn();
  const options = ["a", "b", "c"].map((value) => ({ value, label: value }));
  // The spy never hands a choice back, so the value stays "none" and both arrows count from the
  // first option: right gives "b", left goes round to "c".
  await render(<SegmentedControl ariaLabel="Kind" value="none" onChange={onChange} options={options} />);
  await press("{Tab}");
  await expect.poll(focused).toBe("a");
  await press("{ArrowRight}");
  await expect.poll(() => [onChange.mock.lastCall, focused()]).toEqual([["b"], "b"]);
  await press("{ArrowLeft}");
  await expect.poll(() => onChange.mock.lastCall).toEqual(["c"]);
});

function LeftField({ onNext }: { onNext: () => void }) {
  const [isLeft, setLeft] = useState(false);
  return (
    <>
      <FormField label="Name" error={isLeft ? "Required" : undefined}>
        {(field) => <TextInput {...field} autoFocus onBlur={() => setLeft(true)} />}
      </FormField>
      <button type="button" className="block h-4" onClick={onNext}>
        Cash
      </button>
    </>
  );
}

test("what a field says when it is left moves no button away from the click that left it", async () => {
  const onNext = vi.fn();
  await render(<LeftField onNext={onNext} />);
  // The press takes the focus from the field, and the error is set while the button is still held
  // down. Drawn at once, its line would push the low button from under the pointer before the
  // release, and no click would follow.
  await page.getByRole("button", { name: "Cash" }).click({ delay: 50 });
  await expect.element(page.getByText("Required")).toBeVisible();
  expect(onNext).toHaveBeenCalledOnce();
});

test("a field ties its label and its error to the control", async () => {
  await render(
    <FormField label="HSN code" required error="Use 4, 6 or 8 digits." hint="As on the supplier's bill">
      {(field) => <TextInput {...field} />}
    </FormField>,
  );
  const input = page.getByLabelText("HSN code");
  await expect.element(input).toBeInvalid();
  await expect.element(input).toHaveAccessibleDescription("Use 4, 6 or 8 digits.");
  // An error takes the place of the hint, also in the description.
  await expect.element(page.getByText("As on the supplier's bill")).not.toBeInTheDocument();
});

function State({ saved }: { saved: { value: string; gstin?: string; country?: string } }) {
  // Has to be state: the select reports the full name of a saved "KA" by itself, and shows it as
  // its value once it is handed back.
  const [value, setValue] = useState(saved.value);
  return (
    <FormField label="State">
      {(field) => <GstinStateSelect {...field} {...saved} value={value} onValueChange={setValue} />}
    </FormField>
  );
}

// In turn: a code becomes its name, the GSTIN's leading 27 outweighs the saved state, a misspelt
// name stays visible but is marked, and abroad "GA" is left as it is.
test.each([
  [{ value: "KA" }, "Karnataka", false],
  [{ value: "Karnataka", gstin: "27AAPFU0939F1ZV" }, "Maharashtra", false],
  [{ value: "Karnatka" }, "Karnatka", true],
  [{ value: "GA", country: "USA" }, "GA", false],
])("a state saved as %j is read as %s", async (saved, state, isWrong) => {
  await render(<State saved={saved} />);
  await expect.element(page.getByLabelText("State")).toHaveValue(state);
  await expect.poll(() => page.getByText("is no state").elements().length).toBe(Number(isWrong));
});

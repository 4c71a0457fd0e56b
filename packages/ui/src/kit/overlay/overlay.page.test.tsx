import "#ui/kit/theme/index.css";
import { type FormEvent, type ReactNode, StrictMode, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { RecordDrawer } from "#ui/kit/record/record-drawer.tsx";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { CrashBoundary } from "./crash.tsx";
import { useDrawer } from "./drawer.ts";
import { FormDialog } from "./form-dialog.tsx";
import { Modal } from "./modal.tsx";
import { readQuestion } from "./question.fixture.ts";
import { ask as askQuestion } from "./question.ts";
import { QuestionHost } from "./question-host.tsx";
import { ToastProvider, useToast } from "./toast.tsx";

const press = (keys: string) => userEvent.keyboard(keys);
const focused = () =>
  document.activeElement?.getAttribute("aria-label") ?? document.activeElement?.textContent;

function Drawer({ onClose, children }: { onClose: () => void; children: ReactNode }) {
  const { panelStyle, panelProps } = useDrawer(onClose);
  return createPortal(
    <div {...panelProps} {...{ "aria-label": "drawer" }} style={{ position: "fixed", ...panelStyle }}>
      {children}
    </div>,
    document.body,
  );
}

/** Each layer is opened from the one below it. */
function LayeredScreen() {
  const menuButton = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(0);
  const opener = (layer: number, name: string) => (
    <button ref={layer === 3 ? menuButton : undefined} type="button" onClick={() => setOpen(layer)}>
      {name}
    </button>
  );
  return (
    <>
      {opener(1, "Open drawer")}
      {open > 0 && <Drawer onClose={() => setOpen(0)}>{opener(2, "Open dialog")}</Drawer>}
      <Modal open={open > 1} onClose={() => setOpen(1)} bare ariaLabel="dialog">
        {opener(3, "Open menu")}
        <MenuPopover
          anchorRef={menuButton}
          open={open > 2}
          onClose={() => setOpen(2)}
          label="menu"
          items={[{ label: "Today", onSelect: () => {} }]}
        />
      </Modal>
    </>
  );
}

test("Escape closes one layer at a time: menu, dialog, drawer", async () => {
  await render(<LayeredScreen />, { wrapper: StrictMode });
  for (const name of ["Open drawer", "Open dialog", "Open menu"]) await page.getByText(name).click();
  const layers = () =>
    [...document.querySelectorAll('[role="dialog"], [role="menu"]')].map((layer) => layer.ariaLabel);
  await expect.poll(layers).toEqual(["drawer", "dialog", "menu"]);
  for (const left of [["drawer", "dialog"], ["drawer"], []]) {
    await press("{Escape}");
    await expect.poll(layers).toEqual(left);
  }
});

test("a layer stands above those that were open before it", async () => {
  const layers = (count: number) => (
    <>
      {count > 0 && <Drawer onClose={() => {}}>Bill</Drawer>}
      <Modal open={count > 1} onClose={() => {}} bare ariaLabel="first" />
      <Modal open={count > 2} onClose={() => {}} bare ariaLabel="second" />
    </>
  );
  const screen = await render(layers(0), { wrapper: StrictMode });
  for (const count of [1, 2, 3]) await screen.rerender(layers(count));
  const levels = [...document.querySelectorAll<HTMLElement>("[style*='z-index']")].map(
    (layer) => layer.style.zIndex,
  );
  expect(levels).toEqual(["101", "9202", "9204"]);
});

function TwoDialogs() {
  const [open, setOpen] = useState(0);
  return (
    <>
      <button type="button" onClick={() => setOpen(1)}>
        Opener
      </button>
      <Modal open={open > 0} onClose={() => setOpen(0)} title="First">
        <button type="button" onClick={() => setOpen(2)}>
          Next
        </button>
      </Modal>
      <Modal open={open > 1} onClose={() => setOpen(0)} title="Second">
        <button type="button" onClick={() => setOpen(0)}>
          Done
        </button>
      </Modal>
    </>
  );
}

test("two dialogs closed together give back the focus and the page's scrolling", async () => {
  document.body.style.overflow = "clip";
  await render(<TwoDialogs />, { wrapper: StrictMode });
  await page.getByText("Opener").click();
  await page.getByText("Next").click();
  await expect.poll(() => [focused(), document.body.style.overflow]).toEqual(["Done", "hidden"]);
  await press("{Enter}");
  await expect.poll(() => [focused(), document.body.style.overflow]).toEqual(["Opener", "clip"]);
  document.body.style.overflow = "";
});

/** Its dialog posts the opening balance, which can be done once. */
let ask: (question: string | null) => void;
function Asking() {
  const [question, setQuestion] = useState<string | null>(null);
  ask = setQuestion;
  return (
    <>
      <button type="button">Search</button>
      <Modal key={question} open={question !== null} onClose={() => {}} bare>
        <button type="button">{question}</button>
      </Modal>
    </>
  );
}

test("no key falls beside a dialog that an answer opens, replaces or closes", async () => {
  await render(<Asking />);
  await page.getByText("Search").click();
  const keysWentTo: unknown[] = [];
  const watch = new MutationObserver(() => keysWentTo.push(focused()));
  watch.observe(document.body, { childList: true });
  for (const question of ["Print?", "Share?", null]) {
    const before = keysWentTo.length;
    setTimeout(() => ask(question));
    await expect.poll(() => keysWentTo.length).toBeGreaterThan(before);
  }
  watch.disconnect();
  expect(keysWentTo).toEqual(["Print?", "Share?", "Search"]);
});

test("a question that comes by itself takes no key that was meant for something else", async () => {
  await render(<QuestionHost />);
  const choices = [
    { id: "further", label: "Save another one" },
    { id: "keep", label: "Keep it as saved" },
  ] as const;
  // Drawn a minute from now: every key until then was pressed too early.
  const clock = vi.spyOn(performance, "now").mockReturnValue(performance.now() + 60_000);
  const question = { title: "Already saved", text: "The answer was lost.", choices };
  const unseen = askQuestion(question);
  await expect.poll(focused).toBe("Keep it as saved");
  await press("{Enter}{Escape} ");
  await expect.element(page.getByRole("dialog")).toBeVisible();
  await page.getByRole("button", { name: "Save another one" }).click();
  expect(await unseen).toBe("further");
  clock.mockRestore();

  const seen = askQuestion(question);
  await expect.poll(() => press("{Enter}").then(() => page.getByRole("dialog").query())).toBeNull();
  expect(await seen).toBe("keep");
});

test("what loses something typed is chosen on purpose, not by Enter", async () => {
  const onAnswer = vi.fn();
  const clear = { id: "clear", label: "Clear this bill", loses: true } as const;
  const question = { title: "Issued already", text: "The goods were sold.", choices: [clear] };
  await render(
    <>
      <button type="button" onClick={() => void askQuestion(question).then(onAnswer)}>
        Save
      </button>
      <QuestionHost />
    </>,
  );
  await page.getByText("Save").click();
  await expect.poll(focused).toBe("The goods were sold.");
  await press("{Enter}");
  await expect.element(page.getByRole("dialog")).toBeVisible();
  await readQuestion();
  await press("{Tab}{Enter}");
  await expect.poll(() => onAnswer.mock.calls).toEqual([["clear"]]);
});

test("a question goes with what it was about, and takes no later one with it", async () => {
  await render(<QuestionHost />);
  const choices = [{ id: "stay", label: "Keep editing" }] as const;
  const about = (title: string, until: AbortController) =>
    askQuestion({ title, text: "Nothing is saved.", choices, until: until.signal });
  const [form, nextForm] = [new AbortController(), new AbortController()];
  const first = about("Leave the form?", form);
  const second = about("Leave the next form?", nextForm);
  form.abort();
  expect(await first).toBeNull();
  await expect.element(page.getByRole("dialog", { name: "Leave the next form?" })).toBeVisible();
  nextForm.abort();
  expect(await second).toBeNull();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
});

function MoneyAccount() {
  const [step, setStep] = useState<"new" | "asking" | "opened">("new");
  return (
    <table>
      <tbody>
        <tr>
          <td>
            <button type="button">Ledger</button>
            {step !== "opened" && (
              <button type="button" onClick={() => setStep("asking")}>
                Opening balance
              </button>
            )}
            <Modal open={step === "asking"} onClose={() => setStep("new")} bare ariaLabel="dialog">
              <button type="button" onClick={() => setStep("opened")}>
                Post
              </button>
            </Modal>
          </td>
        </tr>
      </tbody>
    </table>
  );
}

test("a button that its dialog has done away with leaves the focus in its row", async () => {
  await render(<MoneyAccount />);
  await page.getByText("Opening balance").click();
  await press("{Enter}");
  await expect.poll(focused).toBe("Ledger");
});

function Ledger() {
  const [isOpen, setOpen] = useState(false);
  const [isItemOpen, setItemOpen] = useState(false);
  const summary = () => (
    <button type="button" onClick={() => setItemOpen(true)}>
      Wheat flour
    </button>
  );
  return (
    <>
      <input type="search" aria-label="Suppliers" />
      <button type="button" onClick={() => setOpen(true)}>
        GRN-1
      </button>
      {isOpen && (
        <RecordDrawer
          floats
          title="Delivery"
          onClose={() => setOpen(false)}
          panes={{ summary }}
          guides={{ close: "purchasing.purchases.detail-close" }}
        />
      )}
      <Modal open={isItemOpen} onClose={() => setItemOpen(false)} title="Item" />
    </>
  );
}

test("a record over another screen gives the focus back, also after a dialog of its own", async () => {
  await render(<Ledger />);
  await page.getByText("GRN-1").click();
  await expect.element(page.getByRole("dialog", { name: "Delivery" })).toBeVisible();
  await page.getByText("Wheat flour").click();
  await expect.element(page.getByRole("dialog", { name: "Item" })).toBeVisible();
  await press("{Escape}");
  await expect.poll(focused).toBe("Wheat flour");
  await press("{Escape}");
  await expect.poll(focused).toBe("GRN-1");
});

test("Tab goes round inside a dialog", async () => {
  await render(
    <Modal open onClose={() => {}} title="Brand">
      <TextInput aria-label="Name" />
      <TextInput aria-label="Code" />
    </Modal>,
  );
  await expect.poll(focused).toBe("Name");
  for (const stop of ["Code", "Close", "Name"]) {
    await press("{Tab}");
    await expect.poll(focused).toBe(stop);
  }
  await press("{Shift>}{Tab}{/Shift}");
  await expect.poll(focused).toBe("Close");
});

test("Shift+Tab leaves no dialog from something in front that is no stop itself", async () => {
  await render(
    <>
      <button type="button">Behind</button>
      <Modal open bare ariaLabel="dialog" onClose={() => {}}>
        <div role="application" aria-label="keypad" tabIndex={-1}>
          <button type="button">One</button>
          <button type="button">Two</button>
        </div>
      </Modal>
    </>,
  );
  (page.getByRole("application").element() as HTMLElement).focus();
  await press("{Shift>}{Tab}{/Shift}");
  expect(focused()).toBe("Two");
});

function RowWithDialog() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <RowMenu items={[{ label: "Rename", onSelect: () => setOpen(true) }]} />
      <Modal open={open} onClose={() => setOpen(false)} title="Rename">
        <TextInput aria-label="Name" autoFocus />
      </Modal>
    </>
  );
}

test("a dialog opened from a menu gives the focus back to the menu's button", async () => {
  await render(<RowWithDialog />, { wrapper: StrictMode });
  await page.getByRole("button").click();
  await press("{Tab}{Enter}");
  await expect.poll(focused).toBe("Name");
  await press("{Escape}");
  await expect.poll(focused).toBe("More actions");
});

test("a select menu in a dialog keeps its keys and the click that closes it from the dialog", async () => {
  const onClose = vi.fn();
  const onChange = vi.fn();
  await render(
    <Modal open onClose={onClose} title="Tax">
      <SelectDropdown
        ariaLabel="Type"
        value="a"
        onChange={onChange}
        searchable
        options={[
          { value: "a", label: "Inclusive" },
          { value: "b", label: "Exclusive" },
        ]}
      />
    </Modal>,
  );
  await press("{ArrowDown}");
  await expect.element(page.getByPlaceholder("Search…")).toHaveFocus();
  await press("{Escape}");
  await expect
    .poll(() => [onClose.mock.calls.length, page.getByRole("listbox").elements().length, focused()])
    .toEqual([0, 0, "Type"]);
  await press("{Enter}{ArrowDown}{Enter}");
  await expect.poll(() => [onChange.mock.lastCall, focused()]).toEqual([["b"], "Type"]);

  const beside = { position: { x: 2, y: 2 } };
  const scrim = page.elementLocator(document.querySelector(".scrim") ?? document.body);
  await press("{Enter}");
  await expect.element(page.getByRole("listbox")).toBeVisible();
  await scrim.click(beside);
  await expect.poll(() => [page.getByRole("listbox").elements().length, focused()]).toEqual([0, "Type"]);
  expect(onClose).not.toHaveBeenCalled();
  await scrim.click(beside);
  expect(onClose).toHaveBeenCalledOnce();
});

test("text marked with the mouse beyond the dialog's edge does not close it", async () => {
  const onClose = vi.fn();
  await render(
    <Modal open onClose={onClose} title="Brand">
      <TextInput aria-label="Name" defaultValue="Nimbora" />
    </Modal>,
  );
  const scrim = document.querySelector(".scrim");
  const input = page.getByLabelText("Name").element();
  input.dispatchEvent(new MouseEvent("mousedown", { bubbles: true }));
  scrim?.dispatchEvent(new MouseEvent("click", { bubbles: true }));
  expect(onClose).not.toHaveBeenCalled();
  scrim?.dispatchEvent(new MouseEvent("mousedown", { bubbles: true }));
  scrim?.dispatchEvent(new MouseEvent("click", { bubbles: true }));
  await expect.poll(() => onClose.mock.calls.length).toBe(1);
});

test("a click beside a form closes it until something was typed there, and Escape asks then", async () => {
  const onClose = vi.fn();
  await render(
    <>
      <Modal open holdsTyped onClose={onClose} title="Brand">
        <TextInput aria-label="Name" />
        <div inert>
          <TextInput aria-label="To come" />
        </div>
      </Modal>
      <QuestionHost />
    </>,
  );
  const clickBeside = () => {
    for (const kind of ["mousedown", "click"])
      document.querySelector(".scrim")?.dispatchEvent(new MouseEvent(kind, { bubbles: true }));
  };
  clickBeside();
  expect(onClose).toHaveBeenCalledOnce();
  await page.getByLabelText("Name").fill("Nimbora");
  clickBeside();
  expect(onClose).toHaveBeenCalledOnce();
  await userEvent.keyboard("{Escape}");
  await page.getByRole("button", { name: "Keep editing" }).click();
  await expect.element(page.getByLabelText("Name")).toHaveFocus();
  expect(onClose).toHaveBeenCalledOnce();
  await userEvent.keyboard("{Escape}");
  await page.getByRole("button", { name: "Leave without saving" }).click();
  await expect.poll(() => onClose.mock.calls.length).toBe(2);
  await page.getByRole("button", { name: "Close" }).click();
  expect(onClose).toHaveBeenCalledTimes(3);
});

function RefusedDialog({ refusal }: { refusal: Promise<void> }) {
  const [isBusy, setBusy] = useState(false);
  const save = () => {
    setBusy(true);
    void refusal.then(() => setBusy(false));
  };
  return (
    <Modal open onClose={() => {}} title="Brand">
      <TextInput aria-label="Name" />
      <Button loading={isBusy} onClick={save}>
        Save
      </Button>
    </Modal>
  );
}

test("after a refusal the button that was pressed in a dialog has the keys again", async () => {
  const { wait: refusal, letGo: refuse } = heldBack();
  await render(<RefusedDialog refusal={refusal} />);
  await press("{Tab}{Enter}");
  await expect.poll(() => document.activeElement).toBe(document.body);
  refuse();
  await expect.element(page.getByRole("button", { name: "Save" })).toHaveFocus();
});

function RowThatOpens() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <button type="button" className="fixed inset-0" onClick={() => setOpen(true)}>
        Row
      </button>
      <Modal open={open} onClose={() => setOpen(false)} title="Bill" />
    </>
  );
}

test("a double click opens a dialog and does not close it again", async () => {
  await render(<RowThatOpens />);
  await page.getByText("Row").dblClick({ position: { x: 5, y: 5 } });
  await expect.element(page.getByRole("dialog")).toBeVisible();
  await page.elementLocator(document.body).click({ position: { x: 5, y: 5 } });
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
});

test("a form in a dialog does not submit the form that the dialog was opened from", async () => {
  const saveBill = vi.fn((event: FormEvent) => event.preventDefault());
  const saveCustomer = vi.fn((event: FormEvent) => event.preventDefault());
  await render(
    <form onSubmit={saveBill}>
      <Modal open onClose={() => {}} title="New customer">
        <form onSubmit={saveCustomer}>
          <TextInput aria-label="Name" />
        </form>
      </Modal>
    </form>,
  );
  await press("{Enter}");
  await expect.poll(() => saveCustomer.mock.calls.length).toBe(1);
  expect(saveBill).not.toHaveBeenCalled();
});

function Saver() {
  const toast = useToast();
  return (
    <button type="button" onClick={() => toast({ tone: "success", message: "Saved" })}>
      Save
    </button>
  );
}

test("each toast goes after its own four seconds", async () => {
  vi.useFakeTimers();
  await render(
    <ToastProvider>
      <Saver />
    </ToastProvider>,
  );
  const save = page.getByText("Save", { exact: true }).element() as HTMLElement;
  const shown = () => document.querySelectorAll(".toasts > *").length;
  const after = async (ms: number, count: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    await expect.poll(shown).toBe(count);
  };
  save.click();
  await after(3000, 1);
  save.click();
  await after(900, 2);
  await after(200, 1);
  await after(3000, 0);
});

function Teller({ tell }: { tell: (toast: ReturnType<typeof useToast>) => void }) {
  const toast = useToast();
  return (
    <button type="button" onClick={() => tell(toast)}>
      Save
    </button>
  );
}

test("a notice that is closed gives back the focus", async () => {
  await render(<Teller tell={(toast) => toast({ tone: "error", message: "Out of paper", duration: 0 })} />, {
    wrapper: ToastProvider,
  });
  await press("{Tab}{Enter}{Tab}");
  await expect.element(page.getByRole("button", { name: "Dismiss" })).toHaveFocus();
  await press("{Enter}");
  await expect.element(page.getByText("Save", { exact: true })).toHaveFocus();
  await expect.element(page.getByText("Out of paper")).not.toBeInTheDocument();
});

test("“Save once more” is over as soon as something was saved", async () => {
  const tell = (toast: ReturnType<typeof useToast>) => {
    toast({ tone: "error", message: translate("common.unanswered") });
    toast({ tone: "error", message: "Out of paper" });
    toast({ tone: "success", message: "Item saved", duration: 0 });
  };
  await render(<Teller tell={tell} />, { wrapper: ToastProvider });
  await page.getByText("Save", { exact: true }).click();
  await expect.element(page.getByText("Item saved")).toBeVisible();
  const told = [...document.querySelectorAll(".toasts > *")].map(({ textContent }) => textContent);
  expect(told).toEqual(["Out of paper", "Item saved"]);
});

test("what one notice has told whole no other tells again", async () => {
  await render(
    <ToastProvider>
      <Teller
        tell={(toast) => {
          toast({ tone: "success", message: "Soap saved at Market Road", duration: 0, saysAll: true });
          toast({ tone: "success", message: "Item saved", duration: 0 });
        }}
      />
    </ToastProvider>,
  );
  await page.getByText("Save", { exact: true }).click();
  await expect.element(page.getByRole("status")).toHaveTextContent("Soap saved at Market Road");
});

test("a notice about what is over by the time it is drawn does not stay", async () => {
  await render(
    <ToastProvider>
      <Teller
        tell={(toast) => {
          toast({ tone: "info", message: "A sale is being saved", duration: 0, until: AbortSignal.abort() });
          toast({ tone: "success", message: "Bill saved", duration: 0 });
        }}
      />
    </ToastProvider>,
  );
  await page.getByText("Save", { exact: true }).click();
  await expect.element(page.getByText("Bill saved")).toBeVisible();
  await expect.element(page.getByText("A sale is being saved")).not.toBeInTheDocument();
});

function Refuser() {
  const toast = useToast();
  return (
    <button
      type="button"
      className="fixed right-4 bottom-20"
      onClick={() => toast({ tone: "error", message: "Credit needs a customer on the bill" })}
    >
      Refuse
    </button>
  );
}

test("an error stays until somebody has read it and goes on, and lies on no button", async () => {
  await render(
    <ToastProvider>
      <Refuser />
    </ToastProvider>,
  );
  vi.useFakeTimers();
  const refuse = page.getByText("Refuse").element() as HTMLElement;
  const shown = () => document.querySelectorAll(".toasts > *").length;
  refuse.click();
  await expect.poll(shown).toBe(1);
  const { left, top } = refuse.getBoundingClientRect();
  expect(document.elementFromPoint(left + 2, top + 2)).toBe(refuse);
  await press("a");
  await vi.advanceTimersByTimeAsync(60_000);
  expect(shown()).toBe(1);
  await press("a");
  await expect.poll(shown).toBe(0);
});

function LeavingForm() {
  const toast = useToast();
  const [isOpen, setIsOpen] = useState(true);
  const leave = () => {
    history.replaceState(history.state, "");
    setIsOpen(false);
  };
  if (!isOpen) return <p>The list</p>;
  return (
    <>
      <button type="button" onClick={() => toast({ tone: "success", message: "Saved", duration: 0 })}>
        Save
      </button>
      <button type="button" className="fixed right-4 bottom-20" onClick={leave}>
        Leave
      </button>
    </>
  );
}

test("a notice that made room for a button is back in its place on the next screen", async () => {
  await render(
    <ToastProvider>
      <LeavingForm />
    </ToastProvider>,
  );
  const foot = () => noticeBox().bottom;
  await page.getByText("Save", { exact: true }).click();
  const leave = page.getByText("Leave").element().getBoundingClientRect();
  await expect.poll(foot).toBeLessThanOrEqual(leave.top);
  await page.getByText("Leave").click();
  await expect.poll(foot).toBeGreaterThan(leave.top);
});

const noticeBox = () => page.getByRole("status").element().getBoundingClientRect();

test.each([
  ["a rail", <aside key="rail" className="fixed inset-y-0 right-0 w-60" />, "complementary"],
  [
    "a dialog",
    <Modal key="dialog" open title="Add a branch" size="sm" onClose={() => {}}>
      <div style={{ height: 2000 }} />
    </Modal>,
    "dialog",
  ],
] as const)("notices stand at the lower right and not over %s", async (_, beside, role) => {
  await page.viewport(1366, 768);
  await render(
    <ToastProvider>
      <Saver />
      {beside}
    </ToastProvider>,
  );
  (page.getByText("Save", { exact: true }).element() as HTMLElement).click();
  await expect.element(page.getByRole("status")).toBeVisible();
  const { left, right, top } = noticeBox();
  const other = page.getByRole(role).element().getBoundingClientRect();
  expect(left >= other.right || right <= other.left).toBe(true);
  expect([left > innerWidth / 2, top > innerHeight / 2]).toEqual([true, true]);
});

test("over a grid full of fields notices stand at its foot, whatever its rows have", async () => {
  await page.viewport(1366, 768);
  const fields = (row: number) => (
    <td>
      <input aria-label={`Price ${row}`} style={{ width: row === 12 ? 40 : 400, height: 30 }} />
    </td>
  );
  await render(
    <ToastProvider>
      <Saver />
      <table className="fixed top-0 right-0">
        <tbody>
          {Array.from({ length: 30 }, (_, row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: they never move.
            <tr key={row}>{fields(row)}</tr>
          ))}
        </tbody>
      </table>
    </ToastProvider>,
  );
  (page.getByText("Save", { exact: true }).element() as HTMLElement).click();
  await expect.element(page.getByRole("status")).toBeVisible();
  expect(innerHeight - noticeBox().bottom).toBeLessThan(80);
});

function LongForm() {
  const [failure, setFailure] = useState<string | null>(null);
  return (
    <FormDialog
      title="Add a branch"
      onClose={() => {}}
      onSave={() => setFailure("Too long")}
      failure={failure}
    >
      <div style={{ height: 3000 }} />
    </FormDialog>
  );
}

test("why a form was refused is seen, however long the form is", async () => {
  await render(<LongForm />);
  await page.getByText("Save").click();
  await expect.element(page.getByRole("alert")).toBeInViewport();
});

function RefusedForm({ refusal }: { refusal: Promise<void> }) {
  const [isSaving, setSaving] = useState(false);
  const save = () => {
    setSaving(true);
    void refusal.then(() => setSaving(false));
  };
  return (
    <FormDialog title="Brand" onClose={() => {}} onSave={save} saving={isSaving}>
      <TextInput aria-label="Name" />
    </FormDialog>
  );
}

test("a form takes no letters that its save would leave out, and goes on where it was after a refusal", async () => {
  const { wait: refusal, letGo: refuse } = heldBack();
  await render(<RefusedForm refusal={refusal} />);
  await press("Nim{Enter}");
  await expect.element(page.getByRole("button", { name: "Save" })).toBeDisabled();
  await press("bora");
  const name = page.getByLabelText("Name");
  await expect.element(name).toHaveValue("Nim");
  refuse();
  await expect.element(name).toHaveFocus();
});

const Broken = () => {
  throw new Error("no rows");
};

test("a screen that cannot be drawn leaves the crash screen", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  await render(
    <CrashBoundary>
      <Broken />
    </CrashBoundary>,
  );
  await expect.element(page.getByRole("heading")).toHaveTextContent("This screen stopped working");
  expect(log.mock.calls.some(([text]) => text === "[crash] unhandled render error")).toBe(true);
});

beforeEach(() => {
  document.documentElement.style.setProperty("--move", "0ms");
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

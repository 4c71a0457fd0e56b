import { StrictMode, useRef, useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { commit, compose } from "#ui/kit/fields/compose.fixture.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { isCompletionFormActive, useCompleteShortcuts } from "./completion.ts";
import { currentCreateHandler, useCreateShortcut } from "./create.ts";
import { leaveKeysToInputMethods } from "./input-method.ts";
import type { ShortcutId } from "./table.ts";
import { useShortcut } from "./use-shortcut.ts";

const press = (keys: string) => userEvent.keyboard(keys);

interface BoundProps {
  id: ShortcutId;
  handler: () => unknown;
}

/** A control that binds a key and owns it. */
function Bound({ id, handler }: BoundProps) {
  const ownerRef = useRef<HTMLInputElement>(null);
  useShortcut(id, handler, { ownerRef });
  return <TextInput ref={ownerRef} aria-label={`owner of ${id}`} />;
}

test("a key works in fields only where it may, and the first that takes it keeps it", async () => {
  const declines = vi.fn(() => false);
  const takes = vi.fn();
  const comesLate = vi.fn();
  const goesBack = vi.fn();
  await render(
    <>
      <Bound id="save" handler={declines} />
      <Bound id="save" handler={takes} />
      <Bound id="complete" handler={comesLate} />
      <Bound id="back" handler={goesBack} />
    </>,
  );
  await page.getByLabelText("owner of back").click();
  await press("{Control>}s{/Control}{Alt>}{ArrowLeft}{/Alt}");
  expect([declines, takes, comesLate, goesBack].map((handler) => handler.mock.calls.length)).toEqual([
    1, 1, 0, 0,
  ]);
  page.getByLabelText("owner of back").element().blur();
  await press("{Alt>}{ArrowLeft}{/Alt}");
  expect(goesBack).toHaveBeenCalledOnce();
});

test("a key that ends a half-written word does nothing else", async () => {
  leaveKeysToInputMethods();
  const close = vi.fn();
  await render(<Bound id="close" handler={close} />);
  await page.getByLabelText("owner of close").click();
  await compose("चा");
  await press("{Escape}");
  expect(close).not.toHaveBeenCalled();
  await commit("चाय");
  await press("{Escape}");
  expect(close).toHaveBeenCalledOnce();
});

test("with a dialog open, only what belongs to it still works", async () => {
  const onPage = vi.fn();
  const inDialog = vi.fn();
  await render(
    <>
      <Bound id="save" handler={onPage} />
      <Modal open onClose={() => {}} title="Brand">
        <Bound id="save" handler={inDialog} />
      </Modal>
    </>,
  );
  await press("{Control>}s{/Control}");
  expect([onPage.mock.calls.length, inDialog.mock.calls.length]).toEqual([0, 1]);
});

function Completing(keys: { complete: () => void; print: () => void }) {
  useCompleteShortcuts(keys.complete, keys.print);
  return null;
}

test("a held key completes one document, not the next as well", async () => {
  const complete = vi.fn();
  const print = vi.fn();
  await render(<Completing complete={complete} print={print} />);
  // The key that closed the last test's dialog is that dialog's for a moment.
  await press("{Escape}");
  await press("{Control>}{s>3}{/s}{p>3}{/p}{/Control}");
  expect([complete.mock.calls.length, print.mock.calls.length]).toEqual([1, 1]);
});

test("a held key acts once, unless it only moves on", async () => {
  const saveDraft = vi.fn();
  const goBack = vi.fn();
  await render(
    <>
      <Bound id="saveDraft" handler={saveDraft} />
      <Bound id="back" handler={goBack} />
    </>,
  );
  await press("{Control>}{Shift>}{s>3}{/s}{/Shift}{/Control}{Alt>}{ArrowLeft>3}{/ArrowLeft}{/Alt}");
  expect([saveDraft.mock.calls.length, goBack.mock.calls.length]).toEqual([1, 3]);
});

function Document({ create }: { create: () => unknown }) {
  const [enabled, setEnabled] = useState(true);
  useCompleteShortcuts(() => {}, undefined, enabled);
  useCreateShortcut(enabled ? create : null);
  return (
    <button type="button" onClick={() => setEnabled(false)}>
      Finish
    </button>
  );
}

test("a document claims the completion and create keys while it is being edited", async () => {
  const older = () => "older";
  const newer = () => "newer";
  await render(<Document create={older} />, { wrapper: StrictMode });
  const second = await render(<Document create={newer} />, { wrapper: StrictMode });
  expect([isCompletionFormActive(), currentCreateHandler()?.()]).toEqual([true, "newer"]);
  await second.unmount();
  expect([isCompletionFormActive(), currentCreateHandler()?.()]).toEqual([true, "older"]);
  await page.getByText("Finish").click();
  expect([isCompletionFormActive(), currentCreateHandler()]).toEqual([false, null]);
});

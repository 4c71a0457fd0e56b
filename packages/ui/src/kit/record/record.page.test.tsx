import "#ui/kit/theme/index.css";
import type { ReactNode } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useCompleteShortcuts } from "#ui/kit/shortcuts/completion.ts";
import { RecordLayout } from "./record-layout.tsx";

const save = () => userEvent.keyboard("{Control>}s{/Control}");

interface PageProps {
  onSave: () => void;
  button?: ReactNode;
  children?: ReactNode;
}

function RecordPage({ onSave, button, children }: PageProps) {
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault();
        onSave();
      }}
    >
      <RecordLayout onBack={() => {}} backLabel="Back">
        {button ?? <button type="submit">Save</button>}
      </RecordLayout>
      <input aria-label="Name" required defaultValue="Dal" />
      {children}
    </form>
  );
}

test("the save key submits the form once, however long it is held", async () => {
  const onSave = vi.fn();
  await render(<RecordPage onSave={onSave} />);
  await page.getByLabelText("Name").click();
  await userEvent.keyboard("{Control>}{s>3}{/s}{/Control}");
  await expect.poll(() => onSave.mock.calls.length).toBe(1);
});

function Completing({ complete }: { complete: () => void }) {
  useCompleteShortcuts(complete);
  return null;
}

test.each<[string, Partial<PageProps>]>([
  ["the save button is off", { button: <button type="submit" disabled /> }],
  [
    "the save button needs a connection",
    {
      button: (
        <span inert>
          <button type="submit" />
        </span>
      ),
    },
  ],
  ["a dialog is open", { children: <Modal open title="Delete?" onClose={() => {}} /> }],
  ["a document form completes with the same key", { children: <Completing complete={() => {}} /> }],
])("the save key saves nothing while %s", async (_, props) => {
  const onSave = vi.fn();
  await render(<RecordPage onSave={onSave} {...props} />);
  await save();
  // Otherwise the dialog has gone by this key.
  await userEvent.keyboard("{Escape}");
  expect(onSave).not.toHaveBeenCalled();
});

test("without a form the key presses the bar's own save button", async () => {
  const onSave = vi.fn();
  await render(
    <RecordLayout onBack={() => {}} backLabel="Back">
      <button type="submit" disabled />
      <button type="submit" onClick={onSave} />
    </RecordLayout>,
  );
  await save();
  await expect.poll(() => onSave.mock.calls.length).toBe(1);
});

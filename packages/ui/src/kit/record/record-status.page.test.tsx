import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { QuestionHost } from "#ui/kit/overlay/question-host.tsx";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { useRecordStatusConfirm } from "./record-status.tsx";

const anil = { id: "c1", name: "Anil", status: "active" as const };
const meena = { id: "c2", name: "Meena", status: "inactive" as const };

const setStatus = vi.fn(async (_record: { id: string }, _status: string) => {});
function Customers() {
  const status = useRecordStatusConfirm<typeof anil | typeof meena>({
    noun: "customer",
    onSetStatus: setStatus,
    guidePrefix: "customers.customer-list",
  });
  return (
    <>
      {[anil, meena].map((record) =>
        status.itemsFor(record).map(({ label, onSelect }) => (
          <button key={record.id} type="button" onClick={onSelect}>
            {label} {record.name}
          </button>
        )),
      )}
      <QuestionHost />
    </>
  );
}

test("archiving asks first, and a refusal leaves the question open", async () => {
  await render(<Customers />, { wrapper: onPlatform(testPlatform()) });
  await page.getByRole("button", { name: "Unarchive Meena" }).click();
  await expect.poll(() => setStatus.mock.lastCall).toEqual([meena, "active"]);

  await page.getByRole("button", { name: "Archive Anil" }).click();
  await expect.poll(() => setStatus.mock.calls.length).toBe(1);
  const question = page.getByRole("dialog", { name: "Archive this customer?" });
  await expect.element(question).toHaveTextContent("Anil will be hidden from lists and selection.");
  setStatus.mockRejectedValueOnce(new TypeError("Failed to fetch"));
  const confirm = question.getByRole("button", { name: "Archive" });
  await confirm.click();
  await expect.element(page.getByText(/Could not reach the server/)).toBeVisible();
  await confirm.click();
  await expect.element(question).not.toBeInTheDocument();
  await expect
    .poll(() => setStatus.mock.calls.slice(1))
    .toEqual([
      [anil, "inactive"],
      [anil, "inactive"],
    ]);
});

test("a question stays when the change of another record ends", async () => {
  await render(<Customers />, { wrapper: onPlatform(testPlatform()) });
  const { wait, letGo } = heldBack();
  setStatus.mockReturnValueOnce(wait);
  await page.getByRole("button", { name: "Unarchive Meena" }).click();
  await page.getByRole("button", { name: "Archive Anil" }).click();
  letGo();
  await wait;
  await page.getByRole("dialog").getByRole("button", { name: "Archive" }).click();
  await expect.poll(() => setStatus.mock.lastCall).toEqual([anil, "inactive"]);
});

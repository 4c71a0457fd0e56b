import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { apiConfig } from "#ui/api/client.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { BookingDialog } from "./booking-dialog.tsx";

const Payment = ({ isPending, onSubmit = () => {} }: { isPending: boolean; onSubmit?: () => void }) => (
  <BookingDialog
    title="Payment"
    header={null}
    submitLabel="Book"
    booking={{ isPending, isError: false, error: null }}
    errorKey="common.errorGeneric"
    guide="test"
    onSubmit={onSubmit}
    onClose={() => {}}
  >
    <TextInput aria-label="Amount" />
  </BookingDialog>
);

test("an amount stays as it is being booked", async () => {
  apiConfig.fetch = async () => new Response("{}", { status: 404 });
  const { rerender } = await render(<Payment isPending={false} />, { wrapper: onPlatform(testPlatform()) });
  await userEvent.keyboard("500");
  const onSubmit = vi.fn();
  await rerender(<Payment isPending={false} onSubmit={onSubmit} />);
  await userEvent.keyboard("{Control>}s{/Control}");
  expect(onSubmit).toHaveBeenCalledOnce();
  await page.getByLabelText("Amount").click();
  await rerender(<Payment isPending />);
  await userEvent.keyboard("0");
  await expect.element(page.getByLabelText("Amount")).toHaveValue("500");
});

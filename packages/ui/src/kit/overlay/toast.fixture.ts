import { onTestFinished, vi } from "vitest";
import { TOAST_DURATION_MS } from "./toast.tsx";

/** What was done stays told until the test ends, however long the machine takes to look. What went wrong stays longer anyway. */
export function keepNotices(): void {
  const { setTimeout } = window;
  const kept = vi
    .spyOn(window, "setTimeout")
    .mockImplementation((run, ms, ...given) =>
      ms === TOAST_DURATION_MS ? 0 : setTimeout(run, ms, ...given),
    );
  onTestFinished(() => kept.mockRestore());
}

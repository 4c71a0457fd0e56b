import { useRef } from "react";
import { errorText } from "#ui/api/errors.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";

/**
 * Runs the write of a dialog, which closes when it is done, and says what came of it. Callbacks of the write itself
 * would be silent once the dialog has been closed.
 */
export function useWriteReport() {
  const toast = useToast();
  // Read at once: a second press before the next drawing must not write again.
  const isWritten = useRef(false);
  return async (write: () => Promise<unknown>, done: string): Promise<void> => {
    if (isWritten.current) return;
    isWritten.current = true;
    try {
      await write();
      toast({ tone: "success", message: done });
    } catch (error) {
      isWritten.current = false;
      toast({ tone: "error", message: errorText(error) });
    }
  };
}

import { errorText } from "#ui/api/errors.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";

/** What follows a write: a notice of what was done, or of why it was not. */
export function useWriteReport() {
  const toast = useToast();
  return <Answer>(done: string, onDone: (answer: Answer) => void, onFailed?: () => void) => ({
    onSuccess(answer: Answer) {
      toast({ tone: "success", message: done });
      onDone(answer);
    },
    onError(error: unknown) {
      toast({ tone: "error", message: errorText(error) });
      onFailed?.();
    },
  });
}

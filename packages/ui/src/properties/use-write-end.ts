import { errorText } from "#ui/api/errors.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";

/** What a dialog says and does when its write has ended. Once it is gone, the write tells by itself. */
export function useWriteEnd() {
  const toast = useToast();
  return <Answer>(done: string, onDone: (answer: Answer) => void) => ({
    onSuccess(answer: Answer) {
      toast({ tone: "success", message: done });
      onDone(answer);
    },
    onError: (error: Error) => toast({ tone: "error", message: errorText(error) }),
  });
}

import { useRef } from "react";
import { errorText } from "#ui/api/errors.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";

/** Creates a record of the typed name and hands over its id. A refusal is told, and changes nothing. */
export function useCreateNamed(
  create: (name: string) => Promise<{ id: string }>,
  onCreated: (id: string) => void,
) {
  const toast = useToast();
  // Read at once: a second press before the next drawing must not create it again.
  const isRunning = useRef(false);
  return async (name: string): Promise<void> => {
    if (isRunning.current) return;
    isRunning.current = true;
    try {
      onCreated((await create(name)).id);
    } catch (error) {
      toast({ tone: "error", message: errorText(error) });
    } finally {
      isRunning.current = false;
    }
  };
}

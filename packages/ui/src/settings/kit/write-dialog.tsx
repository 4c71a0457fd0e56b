import { type ComponentProps, useState } from "react";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { useAttempt } from "./attempt.ts";

interface WriteDialogProps extends Omit<ComponentProps<typeof FormDialog>, "onSave" | "saving" | "failure"> {
  /** What Save does. A text says what has to be mended first; nothing, where the fields say it. */
  write: () => Promise<unknown> | string | undefined;
  /** Asks before anything is written; false leads back to the fields. */
  confirms?: () => Promise<boolean>;
  /** For a refusal without words of its own. */
  failed?: TextKey;
}

/** A few fields that are written at once: it says why that was refused, and closes when it is done. */
export function WriteDialog({ write, confirms, failed, ...dialog }: WriteDialogProps) {
  const { failure, attempt } = useAttempt(failed);
  const [fault, setFault] = useState<string>();
  const [isBusy, setBusy] = useState(false);
  async function save() {
    if (confirms && !(await confirms())) return;
    const written = write();
    setFault(typeof written === "string" ? written : undefined);
    if (!(written instanceof Promise)) return;
    setBusy(true);
    const isDone = await attempt(() => written);
    setBusy(false);
    if (isDone) dialog.onClose();
  }
  return <FormDialog {...dialog} onSave={save} saving={isBusy} failure={fault ?? failure} />;
}

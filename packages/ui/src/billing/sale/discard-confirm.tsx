import { type ReactNode, useState } from "react";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { discardQuestion } from "./discard-question.ts";
import type { BillContent } from "./open-bill.ts";

interface DiscardDialogProps {
  open: boolean;
  /** The document that the bill was opened from. */
  saved: BillContent["saved"] | undefined;
  onClose: () => void;
  onDiscard: () => void;
  guide: string;
}

export function DiscardDialog({ open, saved, onClose, onDiscard, guide }: DiscardDialogProps) {
  const { title, text, confirm } = discardQuestion(saved);
  return (
    <ConfirmDialog
      open={open}
      onClose={onClose}
      onConfirm={() => {
        onClose();
        onDiscard();
      }}
      title={title}
      confirmLabel={confirm}
      guide={guide}
    >
      {text}
    </ConfirmDialog>
  );
}

/** The key belongs to what is open: a list, a menu, the choices of a select. */
function isPopupOpen(): boolean {
  if (document.activeElement?.matches('[role="combobox"][aria-expanded="true"]')) return true;
  return [...document.querySelectorAll('[role="listbox"], [role="menu"]')].some((popup) =>
    popup.checkVisibility(),
  );
}

/** Escape asks before it throws away what is on the bill. Gives the question that it may ask. */
export function useDiscardConfirm(
  hasWork: boolean,
  saved: BillContent["saved"] | undefined,
  onDiscard: () => void,
): ReactNode {
  const [open, setOpen] = useState(false);
  useShortcut("close", () => (hasWork && !isPopupOpen() ? setOpen(true) : false));
  return (
    <DiscardDialog
      open={open}
      saved={saved}
      onClose={() => setOpen(false)}
      onDiscard={onDiscard}
      guide="billing.discard-confirm.confirm-btn"
    />
  );
}

import { type ReactNode, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";

interface DiscardDialogProps {
  open: boolean;
  onClose: () => void;
  onDiscard: () => void;
  guide: string;
}

export const DiscardDialog = ({ open, onClose, onDiscard, guide }: DiscardDialogProps) => (
  <ConfirmDialog
    open={open}
    onClose={onClose}
    onConfirm={() => {
      onClose();
      onDiscard();
    }}
    title={translate("billing.discardConfirm.title")}
    confirmLabel={translate("billing.discardConfirm.confirm")}
    guide={guide}
  >
    {translate("billing.discardConfirm.body")}
  </ConfirmDialog>
);

/** The key belongs to what is open: a list, a menu, the choices of a select. */
function isPopupOpen(): boolean {
  if (document.activeElement?.matches('[role="combobox"][aria-expanded="true"]')) return true;
  return [...document.querySelectorAll('[role="listbox"], [role="menu"]')].some((popup) =>
    popup.checkVisibility(),
  );
}

/** Escape asks before it throws away what is on the bill. The caller places the dialog. */
export function useDiscardConfirm(
  hasWork: boolean,
  onDiscard: () => void,
): { ask: () => void; dialog: ReactNode } {
  const [open, setOpen] = useState(false);
  const ask = () => setOpen(true);
  useShortcut("close", () => (hasWork && !isPopupOpen() ? ask() : false));
  return {
    ask,
    dialog: (
      <DiscardDialog
        open={open}
        onClose={() => setOpen(false)}
        onDiscard={onDiscard}
        guide="billing.discard-confirm.confirm-btn"
      />
    ),
  };
}

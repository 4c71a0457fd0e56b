import { useRef, useState } from "react";

/** A button and what it opens beside itself: `button` or `chip` is for the one, `panel` for the other. */
export function usePopover() {
  const anchorRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  const toggle = () => setOpen(!open);
  return {
    open,
    close,
    toggle,
    button: { ref: anchorRef, "aria-expanded": open, onClick: toggle },
    /** For a `FilterChip`. */
    chip: { ref: anchorRef, active: open, onClick: toggle },
    panel: { anchorRef, open, onClose: close },
  };
}

import { type ReactNode, useRef } from "react";
import { createPortal } from "react-dom";
import { ApartFromDraft } from "#ui/kit/fields/unread-texts.tsx";
import { CloseButton } from "./close-button.tsx";
import { useDialogFocus } from "./dialog-focus.ts";
import { useLayerZIndex } from "./layers.ts";
import { useScrimClicks } from "./scrim.ts";
import { useTypedEscape } from "./typed-escape.ts";

interface DrawerFrameProps {
  title: string;
  onClose: () => void;
  children: ReactNode;
}

/** Over the dimmed list: what is typed here is not lost to a click beside a row. */
export function DrawerFrame({ title, onClose, children }: DrawerFrameProps) {
  const panelRef = useRef<HTMLElement>(null);
  const zIndex = useLayerZIndex("drawer");
  const scrimClicks = useScrimClicks(onClose, true);
  useDialogFocus(panelRef);
  useTypedEscape(panelRef, onClose, true);
  return createPortal(
    <div className="scrim appear" style={{ zIndex }} {...scrimClicks}>
      <aside
        ref={panelRef}
        role="dialog"
        aria-modal="true"
        aria-label={title}
        tabIndex={-1}
        onInput={({ currentTarget }) => {
          currentTarget.dataset.typed = "";
        }}
        className="absolute inset-y-0 right-0 flex w-110 max-w-full flex-col bg-raised shadow-drawer outline-0"
      >
        <header className="flex h-12.5 flex-none items-center border-b border-line px-4">
          <h2 className="flex-1 text-title font-semibold">{title}</h2>
        </header>
        <ApartFromDraft>{children}</ApartFromDraft>
        {/* Last, so that the focus goes to the first field. */}
        <CloseButton onClick={onClose} className="absolute top-3 right-3" />
      </aside>
    </div>,
    document.body,
  );
}

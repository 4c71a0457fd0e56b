import { type ReactNode, useRef } from "react";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { askToLeave } from "#ui/kit/record/departure.ts";

interface PartyFormDialogProps {
  title: string;
  guide?: string | undefined;
  onClose: () => void;
  children: ReactNode;
}

/** The whole form of a party over another screen. A click beside it drops nothing that was typed. */
export function PartyFormDialog({ title, guide, onClose, children }: PartyFormDialogProps) {
  const isTyped = useRef(false);
  async function leave() {
    if (!isTyped.current || (await askToLeave())) onClose();
  }
  return (
    <Modal
      open
      bare
      guide={guide}
      onClose={() => void leave()}
      ariaLabel={title}
      panelClassName="flex h-[min(45rem,calc(100vh-3rem))] w-[min(56.25rem,calc(100vw-2rem))] flex-col"
    >
      <div
        className="contents"
        onInput={() => {
          isTyped.current = true;
        }}
      >
        {children}
      </div>
    </Modal>
  );
}

import { type ReactNode, useRef } from "react";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useAskToLeave } from "#ui/kit/record/departure.ts";

interface PartyFormDialogProps {
  title: string;
  guide?: string | undefined;
  onClose: () => void;
  /** The form, which says whether it was saved when it is done. */
  children: (onDone: (isSaved: boolean) => void) => ReactNode;
}

/** The whole form of a party over another screen. Whichever way leads out of it, nothing typed is dropped unasked. */
export function PartyFormDialog({ title, guide, onClose, children }: PartyFormDialogProps) {
  const isTyped = useRef(false);
  const askToLeave = useAskToLeave();
  async function close(isSaved: boolean) {
    if (isSaved || !isTyped.current || (await askToLeave())) onClose();
  }
  return (
    <Modal
      bare
      guide={guide}
      onClose={() => void close(false)}
      ariaLabel={title}
      panelClassName="flex h-[min(45rem,calc(100vh-3rem))] w-[min(56.25rem,calc(100vw-2rem))] flex-col"
    >
      <div
        className="contents"
        onInput={() => {
          isTyped.current = true;
        }}
      >
        {children((isSaved) => void close(isSaved))}
      </div>
    </Modal>
  );
}

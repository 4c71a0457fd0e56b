import { type ReactNode, useEffect, useId, useLayoutEffect, useRef } from "react";
import { createPortal } from "react-dom";
import { guideId } from "#ui/guides/registry.ts";
import { ApartFromDraft } from "#ui/kit/fields/unread-texts.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { CloseButton } from "./close-button.tsx";
import { useDialogFocus } from "./dialog-focus.ts";
import { useLayerZIndex } from "./layers.ts";
import { useScrimClicks } from "./scrim.ts";
import { useTypedEscape } from "./typed-escape.ts";
import { holdHastyAnswers } from "./unseen-keys.ts";

/** The greatest width of a dialog. */
export const MODAL_SIZES = {
  sm: "max-w-96",
  form: "max-w-100",
  md: "max-w-128",
  lg: "max-w-168",
  xl: "max-w-224",
};

export interface ModalProps {
  /** Where it stays in its caller's hand: a dialog that is drawn is open. */
  open?: boolean;
  onClose: () => void;
  title?: ReactNode;
  footer?: ReactNode;
  size?: keyof typeof MODAL_SIZES;
  /** Without frame, title and footer: the children fill the panel. */
  bare?: boolean;
  /** Sizes the panel of a bare dialog. */
  panelClassName?: string;
  /** Nothing of the page behind it can be read. */
  covers?: boolean;
  /** Names a bare dialog. */
  ariaLabel?: string;
  /** What it asks is read out as it opens: the focus goes past the text, to the answers. */
  isQuestion?: boolean;
  /** An answer deletes or throws away something, or pays out money: nobody gives it before it can have been read. */
  isWeighty?: boolean;
  /** What is typed there is not lost to a click beside it, nor to Escape unasked. */
  holdsTyped?: boolean;
  guide?: string;
  children?: ReactNode;
}

/** A dialog over the whole page that holds the focus. Closed, it leaves nothing in the page. */
export function Modal({ open = true, ...dialog }: ModalProps) {
  return open ? <Dialog {...dialog} /> : null;
}

function Dialog(props: Omit<ModalProps, "open">) {
  const {
    onClose,
    title,
    size = "md",
    bare = false,
    covers = false,
    panelClassName,
    ariaLabel,
    isQuestion = false,
    isWeighty = false,
    guide,
    children,
  } = props;
  const panelRef = useRef<HTMLDivElement>(null);
  const scrimClicks = useScrimClicks(onClose, props.holdsTyped);
  const titleId = useId();
  const bodyId = useId();
  const zIndex = useLayerZIndex("modal");
  useDialogFocus(panelRef);
  useTypedEscape(panelRef, onClose, Boolean(props.holdsTyped) && !isQuestion);
  useEffect(lockScroll, []);
  useLayoutEffect(() => {
    if (isWeighty && panelRef.current) return holdHastyAnswers(panelRef.current);
  }, [isWeighty]);

  const titled = title !== undefined && !bare;
  return createPortal(
    <div
      className={classList("scrim appear flex items-center justify-center p-4", covers && "bg-chrome!")}
      style={{ zIndex }}
      {...scrimClicks}
      // A form in the dialog is its own: the one that the dialog was opened from would save as well.
      onSubmit={(event) => event.stopPropagation()}
    >
      <div
        ref={panelRef}
        role="dialog"
        aria-modal="true"
        aria-labelledby={titled ? titleId : undefined}
        aria-label={titled ? undefined : ariaLabel}
        aria-describedby={isQuestion ? bodyId : undefined}
        tabIndex={-1}
        onInput={({ currentTarget }) => {
          currentTarget.dataset.typed = "";
        }}
        className={classList("dialog", bare ? panelClassName : `flex w-full flex-col ${MODAL_SIZES[size]}`)}
        {...guideId(guide)}
      >
        <ApartFromDraft>
          {bare ? children : <Frame {...props} titleId={titleId} bodyId={bodyId} />}
        </ApartFromDraft>
      </div>
    </div>,
    document.body,
  );
}

function Frame({
  title,
  titleId,
  bodyId,
  footer,
  children,
  onClose,
}: Omit<ModalProps, "open"> & { titleId: string; bodyId: string }) {
  return (
    <>
      {title !== undefined && (
        <h2 id={titleId} className="flex-none pt-4 pr-12 pl-4 text-title font-semibold">
          {title}
        </h2>
      )}
      <div id={bodyId} className="min-h-0 flex-1 overflow-y-auto p-4">
        {children}
      </div>
      {footer && (
        <footer className="dialog-foot flex flex-none flex-wrap justify-end gap-2 px-4 pb-4">{footer}</footer>
      )}
      {/* Last, so that the focus goes to the first field when the dialog opens. */}
      {title !== undefined && <CloseButton onClick={onClose} className="absolute top-4 right-3" />}
    </>
  );
}

let locks = 0;
let overflowBefore = "";

/** Keeps the page still. The first lock remembers how the page scrolled, the last one to go restores it. */
function lockScroll(): () => void {
  if (locks === 0) {
    overflowBefore = document.body.style.overflow;
    document.body.style.overflow = "hidden";
  }
  locks += 1;
  return () => {
    locks -= 1;
    if (locks === 0) document.body.style.overflow = overflowBefore;
  };
}

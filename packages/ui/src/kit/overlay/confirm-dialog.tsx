import { type ReactNode, useLayoutEffect, useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { keepTabInside } from "./dialog-focus.ts";
import { Modal } from "./modal.tsx";
import { holdUnseenKeys } from "./unseen-keys.ts";

interface ConfirmDialogProps {
  open: boolean;
  onClose: () => void;
  /** The caller closes the dialog when the action is done. */
  onConfirm: () => void;
  title: string;
  confirmLabel: string;
  tone?: "danger" | "primary";
  loading?: boolean;
  guide?: string;
  dialogGuide?: string;
  children?: ReactNode;
}

/** The question in front of a weighty action. */
export function ConfirmDialog({
  open,
  onClose,
  onConfirm,
  title,
  confirmLabel,
  tone = "danger",
  loading = false,
  guide,
  dialogGuide,
  children,
}: ConfirmDialogProps) {
  const bodyRef = useRef<HTMLDivElement>(null);
  const confirmRef = useRef<HTMLButtonElement>(null);

  // Runs after the effect of the dialog, which has placed its focus by then; and again when a refused action is
  // over, since a busy button loses the focus.
  useLayoutEffect(() => {
    if (!open || loading) return;
    if (!bodyRef.current?.querySelector("input, textarea, select")) confirmRef.current?.focus();
  }, [open, loading]);

  // In the middle of the action only the question goes: its caller stays to say how it went, and a refusal brings
  // the question back.
  const [isLeft, setIsLeft] = useState(false);
  if (isLeft && !loading) setIsLeft(false);
  const close = () => (loading ? setIsLeft(true) : onClose());
  const wasLeft = useRef(false);
  useLayoutEffect(() => {
    const isBack = wasLeft.current && !isLeft && open;
    wasLeft.current = isLeft;
    if (isBack) return holdUnseenKeys();
  }, [isLeft, open]);

  return (
    <Modal
      open={open && !isLeft}
      onClose={close}
      title={title}
      size="form"
      isQuestion
      guide={dialogGuide}
      footer={
        // biome-ignore lint/a11y/noStaticElementInteractions: Tab alternates between the two buttons inside.
        <div className="contents" onKeyDown={(event) => keepTabInside(event, event.currentTarget)}>
          <Button type="button" variant="ghost" disabled={loading} onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            ref={confirmRef}
            type="button"
            variant={tone === "danger" ? "dangerSolid" : "primary"}
            loading={loading}
            onClick={onConfirm}
            {...guideId(guide)}
          >
            {confirmLabel}
          </Button>
        </div>
      }
    >
      <div ref={bodyRef} className="text-read">
        {children}
      </div>
    </Modal>
  );
}

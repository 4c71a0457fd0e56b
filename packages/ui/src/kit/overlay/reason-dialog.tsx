/*
 * Shows a modal that collects a written reason and hands it to `onConfirm`. The text lives in the
 * dialog's own state, while `busy` and `failure` come from the caller, who also ends the dialog by
 * no longer rendering it. After a failure the typed text is still there, so the same reason can be
 * sent again.
 */
import { type ReactNode, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Modal } from "./modal.tsx";
import { Note } from "./note.tsx";

/**
 * Counted after trimming: " ab " leaves 2 characters and is too short, "abc" is enough.
 */
const MIN_REASON_LENGTH = 3;
/**
 * Limits the field itself, before trimming, so spaces at the ends use up part of it.
 */
const MAX_REASON_LENGTH = 500;

interface ReasonDialogProps {
  title: string;
  reasonLabel: string;
  placeholder?: string;
  confirmLabel: string;
  busy: boolean;
  /**
   * Null, undefined and an empty string all draw no note.
   */
  failure?: string | null;
  onConfirm: (reason: string) => void;
  /**
   * Reached from the cancel button and from the modal's own closing, from neither while `busy`.
   */
  onClose: () => void;
  guides: { modal?: string; reason?: string; confirm: string };
  /** What happens to the books. */
  children: ReactNode;
}

/**
 * Asks why something posted is taken back: the books keep the answer. While that is under way the dialog stays, so that
 * nobody takes a refusal for a success.
 */
export function ReasonDialog(props: ReasonDialogProps) {
  const { title, reasonLabel, placeholder, confirmLabel, busy, failure, guides, children } = props;
  const [typed, setTyped] = useState("");
  // The field keeps showing `typed`: if it showed the trimmed text, a space typed at the end would
  // vanish before the next word.
  const reason = typed.trim();
  const confirmState = useKeptFocus({ disabled: reason.length < MIN_REASON_LENGTH, loading: busy });
  return (
    <Modal
      open
      holdsTyped
      isQuestion
      onClose={() => busy || props.onClose()}
      size="sm"
      title={title}
      guide={guides.modal}
      footer={
        <>
          <Button type="button" variant="ghost" disabled={busy} onClick={props.onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            type="button"
            variant="dangerSolid"
            {...confirmState}
            onClick={() => props.onConfirm(reason)}
            {...guideId(guides.confirm)}
          >
            {confirmLabel}
          </Button>
        </>
      }
    >
      <div inert={busy} className="grid gap-3 text-read">
        {children}
        <FormField label={reasonLabel} required>
          {(field) => (
            <TextArea
              {...field}
              rows={2}
              maxLength={MAX_REASON_LENGTH}
              placeholder={placeholder}
              value={typed}
              onChange={(event) => setTyped(event.target.value)}
              {...guideId(guides.reason)}
            />
          )}
        </FormField>
        {failure && <Note tone="danger">{failure}</Note>}
      </div>
    </Modal>
  );
}

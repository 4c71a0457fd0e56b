import { useMutation, useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { create } from "zustand";
import { errorText, wasNeverSent } from "#ui/api/errors.ts";
import { useCopyToCounter } from "#ui/data/device-state.ts";
import { type Moves, readAgain } from "#ui/data/read-again.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { isPersonActing } from "#ui/kit/shortcuts/acting.ts";
import { useIsGone } from "#ui/lib/is-gone.ts";
import { closeWithPerson } from "#ui/session/left-screen.ts";
import { keepTabInside } from "./dialog-focus.ts";
import { Modal } from "./modal.tsx";
import { Note } from "./note.tsx";
import { useToast } from "./toast.tsx";
import { holdUnseenKeys } from "./unseen-keys.ts";

const MIN_REASON_LENGTH = 3;
const MAX_REASON_LENGTH = 500;

interface AskedReason {
  label: string;
  placeholder?: string;
  /** Letters: 3 at least, and 500 at most. */
  shortest?: number;
  longest?: number;
  guide?: string;
  /** Where a question that is asked again finds what was typed. */
  kept?: { text: string };
}

export interface Deed<Answer> {
  title: string;
  /** What it does: a sentence, or blocks one below the other. */
  text: ReactNode;
  /** "Delete", unless it does something else. */
  confirmLabel?: string;
  /** "Cancel", unless that is what it does. */
  keepLabel?: string;
  tone?: "danger" | "primary";
  /** Another way to the same end; it leaves the question. */
  instead?: { label: string; act: () => void };
  /** The books keep it. */
  asksReason?: AskedReason;
  /** An action of the endpoint table. `showProgress` puts something below the text until it is done. */
  run: (reason: string, showProgress: (progress: ReactNode) => void) => Promise<Answer>;
  /** What is read again afterwards: "nothing" where no server is asked, or a write of `data/` sees to it itself. */
  moves?: Moves | "nothing";
  /** Said when it is done. */
  done?: string | ((answer: Answer) => string);
  /** For a failure that has no words of its own. */
  failed?: TextKey;
  /** Takes the question back when something else is shown than what it is about. */
  until?: AbortSignal;
  /** Of the button that does it. */
  guide?: string;
  cancelGuide?: string;
  dialogGuide?: string;
}

interface AskedDeed extends Deed<unknown> {
  id: string;
  isExpected: boolean;
  tell: (isDone: boolean) => void;
  /** Tells, and is gone. */
  close: (isDone: boolean) => void;
}

const useAskedDeeds = create<{ deeds: readonly AskedDeed[] }>(() => ({ deeds: [] }));
const closeAll = () => {
  for (const { close } of useAskedDeeds.getState().deeds) close(false);
};
closeWithPerson(closeAll);

/**
 * Asks before something weighty and does it: the question stays until that is known, and says itself why it was refused.
 * True when it was done and nobody has left the question meanwhile, so that a late answer closes nothing that was opened
 * since: what has to follow all the same stands in `run`.
 */
export function askDeed<Answer>(deed: Deed<Answer>): Promise<boolean> {
  const id = crypto.randomUUID();
  return new Promise((tell) => {
    const close = (isDone: boolean) => {
      useAskedDeeds.setState(({ deeds }) => ({ deeds: deeds.filter((other) => other.id !== id) }));
      tell(isDone);
    };
    deed.until?.addEventListener("abort", () => close(false));
    const asked = { ...(deed as Deed<unknown>), id, isExpected: isPersonActing(), tell, close };
    useAskedDeeds.setState(({ deeds }) => ({ deeds: [...deeds, asked] }));
  });
}

export function DeedQuestions() {
  const { deeds } = useAskedDeeds();
  // Nobody is left who could answer them.
  useEffect(() => closeAll, []);
  return deeds.map((deed) => <DeedQuestion key={deed.id} {...deed} />);
}

/** What the server is asked to do, once for a double click too; afterwards everything that it may have moved is read again. */
function useDeedWrite(
  { run, moves = "trade" }: AskedDeed,
  showProgress: (progress: ReactNode) => void,
  onRefused: () => void,
) {
  const toast = useToast();
  const isGone = useIsGone();
  const queryClient = useQueryClient();
  const copyToCounter = useCopyToCounter();
  const isRunning = useRef(false);
  const { mutate, isPending, error } = useMutation({
    mutationFn: (reason: string) => run(reason, showProgress),
    onError: (refusal) => {
      onRefused();
      if (isGone.current) toast({ tone: "error", message: errorText(refusal) });
    },
    onSettled: (_, refusal) => {
      isRunning.current = false;
      showProgress(null);
      // A refusal may speak of what a colleague has changed meanwhile.
      if (moves === "nothing" || wasNeverSent(refusal)) return;
      void readAgain(queryClient, moves);
      if (moves === "settings") copyToCounter();
    },
  });
  const runOnce = (reason: string, onSuccess: (answer: unknown) => void) => {
    if (isRunning.current) return;
    isRunning.current = true;
    mutate(reason, { onSuccess });
  };
  return { runOnce, isBusy: isPending, error };
}

const hasField = (body: Element | null) => Boolean(body?.querySelector("input, textarea, select"));

function DeedQuestion(deed: AskedDeed) {
  const {
    title,
    text,
    confirmLabel = translate("common.delete"),
    tone = "danger",
    asksReason,
    done,
    close,
  } = deed;
  const toast = useToast();
  const [typed, setTyped] = useState(asksReason?.kept?.text ?? "");
  const [progress, setProgress] = useState<ReactNode>(null);
  const [isLeft, setLeft] = useState(false);
  const [isExpected, setExpected] = useState(deed.isExpected);
  const { runOnce, isBusy, error } = useDeedWrite(deed, setProgress, () => setLeft(false));
  const reason = typed.trim();
  const isUnfounded = asksReason && reason.length < (asksReason.shortest ?? MIN_REASON_LENGTH);
  const confirmState = useKeptFocus({ disabled: isUnfounded, loading: isBusy });
  const confirm = () =>
    runOnce(reason, (answer) => {
      const message = typeof done === "function" ? done(answer) : done;
      if (message) toast({ tone: "success", message });
      close(true);
    });

  const bodyRef = useRef<HTMLDivElement>(null);
  const confirmRef = useRef<HTMLButtonElement>(null);
  // Runs after the effect of the dialog, which has placed its focus by then.
  useLayoutEffect(() => {
    if (!isLeft && !isBusy && !hasField(bodyRef.current)) confirmRef.current?.focus();
  }, [isLeft, isBusy]);
  useLayoutEffect(() => (isLeft || isExpected ? undefined : holdUnseenKeys()), [isLeft, isExpected]);

  function leave() {
    if (!isBusy) return close(false);
    // What the books keep a reason for is waited for.
    if (asksReason) return;
    // Whoever has gone on sees it again when it was refused.
    deed.tell(false);
    setExpected(false);
    setLeft(true);
  }
  const leaveScreen = useEffectEvent(leave);
  const takeOther = () => {
    close(false);
    deed.instead?.act();
  };
  useEffect(() => {
    // The screen that it was asked on is left.
    addEventListener("popstate", leaveScreen);
    return () => removeEventListener("popstate", leaveScreen);
  }, []);

  return (
    <Modal
      open={!isLeft}
      isQuestion
      isWeighty={tone === "danger"}
      holdsTyped={asksReason !== undefined}
      size={asksReason ? "sm" : "form"}
      title={title}
      onClose={leave}
      guide={deed.dialogGuide}
      footer={
        // biome-ignore lint/a11y/noStaticElementInteractions: Tab alternates between the two buttons inside.
        <div
          className="contents"
          onKeyDown={(event) => hasField(bodyRef.current) || keepTabInside(event, event.currentTarget)}
        >
          <Button variant="ghost" disabled={isBusy} onClick={leave} guide={deed.cancelGuide}>
            {deed.keepLabel ?? translate("common.cancel")}
          </Button>
          {deed.instead && (
            <Button variant="ghost" disabled={isBusy} onClick={takeOther}>
              {deed.instead.label}
            </Button>
          )}
          <Button
            ref={confirmRef}
            variant={tone === "danger" ? "dangerSolid" : "primary"}
            {...confirmState}
            onClick={confirm}
            guide={deed.guide}
          >
            {confirmLabel}
          </Button>
        </div>
      }
    >
      <div ref={bodyRef} inert={isBusy} className="grid gap-3 text-read">
        {text}
        {asksReason && (
          <FormField
            label={asksReason.label}
            required={asksReason.shortest !== 0}
            optionalNote={asksReason.shortest === 0 ? translate("common.optionalNote") : undefined}
          >
            {(field) => (
              <TextArea
                {...field}
                rows={2}
                maxLength={asksReason.longest ?? MAX_REASON_LENGTH}
                placeholder={asksReason.placeholder}
                value={typed}
                onChange={({ target }) => {
                  setTyped(target.value);
                  if (asksReason.kept) asksReason.kept.text = target.value;
                }}
                guide={asksReason.guide}
              />
            )}
          </FormField>
        )}
        {progress}
        {error && <Note tone="danger">{errorText(error, deed.failed)}</Note>}
      </div>
    </Modal>
  );
}

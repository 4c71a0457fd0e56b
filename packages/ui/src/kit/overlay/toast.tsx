import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { translate } from "#ui/i18n/translate.ts";
import { usePassingFocus } from "#ui/kit/button/kept-focus.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { hearPerson } from "#ui/kit/shortcuts/acting.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { CloseButton } from "./close-button.tsx";
import { placeNotices } from "./toast-place.ts";

export const TOAST_DURATION_MS = 4000;
/** What went wrong stays as long as nobody is there to read it, and this long for whoever is. */
const ERROR_READ_MS = 6000;
const DRAWN_WHOLE_MS = 300;
const SAME_MOMENT_MS = 100;

const TONES = {
  success: "text-success-ink",
  error: "text-danger-ink",
  warning: "text-warning-ink",
  info: "text-accent-ink",
};

export interface ToastRequest {
  tone: keyof typeof TONES;
  message: string;
  /** Milliseconds; 0 keeps the toast until it is dismissed. */
  duration?: number;
  /** Closes it with what it speaks of. */
  until?: AbortSignal;
  /** Where it can be put right. */
  way?: { label: string; go: () => void } | undefined;
  /** What else is told of a success in the same moment is about the same one, and says less. */
  saysAll?: boolean;
}

interface ShownToast extends ToastRequest {
  id: number;
  at: number;
}

interface Toasts {
  push: (toast: ToastRequest) => void;
  /** What one person was told is not for the next one. */
  closeAll: () => void;
}

const ToastContext = createContext<Toasts | null>(null);

export function useToasts(): Toasts {
  const toasts = useContext(ToastContext);
  if (!toasts) throw new Error("useToast must be used within a ToastProvider");
  return toasts;
}

/** The function that shows a short notice in a corner of the window. */
export const useToast = () => useToasts().push;

export function ToastProvider({ children }: { children: ReactNode }) {
  const [toasts, setToasts] = useState<readonly ShownToast[]>([]);
  const lastId = useRef(0);
  const allSaidAt = useRef(Number.NEGATIVE_INFINITY);
  const push = useCallback((toast: ToastRequest) => {
    const at = Date.now();
    if (toast.saysAll) allSaidAt.current = at;
    else if (toast.tone === "success" && at - allSaidAt.current < SAME_MOMENT_MS) return;
    lastId.current += 1;
    const shown = { ...toast, id: lastId.current, at };
    // "Save once more": this was it.
    const isSavedNow = (message: string) =>
      shown.tone === "success" && message.includes(translate("common.unanswered"));
    // An error is over when something that was done later has an answer, or when it comes again.
    const isOver = ({ tone, message, at }: ShownToast) =>
      tone === "error" &&
      (shown.at - at > TOAST_DURATION_MS || message === shown.message || isSavedNow(message));
    setToasts((stack) => [...stack.filter((earlier) => !isOver(earlier)), shown]);
  }, []);
  const dismiss = useCallback((id: number) => {
    setToasts((stack) => stack.filter((toast) => toast.id !== id));
  }, []);
  const noticesRef = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const notices = noticesRef.current;
    if (!notices || toasts.length === 0) return;
    // A dialog or screen that comes under them has its buttons elsewhere, and is not drawn whole at once.
    let whole: ReturnType<typeof setTimeout> | undefined;
    const place = () => {
      placeNotices(notices);
      clearTimeout(whole);
      whole = setTimeout(() => placeNotices(notices), DRAWN_WHOLE_MS);
    };
    place();
    const dialogs = new MutationObserver(place);
    dialogs.observe(document.body, { childList: true });
    navigation.addEventListener("currententrychange", place);
    return () => {
      dialogs.disconnect();
      navigation.removeEventListener("currententrychange", place);
      clearTimeout(whole);
    };
  }, [toasts]);
  const context = useMemo(() => ({ push, closeAll: () => setToasts([]) }), [push]);

  return (
    <ToastContext value={context}>
      {children}
      {/* There before its notices: some screen readers read out only what is put into a live region. */}
      <div
        // Each notice by itself, and not all of them again with each new one.
        role="status"
        aria-atomic="false"
        ref={noticesRef}
        className="toasts pointer-events-none fixed z-(--z-toast) flex flex-col gap-2"
      >
        {toasts.map((toast) => (
          <Toast key={toast.id} toast={toast} onDismiss={dismiss} />
        ))}
      </div>
    </ToastContext>
  );
}

function Toast({ toast, onDismiss }: { toast: ShownToast; onDismiss: (id: number) => void }) {
  const { id, tone, message, until, duration, way } = toast;
  const staysForReader = tone === "error" && duration === undefined;
  const shownFor = duration ?? (staysForReader ? ERROR_READ_MS : TOAST_DURATION_MS);
  // Each notice counts for itself: a cashier who bills every few seconds would otherwise never see one leave.
  useEffect(() => {
    if (shownFor <= 0) return;
    const dismiss = () => onDismiss(id);
    const goOn = new AbortController();
    const timer = setTimeout(() => {
      if (!staysForReader) return dismiss();
      // Whoever goes on working has read it, and what it was about is soon something else.
      hearPerson(dismiss, goOn.signal);
    }, shownFor);
    return () => {
      clearTimeout(timer);
      goOn.abort();
    };
  }, [id, shownFor, staysForReader, onDismiss]);
  useEffect(() => {
    const close = () => onDismiss(id);
    // What it speaks of may be over before it is drawn.
    if (until?.aborted) close();
    until?.addEventListener("abort", close);
    return () => until?.removeEventListener("abort", close);
  }, [id, until, onDismiss]);

  const close = usePassingFocus(() => onDismiss(id));

  return (
    <div className="popup appear pointer-events-auto relative flex min-h-10 items-start gap-2 overflow-hidden py-2 pr-2 pl-4">
      <span
        aria-hidden="true"
        className={classList("absolute inset-y-0 left-0 w-1 bg-current", TONES[tone])}
      />
      <span className={classList("min-w-0 flex-1 py-0.5 font-medium wrap-break-word", TONES[tone])}>
        {message}
        {way && (
          <PlainButton
            className="block text-accent-ink underline"
            onClick={() => {
              onDismiss(id);
              way.go();
            }}
          >
            {way.label}
          </PlainButton>
        )}
      </span>
      <CloseButton label={translate("common.dismiss")} {...close} />
    </div>
  );
}

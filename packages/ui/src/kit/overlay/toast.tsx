import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { CloseButton } from "./close-button.tsx";

export const TOAST_DURATION_MS = 4000;

const TONES = {
  success: "text-success-ink",
  error: "text-danger-ink",
  warning: "text-warning-ink",
  info: "text-accent-ink",
};

export interface ToastRequest {
  tone: keyof typeof TONES;
  message: string;
  /** Milliseconds; 0 keeps the toast until it is dismissed, as errors are. */
  duration?: number;
  /** Closes it with what it speaks of. */
  until?: AbortSignal;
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
  const push = useCallback((toast: ToastRequest) => {
    lastId.current += 1;
    const shown = { ...toast, id: lastId.current, at: Date.now() };
    // What went wrong stays until it is closed, or until something that was done later has an answer.
    // The same words again take its place.
    const isOver = ({ tone, message, at }: ShownToast) =>
      tone === "error" && (shown.at - at > TOAST_DURATION_MS || message === shown.message);
    setToasts((stack) => [...stack.filter((earlier) => !isOver(earlier)), shown]);
  }, []);
  const dismiss = useCallback((id: number) => {
    setToasts((stack) => stack.filter((toast) => toast.id !== id));
  }, []);
  const context = useMemo(() => ({ push, closeAll: () => setToasts([]) }), [push]);

  return (
    <ToastContext value={context}>
      {children}
      {/* There before its notices: some screen readers read out only what is put into a live region. */}
      <div
        aria-live="polite"
        className="toasts pointer-events-none fixed z-(--z-toast) flex w-80 flex-col gap-2"
      >
        {toasts.map((toast) => (
          <Toast key={toast.id} toast={toast} onDismiss={dismiss} />
        ))}
      </div>
    </ToastContext>
  );
}

interface ToastProps {
  toast: ShownToast;
  onDismiss: (id: number) => void;
}

function Toast({ toast, onDismiss }: ToastProps) {
  const { id, tone, message, until, duration = tone === "error" ? 0 : TOAST_DURATION_MS } = toast;
  // Each notice counts for itself: a cashier who bills every few seconds would otherwise never see one leave.
  useEffect(() => {
    if (duration <= 0) return;
    const timer = setTimeout(() => onDismiss(id), duration);
    return () => clearTimeout(timer);
  }, [id, duration, onDismiss]);
  useEffect(() => {
    const close = () => onDismiss(id);
    until?.addEventListener("abort", close);
    return () => until?.removeEventListener("abort", close);
  }, [id, until, onDismiss]);

  return (
    <div
      role="status"
      aria-live="off"
      className="popup appear pointer-events-auto relative flex min-h-10 items-start gap-2 overflow-hidden py-2 pr-2 pl-4"
    >
      <span
        aria-hidden="true"
        className={classList("absolute inset-y-0 left-0 w-1 bg-current", TONES[tone])}
      />
      <span className={classList("min-w-0 flex-1 py-0.5 font-medium wrap-break-word", TONES[tone])}>
        {message}
      </span>
      <CloseButton label={translate("common.dismiss")} onClick={() => onDismiss(id)} />
    </div>
  );
}

import { type FormEvent, useCallback, useEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { errorText } from "#ui/api/errors.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { useFocusAfter } from "#ui/kit/button/kept-focus.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useIsGone } from "#ui/lib/is-gone.ts";
import { useAskedDeparture } from "./departure.ts";
import type { Draft } from "./draft.ts";

/** What a record cannot do without. Its buttons are off meanwhile; a save key says why, and leads there. */
export interface Missing {
  text?: string;
  /** The first wrong field, unless a selector names another. */
  field?: string | undefined;
}

/** One save that has an answer. */
interface Saved<Values, Way> {
  way: Way;
  /** As they were sent. */
  values: Values;
  /** With what came after that: goods may still be scanned. */
  now: Values;
}

/** A path, a step in the history, what else to do, or what is stored now, with which the form stays open. */
type Leads<Values> = string | number | (() => void) | { stored: Values };
const NOWHERE = () => {};

export interface EditingOptions<Values extends object, Answer, Way extends string = "save"> {
  missing?: (values: Values) => Missing | undefined;
  /**
   * What is wrong, by the names of the fields ("contacts.0.phone" inside a list) and in the order in which they stand: nothing
   * is sent with it. What is wrong with the "lines" is told beside Save.
   */
  check?: (values: Values) => Readonly<Record<string, string | undefined>>;
  /** Says what is wrong as soon as a field is left, and not only after a try to save. */
  tellsOnLeave?: boolean;
  /** Brings the first wrong field into view, where it stands on another tab. */
  openTabOf?: (field: string) => void;
  /** It can only be read: save keys do nothing. */
  isLocked?: boolean;
  /** Asks what has to be asked before anything is sent, and gives what is to be sent; null leads back to the form. */
  askFirst?: (values: Values, way: Way) => Promise<Values | null>;
  /** Null as well leads back to the form. `begun`: as it was before anybody typed, to send changes alone. */
  send: (values: Values, begun: Values, way: Way) => Promise<Answer | null>;
  /** For a failure without words of its own, or all that is said of one. */
  failure?: TextKey | ((failure: unknown) => string);
  /** A refusal is told as a notice: the form has no place for it. */
  isToldAside?: boolean;
  /** Tells of it, and says where it leads; without that the form begins once more. Whoever has gone on is left alone. */
  done: (answer: Answer, saved: Saved<Values, Way>) => Leads<Values> | undefined;
  /** A part of a host, which asks by itself before it is left. */
  isHosted?: boolean;
}

/**
 * Whatever is edited and saved: what is wrong with it, one save at a time, during which the fields wait (`inert={isBusy}`), where
 * the focus and the way lead afterwards, and the question before it is left. It is also the `form` of `fieldsOf`.
 */
export function useEditing<Values extends object, Answer, Way extends string = "save">(
  draft: Draft<Values>,
  options: EditingOptions<Values, Answer, Way>,
) {
  const { values, begun, now, kept } = draft;
  const { isLocked = false } = options;
  const toast = useToast();
  const isGone = useIsGone();
  const [left, setLeft] = useState<ReadonlySet<string>>(new Set());
  const [isTried, setTried] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const isRunning = useRef(false);
  /** A notice of the last failure, which the next try takes away. */
  const notice = useRef(new AbortController());
  const fields = useRef<HTMLElement | null>(null);
  const leaveTo = useAskedDeparture(draft.isDirty && !isBusy && !options.isHosted, kept.end);
  useFocusAfter(isBusy);
  useEffect(() => {
    // The record has come to say what was typed: the save whose answer was lost had got through.
    if (draft.isDirty) return;
    notice.current.abort();
    setError(null);
  }, [draft.isDirty]);

  const missing = options.missing?.(values);
  const faults = options.check?.(values) ?? {};
  const goTo = (selector = '[aria-invalid="true"]') =>
    fields.current?.querySelector<HTMLElement>(selector)?.focus();

  /** Whether all that is needed is there, and right; else it says so, and leads there. */
  function isRight(): boolean {
    if (missing) {
      if (missing.text) toast({ tone: "warning", message: missing.text });
      goTo(missing.field);
      return false;
    }
    const wrong = Object.keys(faults).find((name) => faults[name] !== undefined);
    // Drawn at once, so that the first wrong field can take the focus.
    flushSync(() => {
      setTried(true);
      setError(faults.lines ?? null);
      if (wrong !== undefined) options.openTabOf?.(wrong.split(".")[0] ?? wrong);
    });
    if (wrong !== undefined) goTo();
    return wrong === undefined;
  }

  /** Whether the form is open for more. */
  async function run(way: Way): Promise<boolean> {
    const agreed = options.askFirst ? await options.askFirst(values, way) : values;
    if (!agreed) return true;
    if (agreed !== values) draft.change(agreed);
    setBusy(true);
    const answer = await options.send(agreed, begun, way);
    if (answer === null) return true;
    const to = isGone.current ? NOWHERE : options.done(answer, { way, values: agreed, now: now() });
    if (to === undefined || typeof to === "object") {
      kept.forget();
      if (to) draft.begin(to.stored, draft.stored);
      else draft.begin(draft.stored);
      setTried(false);
      setLeft(new Set());
      return true;
    }
    kept.end();
    if (typeof to === "function") to();
    else leaveTo(to);
    // Until the next screen is there, a second press would save once more.
    return false;
  }

  /** False where nothing can ever be saved. */
  function save(way: Way): false | undefined {
    if (isLocked) return false;
    if (isRunning.current || !isRight()) return;
    isRunning.current = true;
    notice.current.abort();
    notice.current = new AbortController();
    const { signal } = notice.current;
    const goOn = () => {
      isRunning.current = false;
      setBusy(false);
    };
    kept.during(run(way)).then(
      (isOpen) => isOpen && goOn(),
      (failure) => {
        const words = isGone.current ? undefined : options.failure;
        const text = typeof words === "function" ? words(failure) : errorText(failure, words);
        // What no write has told of: the record may not even have been read.
        if (isGone.current || options.isToldAside) toast({ tone: "error", message: text, until: signal });
        else setError(text);
        goOn();
      },
    );
  }

  return {
    ...draft,
    isTried,
    isBusy,
    error,
    canSave: !isLocked && !isBusy && !missing,
    /** What is wrong with a field, once it was left or a save was tried. */
    faultOf: (name: string) => (isTried || left.has(name) ? faults[name] : undefined),
    leave: (name: string) => options.tellsOnLeave && setLeft((names) => new Set(names).add(name)),
    save,
    /** For the element around the fields, a `form` or another one. */
    frame: useCallback((element: HTMLElement | null) => {
      fields.current = element;
    }, []),
    onSubmit(event: FormEvent, way = "save" as Way) {
      event.preventDefault();
      // Events pass from a dialog to the form that it was opened from.
      event.stopPropagation();
      save(way);
    },
    leaveTo,
  };
}

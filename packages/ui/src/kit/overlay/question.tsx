import { useEffect } from "react";
import { create } from "zustand";
import { guideId } from "#ui/guides/registry.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { isPersonActing } from "#ui/kit/shortcuts/acting.ts";
import { closeWithPerson } from "#ui/session/left-screen.ts";
import { Modal } from "./modal.tsx";
import { holdUnseenKeys } from "./unseen-keys.ts";

interface Question<Choice extends string> {
  title: string;
  text: string;
  /** Whoever reads it has just led there; known by itself where it is asked in the same moment. */
  isExpected?: boolean;
  /** Takes the question back when there is nothing left to decide. */
  until?: AbortSignal;
  guide?: string;
  /** From the mildest to the one that Enter takes. */
  choices: readonly {
    id: Choice;
    label: string;
    guide?: string;
    /** It throws away what somebody has typed or scanned: Enter alone does not take it. */
    loses?: true;
  }[];
}

interface Asked extends Question<string> {
  answer: (choice: string | null) => void;
}

const useAsked = create<{ hosts: number; asked: Asked | null }>(() => ({ hosts: 0, asked: null }));
closeWithPerson(() => useAsked.getState().asked?.answer(null));

/** Asks over whatever is on the screen. Null when the question was closed, or where nobody can be asked. */
export function ask<Choice extends string>(question: Question<Choice>): Promise<Choice | null> {
  const { hosts, asked } = useAsked.getState();
  if (hosts === 0) return Promise.resolve(null);
  asked?.answer(null);
  const { isExpected = isPersonActing() } = question;
  const release = isExpected ? undefined : holdUnseenKeys();
  return new Promise((resolve) => {
    const answer = (choice: string | null) => {
      release?.();
      if (useAsked.getState().asked?.answer === answer) useAsked.setState({ asked: null });
      resolve(question.choices.find(({ id }) => id === choice)?.id ?? null);
    };
    question.until?.addEventListener("abort", () => answer(null));
    useAsked.setState({ asked: { ...question, answer } });
  });
}

export function PlainQuestion() {
  const { asked } = useAsked();
  useEffect(() => {
    useAsked.setState(({ hosts }) => ({ hosts: hosts + 1 }));
    return () => {
      useAsked.setState(({ hosts }) => ({ hosts: hosts - 1 }));
      const { hosts, asked } = useAsked.getState();
      // Nobody is left who could answer it.
      if (hosts === 0) asked?.answer(null);
    };
  }, []);
  if (!asked) return null;
  const { title, text, guide: dialogGuide, choices, answer } = asked;
  const entered = choices.at(-1);
  return (
    <Modal
      key={title}
      open
      isQuestion
      size="form"
      title={title}
      onClose={() => answer(null)}
      guide={dialogGuide}
      footer={choices.map(({ id, label, guide }, at) => (
        <Button
          key={id}
          type="button"
          variant={at === choices.length - 1 ? "primary" : "ghost"}
          autoFocus={at === choices.length - 1 && !entered?.loses}
          onClick={() => answer(id)}
          {...guideId(guide)}
        >
          {label}
        </Button>
      ))}
    >
      <p ref={entered?.loses && takeFocus} tabIndex={-1} className="text-read outline-0">
        {text}
      </p>
    </Modal>
  );
}

const takeFocus = (element: HTMLElement | null) => element?.focus();

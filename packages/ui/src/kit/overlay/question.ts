import { create } from "zustand";
import { isPersonActing } from "#ui/kit/shortcuts/acting.ts";
import { closeWithPerson } from "#ui/session/left-screen.ts";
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
    /** The one that most people take, where that is not the last. */
    isUsual?: boolean;
  }[];
}

interface Asked extends Question<string> {
  answer: (choice: string | null) => void;
}

export const useAsked = create<{ hosts: number; asked: Asked | null }>(() => ({ hosts: 0, asked: null }));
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

interface Proposal extends Omit<Question<string>, "choices"> {
  yes: string;
  no: string;
}

/** Whether to go on with it. Enter takes the no, and a question that is closed is answered with it. */
export async function agreesTo({ yes, no, ...question }: Proposal): Promise<boolean> {
  const choices = [
    { id: "yes", label: yes },
    { id: "no", label: no },
  ] as const;
  return (await ask({ ...question, choices })) === "yes";
}

import { useEffect } from "react";
import { create } from "zustand";
import { guideId } from "#ui/guides/registry.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Modal } from "./modal.tsx";

interface Question<Choice extends string> {
  title: string;
  text: string;
  /** From the mildest to the one that Enter takes. */
  choices: readonly { id: Choice; label: string; guide?: string }[];
}

interface Asked extends Question<string> {
  answer: (choice: string | null) => void;
}

const useAsked = create<{ hosts: number; asked: Asked | null }>(() => ({ hosts: 0, asked: null }));

/** Asks over whatever is on the screen. Null when the question was closed, or where nobody can be asked. */
export function ask<Choice extends string>(question: Question<Choice>): Promise<Choice | null> {
  const { hosts, asked } = useAsked.getState();
  if (hosts === 0) return Promise.resolve(null);
  asked?.answer(null);
  return new Promise((resolve) => {
    const answer = (choice: string | null) => {
      useAsked.setState({ asked: null });
      resolve(question.choices.find(({ id }) => id === choice)?.id ?? null);
    };
    useAsked.setState({ asked: { ...question, answer } });
  });
}

/** Stands once in the application and shows what is asked. */
export function QuestionHost() {
  const { asked } = useAsked();
  useEffect(() => {
    useAsked.setState(({ hosts }) => ({ hosts: hosts + 1 }));
    return () => useAsked.setState(({ hosts }) => ({ hosts: hosts - 1 }));
  }, []);
  if (!asked) return null;
  const { title, text, choices, answer } = asked;
  return (
    <Modal
      open
      size="form"
      title={title}
      onClose={() => answer(null)}
      footer={choices.map(({ id, label, guide }, at) => (
        <Button
          key={id}
          type="button"
          variant={at === choices.length - 1 ? "primary" : "ghost"}
          autoFocus={at === choices.length - 1}
          onClick={() => answer(id)}
          {...guideId(guide)}
        >
          {label}
        </Button>
      ))}
    >
      <p className="text-read">{text}</p>
    </Modal>
  );
}

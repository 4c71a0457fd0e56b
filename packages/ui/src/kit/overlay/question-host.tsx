/*
 * Draws the question held in the `useAsked` store as a modal and passes the pressed choice to its
 * `answer`, which settles the promise that `ask` returned. While mounted, it counts itself in
 * `hosts`; at zero, `ask` resolves to null at once.
 */
import { useEffect } from "react";
import { Button } from "#ui/kit/button/button.tsx";
import { DeedQuestions } from "./deed.tsx";
import { Modal } from "./modal.tsx";
import { useAsked } from "./question.ts";

/** Stands once in the application and shows what is asked. */
export const QuestionHost = () => (
  <>
    <DeedQuestions />
    <PlainQuestion />
  </>
);

function PlainQuestion() {
  const { asked } = useAsked();
  useEffect(() => {
    useAsked.setState(({ hosts }) => ({ hosts: hosts + 1 }));
    return () => {
      useAsked.setState(({ hosts }) => ({ hosts: hosts - 1 }));
      // Read afresh after the count went down: this effect runs on mount only, so the `asked` of
      // its render would be outdated.
      const { hosts, asked } = useAsked.getState();
      // Nobody is left who could answer it.
      if (hosts === 0) asked?.answer(null);
    };
  }, []);
  if (!asked) return null;
  const { title, text, guide: dialogGuide, choices, answer } = asked;
  const entered = choices.at(-1);
  // With choices a, b, c and `isUsual` on b, b is drawn as primary while c still decides about the
  // focus.
  const usual = choices.find(({ isUsual }) => isUsual) ?? entered;
  return (
    <Modal
      key={title}
      isQuestion
      isWeighty={choices.some(({ loses }) => loses)}
      size="form"
      title={title}
      onClose={() => answer(null)}
      guide={dialogGuide}
      footer={choices.map(({ id, label, guide }, at) => (
        <Button
          key={id}
          variant={id === usual?.id ? "primary" : "ghost"}
          autoFocus={at === choices.length - 1 && !entered?.loses}
          onClick={() => answer(id)}
          guide={guide}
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

/**
 * Kept outside the component so that the ref stays the same function: a new one on each render
 * would pull the focus back.
 */
const takeFocus = (element: HTMLElement | null) => element?.focus();

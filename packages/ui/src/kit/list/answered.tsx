import type { MouseEvent, ReactNode } from "react";

interface AnsweredProps {
  /** As `useAnswer` says. */
  isCurrent: boolean;
  children: ReactNode;
}

/** Figures and rows of an answer. Those that answer an earlier question are pale, and nothing can be done with them. */
export const Answered = ({ isCurrent, children }: AnsweredProps) => (
  <div className="answered" aria-busy={!isCurrent} onClickCapture={isCurrent ? undefined : holdBack}>
    {children}
  </div>
);

function holdBack(event: MouseEvent) {
  event.preventDefault();
  event.stopPropagation();
}

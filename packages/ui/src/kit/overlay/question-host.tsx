import { DeedQuestions } from "./deed.tsx";
import { PlainQuestion } from "./question.tsx";

/** Stands once in the application and shows what is asked. */
export const QuestionHost = () => (
  <>
    <DeedQuestions />
    <PlainQuestion />
  </>
);

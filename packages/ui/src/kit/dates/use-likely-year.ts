import { type RefObject, useState } from "react";
import { flushSync } from "react-dom";
import { businessToday, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useAskedFirst } from "#ui/kit/fields/asked-first.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import { likelierDate } from "./likely-date.ts";

const nameOf = (date: string) => formatDayMonthYear(date).replace(/^0/, "");

interface EnteredDate {
  field: RefObject<HTMLElement | null>;
  value: string;
  onChange: (date: string) => void;
  /** Whether something is booked on that day. */
  books: boolean;
  usual: string | undefined;
}

/**
 * A date that was typed or chosen with what is probably a wrong year is asked about before it is saved, once. Gives the way
 * in which the person's dates go on to the form.
 */
export function useLikelyYear(props: EnteredDate): (date: string) => void {
  const { field, value, onChange, books, usual = value } = props;
  const [entered, setEntered] = useState<string | null>(null);
  const [meant, setMeant] = useState<readonly string[]>([]);
  const isEntered = value === entered || value !== usual;
  const isAsked = books && value !== "" && isEntered && !meant.includes(value);
  const likely = isAsked ? likelierDate(value, businessToday()) : null;

  async function askYear(likelier: string) {
    const choice = await ask({
      title: translate("common.date.yearTitle", { date: nameOf(likelier) }),
      text: translate("common.date.yearText", { date: nameOf(value) }),
      // Whoever saves does not expect it.
      isExpected: false,
      choices: [
        { id: "entered", label: nameOf(value) },
        { id: "likely", label: nameOf(likelier) },
      ],
    });
    // The save that goes on finds the answer.
    if (choice === "entered") flushSync(() => setMeant([...meant, value]));
    if (choice === "likely") flushSync(() => onChange(likelier));
    return choice !== null;
  }
  useAskedFirst(field, likely === null ? null : () => askYear(likely));

  return (date) => {
    setEntered(date);
    onChange(date);
  };
}

import { useState } from "react";

/** The same list as before while it holds the same words: what depends on it is then not drawn again. */
export function useSteadyList<Word extends string>(list: readonly Word[]): readonly Word[] {
  const [known, setKnown] = useState(list);
  const isKnown = known.join() === list.join();
  if (!isKnown) setKnown(list);
  return isKnown ? known : list;
}

import { create } from "zustand";
import { isApiUnreachable } from "#ui/api/errors.ts";
import { useOnline } from "#ui/lib/online.ts";

/** Whether the shop's server answered when it was last asked who is signed in. */
const useAnswerStore = create(() => ({ answered: true }));

/** Makes a call and notes whether any answer came; a refusal is one. */
export async function notingAnswer<Data>(call: () => Promise<Data>): Promise<Data> {
  try {
    const data = await call();
    useAnswerStore.setState({ answered: true });
    return data;
  } catch (error) {
    useAnswerStore.setState({ answered: !isApiUnreachable(error) });
    throw error;
  }
}

/** The network may be up while the shop's server is off: then nobody can sign in with it either. */
export function useServerInReach(): boolean {
  const answered = useAnswerStore((store) => store.answered);
  return useOnline() && answered;
}

import { create } from "zustand";

/**
 * Whether the shop's server answered when it was last asked. What the browser says of the network does not count: a shop
 * with one computer, or with its router off, has the server right here.
 */
const useServerAnswers = create(() => ({ answers: true }));
export const noteServerAnswers = (answers: boolean) => useServerAnswers.setState({ answers });

/** Whether the shop's server can be asked. */
export const isOnline = () => useServerAnswers.getState().answers;
export const useOnline = () => useServerAnswers(({ answers }) => answers);

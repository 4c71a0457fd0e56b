import { create } from "zustand";

/**
 * Whether a screen with typed work waits for the person whose session ended because nobody touched the counter. Nothing of
 * it may be read until then.
 */
export const useIdleLock = create<{ isLocked: boolean }>(() => ({ isLocked: false }));
export const setIdleLock = (isLocked: boolean) => useIdleLock.setState({ isLocked });

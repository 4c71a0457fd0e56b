import { useCallback, useEffect, useRef } from "react";

/** Whether a run of saves may go on: `stop` ends it, and so does leaving the screen. The next run sets it back. */
export function useStop() {
  const isStopped = useRef(false);
  const stop = useCallback(() => {
    isStopped.current = true;
  }, []);
  useEffect(() => stop, [stop]);
  return { isStopped, stop };
}

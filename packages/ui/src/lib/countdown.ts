import { useEffect, useState } from "react";

/** How long a person waits before they can ask for another one-time code. */
export const OTP_RESEND_COOLDOWN_SECONDS = 30;

/** Seconds that run down to 0, and the function that starts them again. */
export function useCountdown(from: number) {
  const [seconds, setSeconds] = useState(from);
  const isRunning = seconds > 0;
  useEffect(() => {
    if (!isRunning) return;
    const timer = setInterval(() => setSeconds((left) => Math.max(0, left - 1)), 1000);
    return () => clearInterval(timer);
  }, [isRunning]);
  return [seconds, setSeconds] as const;
}

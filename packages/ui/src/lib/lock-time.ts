/** "2:05" */
export function minutesAndSeconds(seconds: number): string {
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`;
}

/** How long a lock still lasts, or null when it is over. */
export function lockRemainingText(lockedUntil: string | null, now: Date): string | null {
  const left = lockedUntil === null ? 0 : new Date(lockedUntil).getTime() - now.getTime();
  return left > 0 ? minutesAndSeconds(Math.ceil(left / 1000)) : null;
}

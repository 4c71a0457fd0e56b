import { useState } from "react";

/**
 * Whether a form can open with a record: what another counter changed since it was last read is read first. Later
 * readings leave what is being typed alone.
 */
export function useReadFirst(...records: readonly { isFetching: boolean }[]): boolean {
  const isSettled = !records.some(({ isFetching }) => isFetching);
  const [isOpen, setOpen] = useState(isSettled);
  if (isSettled && !isOpen) setOpen(true);
  return isOpen || isSettled;
}

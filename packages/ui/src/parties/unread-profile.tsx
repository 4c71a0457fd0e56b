import { useEffect, useEffectEvent } from "react";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { hearPerson } from "#ui/kit/shortcuts/acting.ts";

interface UnreadProfileProps {
  title: string;
  /** Null while the party is on its way; nothing shows then, as most are there at once. */
  error: Error | null;
  refetch: () => unknown;
  onClose: () => void;
}

/** In place of the profile of a party that could not be read. */
export function UnreadProfile({ title, error, refetch, onClose }: UnreadProfileProps) {
  const giveUp = useEffectEvent(onClose);
  const isWaiting = error === null;
  // Whoever goes on selling meanwhile must not find a profile over the next item.
  useEffect(() => {
    if (!isWaiting) return;
    const goOn = (event: Event) => {
      // Ctrl silences a screen reader, and Alt leads to another window.
      const isNoKey = ({ key, repeat }: KeyboardEvent) => repeat || /^(Control|Shift|Alt|Meta)$/.test(key);
      if (!(event instanceof KeyboardEvent && isNoKey(event))) giveUp();
    };
    const waiting = new AbortController();
    hearPerson(goOn, waiting.signal);
    return () => waiting.abort();
  }, [isWaiting]);
  return (
    <Modal open={!isWaiting} onClose={onClose} size="sm" title={title}>
      <LoadFailed error={error} refetch={refetch} />
    </Modal>
  );
}

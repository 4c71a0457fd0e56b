import { useRef } from "react";

interface RequestKeys {
  /** The key to send with these contents. */
  keyFor: (contents: unknown) => string;
  /** After a success: the same contents are then a new request. */
  forget: () => void;
}

/**
 * Keys by which the server knows a request whose answer was lost. A key belongs to what is sent: sent again
 * unchanged it stays, and any change takes a new one, or the server would answer with the first record.
 */
export function useRequestKeys(): RequestKeys {
  const last = useRef({ contents: "", key: "" });
  const keys = useRef<RequestKeys>({
    keyFor(contents) {
      const text = JSON.stringify(contents);
      if (text !== last.current.contents) last.current = { contents: text, key: crypto.randomUUID() };
      return last.current.key;
    },
    forget() {
      last.current = { contents: "", key: "" };
    },
  });
  return keys.current;
}

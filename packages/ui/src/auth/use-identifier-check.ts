import { useEffect, useState } from "react";
import { type IdentifierKind, identifierKindOf } from "#shared/session/one-time-codes.ts";
import { api } from "#ui/api/endpoints.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { accountOf, isCompleteIdentifier, isFullPhoneIdentifier } from "./identifier.ts";

const IDENTIFIER_CHECK_DELAY_MS = 450;

/**
 * Tells early that no account has this identifier. Ten digits are a whole phone number; a name may go on, so
 * it is looked up only once the person has left the field.
 */
export function useIdentifierCheck(identifier: string) {
  const hasPhoneAuth = useEditionCapability("phoneAuth");
  const [missing, setMissing] = useState<IdentifierKind | null>(null);
  const [leftWith, setLeftWith] = useState("");

  useEffect(() => {
    setMissing(null);
    const text = identifier.trim();
    const isSettled = text !== "" && text === leftWith && isCompleteIdentifier(text);
    if (!isSettled && !isFullPhoneIdentifier(text)) return;
    // A username of digits would be looked for, and missing, among phone numbers.
    if (!hasPhoneAuth && identifierKindOf(text) === "phone") return;
    let isNewest = true;
    const timer = setTimeout(async () => {
      try {
        const { exists, kind } = await api.auth.checkIdentifier({ identifier: accountOf(text) });
        if (isNewest) setMissing(exists ? null : kind);
      } catch {
        // Signing in will say what is wrong.
      }
    }, IDENTIFIER_CHECK_DELAY_MS);
    return () => {
      isNewest = false;
      clearTimeout(timer);
    };
  }, [identifier, leftWith, hasPhoneAuth]);

  return { missing, onBlur: () => setLeftWith(identifier.trim()) };
}

import { translate } from "#ui/i18n/translate.ts";

/** "Asha Rao" is AR. */
export function staffInitials(name: string): string {
  const words = name.trim().split(/\s+/);
  const last = words.length > 1 ? words.at(-1) : "";
  return (
    [words[0], last]
      .map((word) => [...(word ?? "")][0] ?? "")
      .join("")
      .toUpperCase() || "?"
  );
}

/** "Counter A · Front", or what is known of it. */
export function counterLabelOf(seriesCode: string | null, displayName: string | null): string {
  if (!seriesCode) return displayName || translate("auth.counterSignIn.unknownCounter");
  const label = `${translate("auth.counterSignIn.counter")} ${seriesCode}`;
  return displayName ? `${label} · ${displayName}` : label;
}

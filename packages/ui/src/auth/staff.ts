import { translate } from "#ui/i18n/translate.ts";

/** "Counter A · Front", or what is known of it. */
export function counterLabelOf(seriesCode: string | null, displayName: string | null): string {
  if (!seriesCode) return displayName || translate("auth.counterSignIn.unknownCounter");
  const label = `${translate("auth.counterSignIn.counter")} ${seriesCode}`;
  return displayName ? `${label} · ${displayName}` : label;
}

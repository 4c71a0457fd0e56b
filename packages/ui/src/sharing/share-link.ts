import { digitsIn } from "#ui/kit/fields/text-readers.ts";

/** Where WhatsApp opens a chat with a number. */
const WHATSAPP_CHAT_URL = "https://wa.me/";

/** Also with the 0 in front that a call within India takes. */
const INDIAN_MOBILE = /^0?([6-9]\d{9})$/;

// Half of an emoji, which is left where a text was cut, cannot be encoded.
const encode = (text: string) => encodeURIComponent(text.replace(/\p{Surrogate}/gu, ""));

export function shareLinkUrl(channel: string, recipient: string, text: string, subject: string): string {
  const digits = digitsIn(recipient);
  if (channel === "whatsapp") {
    // WhatsApp knows no number without its country.
    return `${WHATSAPP_CHAT_URL}${digits.replace(INDIAN_MOBILE, "91$1")}?text=${encode(text)}`;
  }
  if (channel === "sms") return `sms:${digits}?body=${encode(text)}`;
  return `mailto:${encode(recipient)}?subject=${encode(subject)}&body=${encode(text)}`;
}

/** Hands a message to the person's own WhatsApp, SMS or mail program. */
export function openShareLink(channel: string, recipient: string, text: string, subject: string): void {
  window.open(shareLinkUrl(channel, recipient, text, subject), "_blank", "noopener");
}

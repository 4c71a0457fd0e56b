/** Where WhatsApp opens a chat with a number. */
const WHATSAPP_CHAT_URL = "https://wa.me/";

const INDIAN_MOBILE = /^[6-9]\d{9}$/;

// Half of an emoji, which is left where a text was cut, cannot be encoded.
const encode = (text: string) => encodeURIComponent(text.replace(/\p{Surrogate}/gu, ""));

export function shareLinkUrl(channel: string, recipient: string, text: string, subject: string): string {
  const digits = recipient.replace(/\D/g, "");
  if (channel === "whatsapp") {
    // WhatsApp knows no number without its country.
    const number = INDIAN_MOBILE.test(digits) ? `91${digits}` : digits;
    return `${WHATSAPP_CHAT_URL}${number}?text=${encode(text)}`;
  }
  if (channel === "sms") return `sms:${digits}?body=${encode(text)}`;
  return `mailto:${encode(recipient)}?subject=${encode(subject)}&body=${encode(text)}`;
}

/** Hands a message to the person's own WhatsApp, SMS or mail program. */
export function openShareLink(channel: string, recipient: string, text: string, subject: string): void {
  window.open(shareLinkUrl(channel, recipient, text, subject), "_blank", "noopener");
}

/*
 * Checks the address that `shareLinkUrl` builds for each channel, from the digits of the number to
 * the encoding of the text.
 */
import { expect, test } from "vitest";
import { shareLinkUrl } from "./share-link.ts";

// For WhatsApp, a leading 0 gives way to 91, while a number that has its country code stays as it
// is.
test.each([
  ["whatsapp", "6000200001", "A&B\n₹5", "https://wa.me/916000200001?text=A%26B%0A%E2%82%B95"],
  ["whatsapp", "+91 60002 00001", "Hi", "https://wa.me/916000200001?text=Hi"],
  ["whatsapp", "०60002 00001", "Hi", "https://wa.me/916000200001?text=Hi"],
  ["whatsapp", "+1 (212) 555-0100", "Hi", "https://wa.me/12125550100?text=Hi"],
  ["sms", "60002 00001", "Hi", "sms:6000200001?body=Hi"],
  ["email", "a+b@shop.example", "Hi", "mailto:a%2Bb%40shop.example?subject=INV%2F7&body=Hi"],
  ["sms", "1", "cut \uD83D", "sms:1?body=cut%20"],
])("%s to %s", (channel, recipient, text, url) => {
  expect(shareLinkUrl(channel, recipient, text, "INV/7")).toBe(url);
});

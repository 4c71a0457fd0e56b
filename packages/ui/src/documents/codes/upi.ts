const MAX_NOTE = 50;

/** The link behind a payment QR code. An amount that is not above zero is left to the payer. */
export function upiPayLink(payment: {
  vpa: string;
  name: string;
  amount?: string | undefined;
  transactionRef?: string | undefined;
  note?: string | undefined;
}): string {
  if (!payment.vpa.includes("@")) throw new Error("A UPI ID looks like name@bank.");
  const amount = payment.amount?.replace(/[^\d.]/g, "") ?? "";
  // Cut between characters: percent-encoding refuses half an emoji.
  const note = Array.from(payment.note ?? "")
    .slice(0, MAX_NOTE)
    .join("");
  const parameters: [name: string, value: string][] = [
    ["pa", payment.vpa],
    ["pn", payment.name],
    ["am", Number(amount) > 0 ? amount : ""],
    ["tr", payment.transactionRef ?? ""],
    ["tn", note],
    ["cu", "INR"],
  ];
  const given = parameters.filter(([, value]) => value !== "");
  return `upi://pay?${given.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join("&")}`;
}

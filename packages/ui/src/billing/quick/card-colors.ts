/** Pairs of a dark and a light colour. Goods without a photo are told apart by them. */
export const QUICK_POS_CARD_GRADIENTS = [
  ["#1d3461", "#3b82f6"],
  ["#1e1b4b", "#4f46e5"],
  ["#292524", "#78716c"],
  ["#064e3b", "#10b981"],
  ["#431407", "#f97316"],
  ["#451a03", "#d97706"],
  ["#0c4a6e", "#0284c7"],
  ["#3b0764", "#9333ea"],
  ["#083344", "#0891b2"],
  ["#14532d", "#16a34a"],
  ["#0f172a", "#475569"],
  ["#2e1065", "#7c3aed"],
  ["#431407", "#c2410c"],
  ["#4a044e", "#c026d3"],
] as const;

/** The same pair for an item every time. */
export function cardColors(itemId: string): readonly [dark: string, light: string] {
  const sum = [...itemId].reduce((total, letter) => (total * 31 + letter.charCodeAt(0)) % 65_521, 0);
  return QUICK_POS_CARD_GRADIENTS[sum % QUICK_POS_CARD_GRADIENTS.length] ?? QUICK_POS_CARD_GRADIENTS[0];
}

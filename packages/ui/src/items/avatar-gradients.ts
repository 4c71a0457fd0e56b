/** Pairs of a dark and a light colour. Items without a photo are told apart by them. */
const ITEM_AVATAR_GRADIENTS = [
  ["#1e3a5f", "#0d4fb5"],
  ["#2d1b3d", "#7c3aed"],
  ["#1a3a2a", "#16a34a"],
  ["#3a2a0d", "#d97706"],
  ["#3a1a1a", "#b91c1c"],
  ["#1a2a3a", "#0e7490"],
  ["#2a1a3a", "#9333ea"],
  ["#1a3a3a", "#0f766e"],
  ["#3a2a1a", "#c2410c"],
  ["#1a2a1a", "#15803d"],
  ["#2a2a3a", "#4338ca"],
  ["#3a1a2a", "#be185d"],
] as const;

/** The same pair for a name every time. */
export function itemAvatarColors(name: string): readonly [dark: string, light: string] {
  let hash = 0;
  for (let index = 0; index < name.length; index++) {
    hash = (Math.imul(hash, 31) + name.charCodeAt(index)) >>> 0;
  }
  return ITEM_AVATAR_GRADIENTS[hash % ITEM_AVATAR_GRADIENTS.length] ?? ITEM_AVATAR_GRADIENTS[0];
}

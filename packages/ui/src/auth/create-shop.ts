import { authApi } from "#ui/api/auth-client.ts";

const SHOP_SLUG_SUFFIX_LENGTH = 6;
const SLUG_NAME_LENGTH = 40;
const SLUG_CHARACTERS = "0123456789abcdefghijklmnopqrstuvwxyz";

/** "Tea & Snacks 2" is known to the server as "tea-snacks-2-" and six characters that tell it from others. */
export function shopSlugFor(name: string): string {
  const words = name
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, "-")
    .replace(/^-|-$/g, "")
    .slice(0, SLUG_NAME_LENGTH);
  const suffix = Array.from(
    crypto.getRandomValues(new Uint8Array(SHOP_SLUG_SUFFIX_LENGTH)),
    (byte) => SLUG_CHARACTERS[byte % SLUG_CHARACTERS.length],
  );
  return `${words || "shop"}-${suffix.join("")}`;
}

/** Opens a shop for whoever is signed in, and makes it the one they work in. */
export async function createShop(name: string): Promise<void> {
  const shopName = name.trim();
  const { id } = await authApi.createOrganization(shopName, shopSlugFor(shopName));
  await authApi.setActiveOrganization(String(id));
}

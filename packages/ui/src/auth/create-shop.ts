import { useRef } from "react";
import { z } from "zod";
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

const OrganizationSchema = z.object({ id: z.coerce.string(), slug: z.string() });

/** The person's own shop of that slug, which an earlier try has opened. */
async function openedBefore(slug: string): Promise<string | null> {
  const own = z.array(OrganizationSchema).safeParse(await authApi.listOrganizations());
  return own.data?.find((shop) => shop.slug === slug)?.id ?? null;
}

/**
 * Opens a shop for whoever is signed in, and makes it the one they work in. One shop for each opening of the form,
 * however often it is asked for: a lost answer must not leave a second, empty one.
 */
export function useCreateShop(): (name: string) => Promise<void> {
  const slug = useRef<string | null>(null);
  return async (name) => {
    const shopName = name.trim();
    slug.current ??= shopSlugFor(shopName);
    const known = slug.current;
    const id = await authApi.createOrganization(shopName, known).then(
      (made) => String(made.id),
      async (error) => {
        const opened = await openedBefore(known).catch(() => null);
        if (opened === null) throw error;
        return opened;
      },
    );
    await authApi.setActiveOrganization(id);
  };
}

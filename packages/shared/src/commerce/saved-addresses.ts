/*
 * Keeps an address as an open list of key and value parts, validates it, and turns it into form
 * values or a line of text. `savedPartKey` decides when two keys mean the same part, and both the
 * duplicate check and the copying into forms rely on it, so a change there affects what may be
 * saved and what gets filled in. Cleaning is a separate step: the schema lets empty values
 * through, and `cleanSavedAddressParts` removes them.
 */
import { z } from "zod";
import { fullStateName } from "#shared/documents/gst-states.ts";
import { isAddressPart } from "#shared/rules/custom-fields.ts";
import { listQueryFields, Phone } from "./fields.ts";

export const SAVED_ADDRESS_NAME_MAX = 80;
export const SAVED_ADDRESS_PARTS_MAX = 20;
export const SAVED_ADDRESS_TEXT_PARTS = ["line1", "line2", "area", "city", "state", "pincode"] as const;

export const SavedAddressPartSchema = z.object({
  key: z.string().trim().min(1).max(60),
  value: z.string().trim().max(200),
});
export type SavedAddressPart = z.infer<typeof SavedAddressPartSchema>;

/** What tells two parts apart: the shop's own names match whatever their case and spacing. */
export function savedPartKey(key: string): string {
  // A built-in key is kept as written; any other is lowercased with runs of spaces made one.
  // "City" thus becomes "city" and collides with the built-in part.
  const trimmed = key.trim();
  return isAddressPart(trimmed) ? trimmed : trimmed.toLowerCase().replace(/\s+/g, " ");
}

export const PartsSchema = z
  .array(SavedAddressPartSchema)
  .max(SAVED_ADDRESS_PARTS_MAX)
  .superRefine((parts, context) => {
    const seen = new Set<string>();
    parts.forEach(({ key, value }, index) => {
      const partKey = savedPartKey(key);
      // The first of several equal keys stays unmarked, and the later ones are reported at their
      // own index.
      if (seen.has(partKey)) {
        context.addIssue({ code: "custom", path: [index, "key"], message: "duplicate part" });
      }
      seen.add(partKey);
      // An empty phone skips the check, so a form may send the field blank.
      const phone = key === "phone" && value !== "" ? Phone.safeParse(value) : undefined;
      if (phone?.error) {
        context.addIssue({
          code: "custom",
          path: [index, "value"],
          message: phone.error.issues[0]?.message,
        });
      }
    });
  });

const addressName = z.string().trim().min(1).max(SAVED_ADDRESS_NAME_MAX);

export const CreateSavedAddressSchema = z.object({ name: addressName, parts: PartsSchema });
export type CreateSavedAddress = z.infer<typeof CreateSavedAddressSchema>;

/**
 * Parts that are sent pass the same duplicate and phone checks as on create.
 */
export const UpdateSavedAddressSchema = CreateSavedAddressSchema.partial();

export const SavedAddressResponseSchema = z.object({
  id: z.string(),
  name: z.string(),
  phone: z.string().nullable(),
  parts: z.array(SavedAddressPartSchema),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type SavedAddressResponse = z.infer<typeof SavedAddressResponseSchema>;

/**
 * Leaves `order` out, so callers cannot choose a direction.
 */
export const ListSavedAddressesQuerySchema = z.object(listQueryFields).omit({ order: true });
export type ListSavedAddressesQuery = z.infer<typeof ListSavedAddressesQuerySchema>;

/**
 * Trims first and filters after, so a value of blanks alone is dropped too. It returns new objects
 * and leaves the input as it was.
 */
export function cleanSavedAddressParts(parts: readonly SavedAddressPart[]): SavedAddressPart[] {
  return parts
    .map((part) => {
      const key = part.key.trim();
      const value = part.value.trim();
      return { key, value: key === "gstin" ? value.toUpperCase() : value };
    })
    .filter((part) => part.key !== "" && part.value !== "");
}

type AddressParts = Pick<SavedAddressResponse, "parts">;

/**
 * Should two parts share a key, the later one wins in the map.
 */
const textsOf = ({ parts }: AddressParts) =>
  new Map(parts.map(({ key, value }) => [savedPartKey(key), key === "gstin" ? value.toUpperCase() : value]));

/** A form gives a state back by its full name. */
const isSameText = (key: string, one: string | undefined, other: string | undefined) =>
  one === other || (key === "state" && fullStateName({ state: one }) === fullStateName({ state: other }));

/**
 * The field values with the address copied in; a field that the address has no part for stays. What the address before it has
 * brought leaves with that one, unless somebody has changed it since.
 */
export function applySavedAddressParts<Values extends Record<string, string>>(
  address: AddressParts,
  fieldKeys: readonly (keyof Values & string)[],
  current: Values,
  before: AddressParts = { parts: [] },
): Values {
  // Without `before`, `former` is empty, so no field is ever cleared.
  const [texts, former] = [textsOf(address), textsOf(before)];
  const copied: Record<string, string> = {};
  for (const field of fieldKeys) {
    const key = savedPartKey(field);
    // True while the field still holds what the former address put there; a state also counts as
    // unchanged when its full name matches.
    const isBrought = former.has(key) && isSameText(key, former.get(key), current[field]);
    // An empty string clears the field and undefined leaves it alone. Say the former address
    // brought "Salem" and the new one has no city: a field still reading "Salem" is emptied, one
    // changed to "Erode" stays.
    const value = texts.get(key) ?? (isBrought ? "" : undefined);
    if (value !== undefined) copied[field] = value;
  }
  // Spread last, the copied values win, and `current` itself is not altered.
  return { ...current, ...copied };
}

/**
 * Follows the order of the parts in the address, not that of `SAVED_ADDRESS_TEXT_PARTS`.
 */
const joinParts = (address: AddressParts, isWanted: (key: string) => boolean) =>
  address.parts
    .filter((part) => isWanted(part.key))
    .map((part) => part.value)
    .join(", ");

/** The postal parts in one line. */
export const savedAddressText = (address: AddressParts) =>
  joinParts(address, (key) => SAVED_ADDRESS_TEXT_PARTS.some((part) => part === key));

/** Everything but the phone in one line. */
export const savedAddressListText = (address: AddressParts) => joinParts(address, (key) => key !== "phone");

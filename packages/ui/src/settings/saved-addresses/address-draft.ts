/*
 * Turns a saved address into a draft for the form and the draft back into what is sent. A stored
 * address has one flat list of parts; the draft splits it into a fixed record of known parts and a
 * list of rows the shop named itself, and addressOf joins the two again. The faults are mostly
 * judged on that joined, cleaned result, so blank rows that would not be sent do not count.
 */
import { OptionalPhone } from "#shared/commerce/fields.ts";
import {
  cleanSavedAddressParts,
  type SavedAddressPart,
  type SavedAddressResponse,
  savedPartKey,
} from "#shared/commerce/saved-addresses.ts";
import { ADDRESS_PARTS, type AddressPart, isAddressPart } from "#shared/rules/custom-fields.ts";
import { translate } from "#ui/i18n/translate.ts";

/** A part that the shop named itself; the id tells rows apart while their names are typed. */
export interface OwnPart extends SavedAddressPart {
  id: number;
}

export interface AddressDraft {
  name: string;
  /**
   * Every known part is present, with "" for one that is not filled, so inputs can use it
   * directly.
   */
  parts: Readonly<Record<AddressPart, string>>;
  ownParts: readonly OwnPart[];
}

export function addressDraftFrom(address: SavedAddressResponse | null): AddressDraft {
  const stored = address?.parts ?? [];
  // Takes the first part with exactly this key.
  const read = (key: AddressPart) => stored.find((part) => part.key === key)?.value ?? "";
  return {
    name: address?.name ?? "",
    parts: {
      line1: read("line1"),
      line2: read("line2"),
      area: read("area"),
      city: read("city"),
      state: read("state"),
      pincode: read("pincode"),
      phone: read("phone"),
      gstin: read("gstin"),
    },
    ownParts: stored.filter((part) => !isAddressPart(part.key)).map((part, id) => ({ ...part, id })),
  };
}

/**
 * One above the highest id in use: rows 0 and 2 get a 3, and an empty list gets 0 through the -1.
 * Counting the rows instead would give 2 a second time after row 1 was removed.
 */
export const withOwnPart = (ownParts: readonly OwnPart[]): readonly OwnPart[] => [
  ...ownParts,
  { id: Math.max(-1, ...ownParts.map(({ id }) => id)) + 1, key: "", value: "" },
];

/** The shop's own "City" beside the city that every address has. */
function nameOfTwin(parts: readonly SavedAddressPart[]): string | undefined {
  const seen = new Set<string>();
  // The left size is read before the add, so the two are equal only if the key was there already.
  // That makes the result the later one of two twins, with its name as written.
  return parts.find(({ key }) => seen.size === seen.add(savedPartKey(key)).size)?.key;
}

/** What is sent. */
export const addressOf = ({ name, parts, ownParts }: AddressDraft) => ({
  name: name.trim(),
  parts: cleanSavedAddressParts([
    ...ADDRESS_PARTS.map((key) => ({ key, value: parts[key] })),
    ...ownParts.map(({ key, value }) => ({ key, value })),
  ]),
});

/** What is wrong by its field, and with all of it by "parts". */
export function addressFaults(draft: AddressDraft) {
  const { name, parts } = addressOf(draft);
  const twin = nameOfTwin(parts);
  // With the name missing too, only the name is asked for; the fault about empty parts waits until
  // there is a name.
  const isEmpty = name !== "" && parts.length === 0;
  return {
    name: name === "" ? translate("savedAddresses.nameRequired") : undefined,
    phone: OptionalPhone.safeParse(draft.parts.phone).success
      ? undefined
      : translate("savedAddresses.phoneInvalid"),
    parts: isEmpty
      ? translate("savedAddresses.emptyError")
      : twin && translate("savedAddresses.twinError", { name: twin }),
  };
}

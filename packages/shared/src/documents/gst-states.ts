import type { SupplyKind } from "#shared/money/gst.ts";

/** The states that address forms offer; a union territory is typed. */
export const INDIAN_STATES = [
  "Andhra Pradesh",
  "Arunachal Pradesh",
  "Assam",
  "Bihar",
  "Chhattisgarh",
  "Goa",
  "Gujarat",
  "Haryana",
  "Himachal Pradesh",
  "Jharkhand",
  "Karnataka",
  "Kerala",
  "Madhya Pradesh",
  "Maharashtra",
  "Manipur",
  "Meghalaya",
  "Mizoram",
  "Nagaland",
  "Odisha",
  "Punjab",
  "Rajasthan",
  "Sikkim",
  "Tamil Nadu",
  "Telangana",
  "Tripura",
  "Uttar Pradesh",
  "Uttarakhand",
  "West Bengal",
] as const;

/** The first two characters of a GSTIN. */
export const GST_STATE_CODES: Readonly<Record<string, string>> = {
  "01": "Jammu & Kashmir",
  "02": "Himachal Pradesh",
  "03": "Punjab",
  "04": "Chandigarh",
  "05": "Uttarakhand",
  "06": "Haryana",
  "07": "Delhi",
  "08": "Rajasthan",
  "09": "Uttar Pradesh",
  "10": "Bihar",
  "11": "Sikkim",
  "12": "Arunachal Pradesh",
  "13": "Nagaland",
  "14": "Manipur",
  "15": "Mizoram",
  "16": "Tripura",
  "17": "Meghalaya",
  "18": "Assam",
  "19": "West Bengal",
  "20": "Jharkhand",
  "21": "Odisha",
  "22": "Chhattisgarh",
  "23": "Madhya Pradesh",
  "24": "Gujarat",
  "25": "Daman & Diu",
  "26": "Dadra & Nagar Haveli and Daman & Diu",
  "27": "Maharashtra",
  "28": "Andhra Pradesh",
  "29": "Karnataka",
  "30": "Goa",
  "31": "Lakshadweep",
  "32": "Kerala",
  "33": "Tamil Nadu",
  "34": "Puducherry",
  "35": "Andaman & Nicobar Islands",
  "36": "Telangana",
  "37": "Andhra Pradesh",
  "38": "Ladakh",
};

/** What files and people call them besides: first the short name, then names of earlier days. */
const OTHER_NAMES: Readonly<Record<string, string>> = {
  "01": "JK, J&K",
  "02": "HP",
  "03": "PB",
  "04": "CH",
  "05": "UK, UT, UA, Uttaranchal",
  "06": "HR",
  "07": "DL, New Delhi, NCT of Delhi",
  "08": "RJ",
  "09": "UP",
  "10": "BR",
  "11": "SK",
  "12": "AR",
  "13": "NL",
  "14": "MN",
  "15": "MZ",
  "16": "TR",
  "17": "ML",
  "18": "AS",
  "19": "WB",
  "20": "JH",
  "21": "OD, OR, Orissa",
  "22": "CG, CT, Chattisgarh",
  "23": "MP",
  "24": "GJ",
  // Since 2020 one territory with code 25.
  "26": "DH, DN, DD, 25, DNHDD, Dadra & Nagar Haveli, Daman & Diu",
  "27": "MH",
  "29": "KA",
  "30": "GA",
  "31": "LD, Lakshadweep Islands",
  "32": "KL",
  "33": "TN",
  "34": "PY, Pondicherry",
  "35": "AN, Andaman & Nicobar",
  "36": "TS, TG, Telengana",
  "37": "AP, 28",
  "38": "LA",
};

/** Union territories without a legislature, which charge UTGST in place of SGST. */
export const UTGST_STATE_CODES: readonly string[] = ["04", "25", "26", "31", "35", "38"];

const stateCode = (gstin: string | null | undefined) => gstin?.trim().slice(0, 2) ?? "";

/** The state that a GSTIN is registered in. */
export function gstStateName(gstin: string | null | undefined): string | null {
  return GST_STATE_CODES[stateCode(gstin)] ?? null;
}

/** All of them, the union territories last. Code 25 is a part of 26 by now. */
export const GST_STATE_NAMES: readonly string[] = [
  ...INDIAN_STATES,
  ...Object.entries(GST_STATE_CODES)
    .filter(([code, name]) => code !== "25" && !INDIAN_STATES.some((state) => state === name))
    .map(([, name]) => name)
    .sort(),
];

export interface GstState {
  code: string;
  name: string;
  /** "KA" */
  short: string;
}

/** Where a shop or a buyer is, as a record says it. */
export interface Place {
  gstin?: string | null | undefined;
  state?: string | null | undefined;
}

/** Where a bill or estimate says that its buyer is. */
export const placeOfBuyer = (document?: {
  customerGstin?: string | null | undefined;
  billingState?: string | null | undefined;
}): Place => ({ gstin: document?.customerGstin, state: document?.billingState });

/** "Jammu & Kashmir", "Jammu and Kashmir" and "JAMMU  AND KASHMIR" are one name. */
const plainName = (name: string) =>
  name
    .toLowerCase()
    .replaceAll("&", "and")
    .replace(/[^a-z0-9]/g, "");

const STATES: ReadonlyMap<string, GstState> = new Map(
  Object.entries(GST_STATE_CODES).flatMap(([code, name]) => {
    const others = OTHER_NAMES[code]?.split(",") ?? [];
    const state = { code, name, short: others[0] ?? "" };
    return [code, name, ...others].map((known) => [plainName(known), state]);
  }),
);

/**
 * By name, short name or code: "Karnataka", "KA", "29" and "29-Karnataka"; "27-Karnataka" names two, so none. A longer
 * number beside it is a PIN code.
 */
function stateNamed(text: string): GstState | null {
  const codes = text.match(/(?<!\d)\d{1,2}(?!\d)/g) ?? [];
  const name = plainName(text.replace(/\d+/g, ""));
  const named = [...codes.map((code) => code.padStart(2, "0")), ...(name ? [name] : [])];
  const [state = null, ...others] = named.map((part) => STATES.get(part) ?? null);
  return others.every((other) => other === state) ? state : null;
}

/** The state that a record names; its GSTIN is asked where it gives none. Null for a text that is no state. */
export function stateOf({ gstin, state }: Place): GstState | null {
  if (state?.trim()) return stateNamed(state);
  return STATES.get(stateCode(gstin)) ?? null;
}

/** A supplier's "GA" in the USA is not Goa. */
export const isAbroad = (country: string | null | undefined): boolean =>
  !/^\s*(?:india|ind?|bharat)?\s*$/i.test(country ?? "");

/** As it is saved: by its full name, which others compare. A text that names no state stays as it is. */
export const fullStateName = (place: Place): string => stateOf(place)?.name ?? place.state?.trim() ?? "";

/** A text that names no state is compared as it is written: it must not pass for the shop's own. */
const comparable = (place: Place) => fullStateName(place).toLowerCase().replace(/\s+/g, " ");

/** Whether a sale crosses a border; one to nobody knows where stays at home. */
export function classifySupply(shop: Place, buyer: Place): SupplyKind {
  const to = comparable(buyer);
  if (to === "") return "intra";
  const from = comparable(shop);
  return from === "" || from === to ? "intra" : "inter";
}

/** The states to choose from, with the one that the record already has. */
export function stateOptions(current: string | null | undefined): string[] {
  const state = current?.trim() ?? "";
  const isListed = state === "" || INDIAN_STATES.some((name) => name === state);
  return isListed ? [...INDIAN_STATES] : [...INDIAN_STATES, state];
}

/** A GSTIN wins over a state's name that says something else. */
export function isUnionTerritory({ gstin, state }: Place): boolean {
  const place = stateOf({ gstin }) ?? stateOf({ state });
  return place !== null && UTGST_STATE_CODES.includes(place.code);
}

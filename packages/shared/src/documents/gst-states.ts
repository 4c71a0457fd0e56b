import { foldState } from "#shared/rules/tax-policy.ts";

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

/** Union territories without a legislature, which charge UTGST in place of SGST. */
export const UTGST_STATE_CODES: readonly string[] = ["04", "25", "26", "31", "35", "38"];

const stateCode = (gstin: string | null | undefined) => gstin?.trim().slice(0, 2) ?? "";

/** The state that a GSTIN is registered in. */
export function gstStateName(gstin: string | null | undefined): string | null {
  return GST_STATE_CODES[stateCode(gstin)] ?? null;
}

/** The states to choose from, with the one that the record already has. */
export function stateOptions(current: string | null | undefined): string[] {
  const state = current?.trim() ?? "";
  const isListed = state === "" || INDIAN_STATES.some((name) => name === state);
  return isListed ? [...INDIAN_STATES] : [...INDIAN_STATES, state];
}

/** A GSTIN wins over a state's name that says something else. */
export function isUnionTerritory(party: {
  gstin?: string | null | undefined;
  state?: string | null | undefined;
}): boolean {
  const code = stateCode(party.gstin);
  if (code in GST_STATE_CODES) return UTGST_STATE_CODES.includes(code);
  const state = foldState(party.state);
  return (
    state !== null && UTGST_STATE_CODES.some((territory) => foldState(GST_STATE_CODES[territory]) === state)
  );
}

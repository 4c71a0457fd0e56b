import { BUILD_SETTINGS } from "#shared/server/build-settings.ts";

const siteLink = (path: string) => BUILD_SETTINGS.publicSite && new URL(path, BUILD_SETTINGS.publicSite).href;

export const brandInfo = {
  appName: "Tobrenk",
  legalName: BUILD_SETTINGS.legalName,
} as const;

/** Pages of the maker's public site; null in a build that has none. */
export const LEGAL_LINKS = {
  terms: siteLink("terms"),
  privacy: siteLink("privacy"),
  accountDeletion: siteLink("delete-account"),
} as const;
export const DOWNLOAD_LINK = siteLink("download");

/** Dials a number that is written for people: "+91 80 0000 0000". */
export const phoneLink = (phone: string) => `tel:${phone.replace(/[^+\d]/g, "")}`;

/** Fills "{appName}" and "{legalName}". */
export function fillBrandTokens(text: string): string {
  if (!text.includes("{")) return text;
  return text.replaceAll("{appName}", brandInfo.appName).replaceAll("{legalName}", brandInfo.legalName);
}

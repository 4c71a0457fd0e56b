import { z } from "zod";

export const EDITIONS = ["cloud", "standalone"] as const;
export const EditionSchema = z.enum(EDITIONS);
export type Edition = z.infer<typeof EditionSchema>;

export interface BuildSettings {
  /** "cloud" opens straight on the server below; "standalone" lets the shop pair the counter with its own. */
  edition: Edition;
  /** The server of a counter that is paired with none. */
  hostedServerOrigin: string | null;
  /** Where a packaged counter looks for a newer build: an https address. */
  updateFeedUrl: string | null;
  legalName: string;
  /** The maker's public site: links to help, terms and privacy begin with it. */
  publicSite: string | null;
  /** Who helps the shop; the help menu shows what is given. */
  supportPhone: string | null;
  supportEmail: string | null;
}

/** What differs between builds. Another edition is another set of values here and nothing else. */
export const BUILD_SETTINGS: Readonly<BuildSettings> = {
  edition: "cloud",
  hostedServerOrigin: null,
  updateFeedUrl: null,
  legalName: "Tobrenk",
  publicSite: null,
  supportPhone: null,
  supportEmail: null,
};

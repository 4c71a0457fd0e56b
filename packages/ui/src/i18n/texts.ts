import { everyText } from "./every-text.ts";

/** The texts at hand. In the page this begins empty, and each module brings those that it names: `dev/page-texts.ts`. */
export const texts: Record<string, string> = { ...everyText };

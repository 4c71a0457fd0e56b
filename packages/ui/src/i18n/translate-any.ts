import type { TextKey } from "./catalog.ts";
import { everyText } from "./every-text.ts";
import { texts } from "./texts.ts";
import { translate } from "./translate.ts";

Object.assign(texts, everyText);

/** For a key that is put together from pieces or comes from the server. It brings every text along. */
export const translateAny = (key: string) => translate(key as TextKey);

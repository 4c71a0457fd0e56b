/** "4 x", "1 kg +": a size that goes on with another one. */
const JOINT = String.raw`[+x×*&/-](?=\s)`;
const FIRST_SIZE = String.raw`\s+\d\S*(?:\s+(?!${JOINT})\D\S*)?(?:\s+${JOINT})?`;
const LAST_SIZE = String.raw`\s+\d\S*(?:\s+\D\S*)*`;
const SIZED_NAME = new RegExp(`^(.+?)((?:${FIRST_SIZE})*${LAST_SIZE})$`);

/**
 * The pack size tells "Chana dal 1 kg" from "Chana dal 500 g": from there on the name stays when it is too long. So does the
 * model, by which clothes of one name differ.
 */
export function labelName(name: string, model?: string | null): [start: string, end: string] {
  const text = name.trim();
  if (model && !text.endsWith(model)) return [text, ` ${model}`];
  const [, start = text, end = ""] = SIZED_NAME.exec(text) ?? /^(.+)(\s+\S+)$/.exec(text) ?? [];
  return [start, end];
}

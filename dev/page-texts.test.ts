/*
 * Checks both halves of the key handling against the real texts: which keys a piece of code names,
 * and how looked-up texts are written into it. Rewording a text used here fails a test.
 */
import { expect, test } from "vitest";
import { keysNamedIn, withTexts } from "./page-texts.ts";

test.each([
  ['translate("common.save")', ["common.save"]],
  ['const LABELS = { yes: "common.yes", other: "common.nothing" }', ["common.yes"]],
  [`findText(\`settings.priceTiers.\${status}\`)`, expect.arrayContaining(["settings.priceTiers.active"])],
  [`translate(\`common.\${isOn ? "yes" : "no"}\`)`, ["common.no", "common.yes"]],
  [`\`\${rupees}.\${paise}\``, []],
  [`\`\${word}s\``, []],
])("%s brings the texts that it can show", (code, keys) => {
  expect(keysNamedIn(code).sort()).toEqual(keys);
});

test("a text stands in the place of its key", () => {
  // An unknown key and a findText call both stay as they stand.
  const code = 'call(translate("common.yes"), translate("common.nothing"), findText("common.no"))';
  expect(withTexts(code)).toBe('call("Yes", translate("common.nothing"), findText("common.no"))');
  // With values, only the part up to the key's end is replaced; the inner translate is replaced by
  // itself.
  const filled = 'translate("common.forBranch", { branch: translate("common.yes") })';
  expect(withTexts(filled)).toBe('$fill("for {branch}", { branch: "Yes" })');
});

test("a key made of variables alone ends the build", () => {
  expect(() => keysNamedIn(`translate(\`\${section}.\${name}\`)`)).toThrow("does not say which texts");
});

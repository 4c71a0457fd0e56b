import { expect, test } from "vitest";
import { keysNamedIn } from "./page-texts.ts";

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

test("a key made of variables alone ends the build", () => {
  expect(() => keysNamedIn(`translate(\`\${section}.\${name}\`)`)).toThrow("does not say which texts");
});

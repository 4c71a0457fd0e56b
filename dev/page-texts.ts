import { type ESTree, type Plugin, parseAst, Visitor } from "vite";
import { everyText } from "#ui/i18n/every-text.ts";

const keys = Object.keys(everyText).join("\n");
const ANYTHING = ".+";

/** What an expression can become, as a regular expression. */
function patternOf(node: ESTree.Expression): string {
  switch (node.type) {
    case "Literal":
      return String(node.value).replace(/\W/g, "\\$&");
    case "ConditionalExpression":
      return `(?:${patternOf(node.consequent)}|${patternOf(node.alternate)})`;
    case "TemplateLiteral":
      return node.quasis
        .map(({ value }, index) => {
          const filled = node.expressions[index];
          return value.raw.replace(/\W/g, "\\$&") + (filled ? patternOf(filled) : "");
        })
        .join("");
    default:
      return ANYTHING;
  }
}

/** A key has a section and a name: `${word}s` would be every text whose key ends in "s". */
const isKey = (pattern: string) => /\w\\\.|\\\.(\(\?:)?\w/.test(pattern.replaceAll(ANYTHING, ""));

/** The keys that a module writes out, and those that its templates can become. */
export function keysNamedIn(code: string): string[] {
  const named = new Set<string>();
  new Visitor({
    Literal({ value }) {
      if (typeof value === "string" && Object.hasOwn(everyText, value)) named.add(value);
    },
    CallExpression({ callee, arguments: [key] }) {
      const isLookedUp = callee.type === "Identifier" && /^(translate|findText)$/.test(callee.name);
      if (isLookedUp && key?.type === "TemplateLiteral" && !isKey(patternOf(key)))
        throw new Error("A key made of variables alone does not say which texts it needs.");
    },
    TemplateLiteral(node) {
      const pattern = patternOf(node);
      if (!isKey(pattern)) return;
      for (const [key] of keys.matchAll(new RegExp(`^${pattern}$`, "gm"))) named.add(key);
    },
  }).visit(parseAst(code));
  return [...named];
}

/** The code with each text in the place of its key. What the build itself fills in is still looked up. */
export function withTexts(code: string): string {
  const found: { start: number; end: number; text: string }[] = [];
  new Visitor({
    CallExpression({ start, end, callee, arguments: [key, values] }) {
      if (callee.type !== "Identifier" || callee.name !== "translate" || key?.type !== "Literal") return;
      const text = everyText[String(key.value)];
      if (text === undefined || /\{(appName|legalName)\}/.test(text)) return;
      const written = JSON.stringify(text);
      found.push(values ? { start, end: key.end, text: `$fill(${written}` } : { start, end, text: written });
    },
  }).visit(parseAst(code));
  return found.reduceRight(
    (written, { start, end, text }) => written.slice(0, start) + text + written.slice(end),
    code,
  );
}

/** Each module of the page brings the texts that it names, so that a screen's texts are loaded with the screen. */
export function pageTexts(): Plugin {
  return {
    name: "page-texts",
    transform: {
      filter: { id: { include: /\.tsx?$/, exclude: /node_modules/ } },
      handler(code, id) {
        if (id.endsWith("/i18n/texts.ts")) return "export const texts = {};";
        if (id.includes("/i18n/")) return null;
        const written = withTexts(code);
        const named = keysNamedIn(written);
        const brought = JSON.stringify(Object.fromEntries(named.map((key) => [key, everyText[key]])));
        // Before the module's own lines, which may read a text at once, and on the first, so that they keep their numbers.
        const before = [
          written.includes("$fill(") && 'import { fillPlaceholders as $fill } from "#ui/i18n/translate.ts";',
          named.length > 0 &&
            `import { texts as $texts } from "#ui/i18n/texts.ts"; Object.assign($texts, ${brought});`,
        ];
        return { code: [...before, written].filter(Boolean).join(" "), map: null };
      },
    },
  };
}

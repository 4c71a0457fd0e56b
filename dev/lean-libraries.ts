import type { Plugin } from "vite";

/** What the page cannot use of its libraries, and what stands in its place. */
const CUTS: { file: RegExp; cuts: [what: RegExp, instead: string][] }[] = [
  {
    file: /zod[\\/]v4[\\/]classic[\\/]schemas\.js$/,
    cuts: [
      // Each schema would bring along how it is written as a JSON Schema.
      [/processors\.\w+Processor\(.*?\)|create\w*JSONSchemaMethod\(.*?\)/g, "undefined"],
      // The page's content policy forbids code made from text.
      [/core\.\$ZodObjectJIT/g, "core.$ZodObject"],
      // Forms of text that no shop has.
      [
        /^ {4}(?:jwt|emoji|nanoid|cuid2?|ulid|base64(?:url)?|xid|ksuid|ipv[46]|cidrv[46]|e164)\(params\) \{.*?^ {4}\},$/gms,
        "",
      ],
      // Looks for records that contain themselves: what comes as JSON cannot.
      [/core\.config\(\{ memoizer: .*?\}\)/, "undefined"],
    ],
  },
  {
    file: /react-router[\\/]dist[\\/].*\.mjs$/,
    cuts: [
      // For pages that a server draws, and for measuring.
      [/(?<=function (?:PrefetchPageLinks|RSCErrorHandler)\(\{[^)]*\}\) \{)/g, "return null;"],
      // For forms that a route takes in, data that it reads, and routes that become known on the way: nothing here has any.
      [/(?<=async function (?:fetch2|handleAction|discoverRoutes)\([^)]*\) \{)/g, "return;"],
      [/ \|\| parseHydrationData\(\)/g, ""],
      [/(?:init|opts\?)\.instrumentations/g, "undefined"],
      // Hints for whoever builds the page.
      [/(?<=ENABLE_DEV_WARNINGS = )true/, "false"],
      // A name keeps a component in the page that nobody draws.
      [/^(?:Form|HistoryRouter|NavLink|ScrollRestoration)\.displayName = .*$/gm, ""],
      [/(?<== )React\d*\.forwardRef\(/g, "/* @__PURE__ */ $&"],
    ],
  },
];

/** Leaves out of the page's libraries what it would load for nothing. */
export function leanLibraries(): Plugin {
  return {
    name: "lean-libraries",
    transform: {
      filter: { id: CUTS.map(({ file }) => file) },
      handler(code, id) {
        const cuts = CUTS.find(({ file }) => file.test(id))?.cuts ?? [];
        return { code: cuts.reduce((left, [what, instead]) => left.replace(what, instead), code), map: null };
      },
    },
  };
}

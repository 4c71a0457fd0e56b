import type { Plugin } from "vite";

/** Of JSON Schema, which the page writes none of: each schema would bring along how it is written as one. */
const JSON_SCHEMA = /processors\.\w+Processor\(.*?\)|create\w*JSONSchemaMethod\(.*?\)/g;

/** Leaves out of the schema library what the page cannot use. Its content policy forbids code made from text, too. */
export function leanSchemas(): Plugin {
  return {
    name: "lean-schemas",
    transform: {
      filter: { id: /zod[\\/]v4[\\/]classic[\\/]schemas\.js$/ },
      handler: (code) => ({
        code: code.replace(JSON_SCHEMA, "undefined").replaceAll("core.$ZodObjectJIT", "core.$ZodObject"),
        map: null,
      }),
    },
  };
}

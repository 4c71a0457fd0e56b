import type { ComponentType } from "react";
import type { RouteObject } from "react-router";

/**
 * A screen that is loaded when its path is opened first: what its module exports, by name where that is more.
 * Paths with the same key share it with all that it holds.
 */
export function screen<Name extends string>(
  path: string,
  load: () => Promise<Record<Name, ComponentType>>,
  name?: Name,
  key = path,
): RouteObject {
  return {
    path,
    lazy: async () => {
      const module = await load();
      const [only, ...others] = Object.keys(module) as Name[];
      if (!name && others.length > 0) throw new Error(`Which is the screen at ${path}?`);
      const Screen: ComponentType = module[name ?? (only as Name)];
      // The key: a form for a new record would otherwise go on with the one that was open.
      return { element: <Screen key={key} /> };
    },
  };
}

import type { ComponentType } from "react";
import type { RouteObject } from "react-router";

/** A screen that is loaded when its path is opened first. Paths with the same key share it with all that it holds. */
export function screen<Name extends string>(
  path: string,
  load: () => Promise<Record<Name, ComponentType>>,
  name: Name,
  key = path,
): RouteObject {
  return {
    path,
    lazy: async () => {
      const Screen: ComponentType = (await load())[name];
      // The key: a form for a new record would otherwise go on with the one that was open.
      return { element: <Screen key={key} /> };
    },
  };
}

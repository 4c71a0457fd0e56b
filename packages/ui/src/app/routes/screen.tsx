import type { ComponentType } from "react";
import type { RouteObject } from "react-router";

/** A screen that is loaded when its path is opened first. */
export function screen<Name extends string>(
  path: string,
  load: () => Promise<Record<Name, ComponentType>>,
  name: Name,
): RouteObject {
  return { path, lazy: async () => ({ Component: (await load())[name] }) };
}

import type { ComponentType } from "react";
import type { RouteObject } from "react-router";
import { NotBuilt } from "../not-built.tsx";

/** A screen that is loaded when its path is opened first. */
export function screen<Name extends string>(
  path: string,
  load: () => Promise<Record<Name, ComponentType>>,
  name: Name,
): RouteObject {
  return { path, lazy: async () => ({ Component: (await load())[name] }) };
}

/** A screen that is still to come. */
export function toCome(path: string, title: string): RouteObject {
  return { path, element: <NotBuilt title={title} /> };
}

import type { System } from "./system.ts";

/** Says plainly what this version can't do yet on a system other than Linux. */
export function notWritten(systemName: string): System {
  const refuse = (what: string) => () => {
    throw new Error(`${what} is not built yet for ${systemName}.`);
  };
  const refuseLater = (what: string) => async () => refuse(what)();
  return {
    desktop: {
      openExternal: refuse("Opening a link"),
      chooseSavePath: refuseLater("Saving a file"),
      revealFile: refuse("Showing a file in its folder"),
      showErrorBox: async (title, message) => console.error(`${title}: ${message}`),
    },
    printQueue: {
      listPrinters: async () => [],
      print: refuseLater("Printing on a system printer"),
    },
  };
}

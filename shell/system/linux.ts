import { readFile } from "node:fs/promises";
import { dirname } from "node:path";
import type { Desktop } from "../types.ts";
import { cups } from "./cups.ts";
import { run, start } from "./run.ts";
import type { System } from "./system.ts";

const NO_SCREEN = /(can't|cannot|could not|unable to) (open|connect to) display/i;

const showErrorBox: Desktop["showErrorBox"] = async (title, message) => {
  const dialogs: [command: string, ...args: string[]][] = [
    ["zenity", "--error", "--no-markup", `--title=${title}`, `--text=${message}`],
    ["kdialog", "--title", title, "--error", message],
    ["xmessage", "-center", `${title}\n\n${message}`],
  ];
  for (const [command, ...args] of dialogs) {
    const { code, errors } = await run(command, args);
    if (code !== null && !NO_SCREEN.test(errors)) return;
  }
  console.error(`${title}: ${message}`);
};

const KEYRING = [
  "--dest",
  "org.freedesktop.secrets",
  "--object-path",
  "/org/freedesktop/secrets/aliases/default",
];
const READ_PROPERTY = ["--method", "org.freedesktop.DBus.Properties.Get"];

async function isKeyringLocked(): Promise<boolean> {
  const question = [...READ_PROPERTY, "org.freedesktop.Secret.Collection", "Locked"];
  const { output } = await run("gdbus", ["call", "--session", ...KEYRING, ...question], 1_000);
  return output.includes("true");
}

export const linux: System = {
  desktop: {
    openExternal: (url) => start("xdg-open", url),
    revealFile: (path) => start("xdg-open", dirname(path)),
    showErrorBox,
  },
  printQueue: cups,
  isKeyringLocked,
  machineId: async () => (await readFile("/etc/machine-id", "utf8")).trim(),
};

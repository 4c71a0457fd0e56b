import { spawn } from "node:child_process";
import { existsSync } from "node:fs";
import { dirname, extname, join, parse } from "node:path";
import type { Desktop } from "../types.ts";
import { cups } from "./cups.ts";
import { type Finished, run } from "./run.ts";
import type { System } from "./system.ts";

const NO_SCREEN = /(can't|cannot|could not|unable to) (open|connect to) display/i;

function open(target: string) {
  const opener = spawn("xdg-open", [target], { detached: true, stdio: "ignore" });
  // Nothing can be done for a desktop without an opener.
  opener.on("error", () => {});
  opener.unref();
}

/** The first of these dialogs that can show itself; null when none can. */
async function showDialog(dialogs: [command: string, ...args: string[]][]): Promise<Finished | null> {
  for (const [command, ...args] of dialogs) {
    const finished = await run(command, args);
    if (finished.code !== null && !NO_SCREEN.test(finished.errors)) return finished;
  }
  return null;
}

/** "bill.pdf", or "bill (2).pdf" when that is taken. */
function freePath(path: string): string {
  const { dir, name, ext } = parse(path);
  let free = path;
  for (let number = 2; existsSync(free); number += 1) free = join(dir, `${name} (${number})${ext}`);
  return free;
}

const chooseSavePath: Desktop["chooseSavePath"] = async ({ folder, fileName, extension }) => {
  const proposed = join(folder, fileName);
  const kind = extension.toUpperCase();
  const dialog = await showDialog([
    [
      "zenity",
      "--file-selection",
      "--save",
      "--confirm-overwrite",
      `--filename=${proposed}`,
      `--file-filter=${kind} | *.${extension}`,
    ],
    ["kdialog", "--getsavefilename", proposed, `*.${extension}|${kind}`],
  ]);
  if (!dialog) return freePath(proposed);
  const chosen = dialog.output.replace(/\n$/, "");
  if (dialog.code !== 0 || !chosen) return null;
  // The dialog has asked about the name as typed, not about the one with the extension.
  return extname(chosen) ? chosen : freePath(`${chosen}.${extension}`);
};

const showErrorBox: Desktop["showErrorBox"] = async (title, message) => {
  const dialog = await showDialog([
    ["zenity", "--error", "--no-markup", `--title=${title}`, `--text=${message}`],
    ["kdialog", "--title", title, "--error", message],
    ["xmessage", "-center", `${title}\n\n${message}`],
  ]);
  if (!dialog) console.error(`${title}: ${message}`);
};

export const linux: System = {
  desktop: {
    openExternal: open,
    chooseSavePath,
    revealFile: (path) => open(dirname(path)),
    showErrorBox,
  },
  printQueue: cups,
};

import { readFileSync } from "node:fs";
import { release, version } from "node:os";
import { DEVICE_OS_VERSION_MAX } from "#shared/server/devices.ts";

export const WINDOWS_11_FIRST_BUILD = 22000;

function macSystemVersion(): string | undefined {
  const properties = readFileSync("/System/Library/CoreServices/SystemVersion.plist", "utf8");
  return /<key>ProductVersion<\/key>\s*<string>([^<]+)</.exec(properties)?.[1];
}

/** The operating system in words, as the shop's list of devices shows it. */
export function osLabel(
  platform: string = process.platform,
  osVersion: () => string = version,
  osRelease: () => string = release,
  macVersion: () => string | undefined = macSystemVersion,
): string | undefined {
  function label(): string {
    if (platform === "darwin") return `macOS ${macVersion() ?? ""}`;
    if (platform !== "win32") return `${osVersion()} ${osRelease()}`;
    const edition = osVersion().trim();
    const build = Number(osRelease().split(".")[2] ?? 0);
    // Windows 11 still calls itself Windows 10 here; only the build number tells.
    return build >= WINDOWS_11_FIRST_BUILD ? edition.replace(/^Windows 10\b/, "Windows 11") : edition;
  }
  try {
    // The server refuses a counter whose label is longer; a Linux kernel's full name can be.
    return label().trim().slice(0, DEVICE_OS_VERSION_MAX) || undefined;
  } catch {
    // Only a label: nothing depends on it.
    return undefined;
  }
}

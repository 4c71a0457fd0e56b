import type { DesktopShell } from "../types.ts";

/** The process that a power cut would take. */
export async function browserProcess(shell: DesktopShell): Promise<number> {
  const tools = await shell.devtools();
  const answer = new Promise<string>((resolve) => {
    tools.onmessage = resolve;
  });
  tools.send(JSON.stringify({ id: 1, method: "SystemInfo.getProcessInfo" }));
  const { result } = JSON.parse(await answer);
  return result.processInfo.find(({ type }: { type: string }) => type === "browser").id;
}

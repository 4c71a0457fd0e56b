import type { DesktopShell } from "../types.ts";

/** The process that a power cut would take. */
export async function browserProcess(shell: DesktopShell): Promise<number> {
  const tools = await shell.devtools();
  const answer = new Promise<{ type: string; id: number }[]>((resolve) => {
    tools.onmessage = (text) => {
      const { id, result } = JSON.parse(text);
      if (id === 1) resolve(result.processInfo);
    };
  });
  tools.send(JSON.stringify({ id: 1, method: "SystemInfo.getProcessInfo" }));
  return (await answer).find(({ type }) => type === "browser")?.id ?? Number.NaN;
}

/*
 * Registers two channels on `calls`: a title is checked and handed on to `setTitle`, whose promise
 * goes back, while an error report goes to the log.
 */
import { z } from "zod";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { RENDERER_REPORT_MAX_CHARS } from "#main/log.ts";
import type { FamilyServices } from "./services.ts";

const KIND_MAX_CHARS = 40;
const ErrorReportSchema = z.object({ kind: z.string(), detail: z.string() });

interface ShellFamily extends Pick<FamilyServices, "calls" | "log"> {
  setTitle: (title: string) => Promise<void>;
}

export function registerShellIpc({ calls, log, setTitle }: ShellFamily) {
  calls.handle(IPC_CHANNELS.shellSetTitle, (title) => {
    if (typeof title !== "string") throw new TypeError("shell:setTitle expects a string title");
    return setTitle(title);
  });
  calls.receive(IPC_CHANNELS.shellReportError, (payload) => {
    // A payload of another shape leaves `data` undefined and is dropped without an error.
    const report = ErrorReportSchema.safeParse(payload).data;
    if (report) log(report.kind.slice(0, KIND_MAX_CHARS), report.detail.slice(0, RENDERER_REPORT_MAX_CHARS));
  });
}

import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { ClockName } from "#shared/sync/device-state.ts";
import { CounterError } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import type { Platform } from "#ui/platform/platform.ts";
import { heardFrom } from "./device-state.ts";

/**
 * Before a document gets a day that nobody has typed, with the server or without it: where two clocks would print another one,
 * somebody says which is right. Rejects while nobody does.
 */
export async function askWhichDay({ device }: Pick<Platform, "device">): Promise<void> {
  const { clocks } = device.supported ? heardFrom(await device.state()) : {};
  if (!clocks || clocks.believed) return;
  const days = { computer: formatDayMonthYear(clocks.computer), server: formatDayMonthYear(clocks.server) };
  const choice = (id: ClockName, label: string) => ({ id, label, loses: true }) as const;
  const believed = await ask({
    title: translate("common.clocks.title"),
    text: translate("common.clocks.text", days),
    choices: [
      choice("server", translate("common.clocks.server", days)),
      choice("computer", translate("common.clocks.computer", days)),
    ],
  });
  if (!believed) throw new CounterError(translate("common.clocks.open"));
  heardFrom(await device.believeClock(believed));
}

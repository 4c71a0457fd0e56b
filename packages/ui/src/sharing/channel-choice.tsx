/*
 * Shows one button for each entry of `MESSAGE_CHANNELS` and reports the one clicked. It keeps no
 * state: `value` decides which button looks pressed, so a click shows once the caller passes the
 * new channel back.
 */
import { MESSAGE_CHANNELS, type MessageChannel } from "#shared/messaging/messages.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";

interface ChannelChoiceProps {
  value: MessageChannel;
  onChange: (channel: MessageChannel) => void;
  /**
   * Begins the guide id of each button: with `x`, the SMS button gets `x.channel-sms`.
   */
  guide: string;
}

export function ChannelChoice({ value, onChange, guide }: ChannelChoiceProps) {
  return (
    <fieldset className="flex flex-col gap-1">
      <legend className="float-left text-label font-medium text-ink-2">
        {translate("common.share.channel")}
      </legend>
      <div className="flex gap-2">
        {MESSAGE_CHANNELS.map((channel) => (
          <Button
            key={channel}
            variant="ghost"
            size="lg"
            aria-pressed={channel === value}
            className="aria-pressed:border-accent aria-pressed:bg-accent-soft"
            icon={channel}
            onClick={() => onChange(channel)}
            guide={`${guide}.channel-${channel}`}
          >
            {translate(`common.share.channels.${channel}`)}
          </Button>
        ))}
      </div>
    </fieldset>
  );
}

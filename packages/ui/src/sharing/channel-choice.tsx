import { MESSAGE_CHANNELS, type MessageChannel } from "#shared/messaging/messages.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";

interface ChannelChoiceProps {
  value: MessageChannel;
  onChange: (channel: MessageChannel) => void;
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
            type="button"
            variant="ghost"
            size="lg"
            aria-pressed={channel === value}
            className="aria-pressed:border-accent aria-pressed:bg-accent-soft"
            leftIcon={<Icon name={channel} />}
            onClick={() => onChange(channel)}
            {...guideId(`${guide}.channel-${channel}`)}
          >
            {translate(`common.share.channels.${channel}`)}
          </Button>
        ))}
      </div>
    </fieldset>
  );
}

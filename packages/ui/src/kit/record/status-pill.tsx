import type { ComponentProps } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

export const STATUS_PILL_CLASSES = {
  active: "badge-success",
  inactive: "badge-warning",
  archived: "badge-neutral",
};

interface StatusPillProps
  extends Pick<ComponentProps<typeof PlainButton>, "ref" | "aria-expanded" | "title" | "guide"> {
  tone: keyof typeof STATUS_PILL_CLASSES;
  label: string;
  /** Changes the status; without it the pill only shows it. */
  onClick?: () => void;
}

export function StatusPill({ tone, label, title, guide, ...button }: StatusPillProps) {
  const { onClick } = button;
  const look = classList("badge h-6 rounded-full px-2", STATUS_PILL_CLASSES[tone]);
  const content = (
    <>
      <span className="size-1.5 flex-none rounded-full bg-current" />
      {label}
      {onClick && <Icon name="chevronDown" size={12} />}
    </>
  );
  if (!onClick) {
    return (
      <span title={title} aria-disabled="true" className={look} {...guideId(guide)}>
        {content}
      </span>
    );
  }
  return (
    <PlainButton {...button} title={title} className={look} guide={guide}>
      {content}
    </PlainButton>
  );
}

/*
 * Draws a card that is one button as a whole, with an icon, a bold title and a smaller
 * description. The click and the guide go to PlainButton, whose type is "button", so a card inside
 * a form does not submit it.
 */
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";

interface ChoiceCardProps {
  icon: IconName;
  title: string;
  desc: string;
  onClick: () => void;
  guide?: string;
}

/** One of a few ways to go on, as large as the decision. */
export function ChoiceCard({ icon, title, desc, onClick, guide }: ChoiceCardProps) {
  return (
    <PlainButton
      className="flex w-full items-center gap-3 rounded-lg border border-line-strong bg-button p-3 text-left hover:bg-hover"
      onClick={onClick}
      guide={guide}
    >
      <span className="flex size-8 flex-none items-center justify-center rounded-(--radius) bg-press text-ink-2">
        <Icon name={icon} />
      </span>
      <span className="flex min-w-0 flex-col">
        <span className="text-read font-semibold">{title}</span>
        <span className="text-label text-ink-3">{desc}</span>
      </span>
    </PlainButton>
  );
}

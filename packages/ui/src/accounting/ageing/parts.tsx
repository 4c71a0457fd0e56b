/*
 * Provides two pieces for the rows of an ageing list: the party with its avatar, and the button
 * that acts on it.
 */
import { Button } from "#ui/kit/button/button.tsx";
import { SEEN_ON_ROW } from "#ui/kit/list/row-actions-cell.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

/**
 * min-w-0 lets the text shrink inside the flex row; without it a long name would not be cut off.
 */
export const AgeingParty = ({ name, sub }: { name: string; sub: string }) => (
  <span className="flex items-center gap-3">
    <Avatar name={name} />
    <span className="min-w-0">
      <span className="block truncate font-medium">{name}</span>
      <span className="block truncate text-label text-ink-3">{sub}</span>
    </span>
  </span>
);

interface AgeingRowActionProps {
  label: string;
  title: string;
  /** Shown, but does nothing. */
  inert: boolean;
  onClick: () => void;
  guide: string;
}

/**
 * An inert button gets aria-disabled and not disabled, so it can still take focus and show its
 * title. It therefore still receives clicks, and onClick has to stop them itself.
 */
export const AgeingRowAction = ({ label, title, inert, onClick, guide }: AgeingRowActionProps) => (
  <Button
    variant="ghost"
    size="sm"
    title={title}
    aria-disabled={inert || undefined}
    icon="plus"
    className={classList(
      SEEN_ON_ROW,
      inert &&
        "cursor-not-allowed group-focus-within:opacity-40! group-hover:opacity-40! [@media(hover:none)]:opacity-40!",
    )}
    onClick={() => inert || onClick()}
    guide={guide}
  >
    {label}
  </Button>
);

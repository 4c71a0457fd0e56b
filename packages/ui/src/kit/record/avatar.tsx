import { classList } from "#ui/kit/theme/class-list.ts";
import { avatarColor, nameInitials } from "#ui/lib/avatar.ts";

interface AvatarProps {
  name: string;
  colour?: string;
  /** The size of the circle and its letters. */
  className?: string;
}

/** The initials on a tint of the name's colour, by which the eye finds a record again. */
export const Avatar = ({
  name,
  colour = avatarColor(name),
  className = "size-8 text-label",
}: AvatarProps) => (
  <span
    aria-hidden="true"
    className={classList(
      "inline-flex flex-none items-center justify-center rounded-full font-semibold",
      className,
    )}
    style={{
      backgroundColor: `color-mix(in oklab, ${colour} 18%, var(--surface))`,
      color: `color-mix(in oklab, ${colour} 50%, var(--ink))`,
    }}
  >
    {nameInitials(name)}
  </span>
);

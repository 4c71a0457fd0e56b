import { avatarColor, nameInitials } from "#ui/lib/avatar.ts";

interface AvatarProps {
  name: string;
  colour?: string;
}

/** The initials on a tint of the name's colour, by which the eye finds a record again. */
export const Avatar = ({ name, colour = avatarColor(name) }: AvatarProps) => (
  <span
    aria-hidden="true"
    className="inline-flex size-8 flex-none items-center justify-center rounded-full text-label font-semibold"
    style={{
      backgroundColor: `color-mix(in oklab, ${colour} 18%, var(--surface))`,
      color: `color-mix(in oklab, ${colour} 50%, var(--ink))`,
    }}
  >
    {nameInitials(name)}
  </span>
);

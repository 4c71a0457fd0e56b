import { avatarColor, nameInitials } from "#ui/lib/avatar.ts";

interface AvatarProps {
  name: string;
  colour?: string;
}

/** The initials in the colour of a name, by which the eye finds a record again. */
export const Avatar = ({ name, colour = avatarColor(name) }: AvatarProps) => (
  <span
    aria-hidden="true"
    className="inline-flex size-8 flex-none items-center justify-center rounded-full text-label font-semibold text-on-accent"
    style={{ backgroundColor: colour }}
  >
    {nameInitials(name)}
  </span>
);

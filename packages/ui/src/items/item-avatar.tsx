import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { itemAvatarColors } from "./avatar-gradients.ts";

interface ItemAvatarProps {
  name: string;
  imageUrl?: string | null;
  /** The size and corners of the box. */
  className?: string;
  icon?: IconName;
}

/** At full strength a column of them would outshine the names and figures. */
const muted = (color: string, share: number) => `color-mix(in oklab, ${color} ${share}%, var(--surface))`;

/** The photo of an item, or a box that is always the same for its name. */
export function ItemAvatar(props: ItemAvatarProps) {
  const { name, imageUrl, className = "size-9 rounded-(--radius)", icon = "item" } = props;
  if (imageUrl) {
    return (
      <img src={imageUrl} alt="" loading="lazy" className={classList("flex-none object-cover", className)} />
    );
  }
  const [dark, light] = itemAvatarColors(name);
  return (
    <span
      aria-hidden="true"
      className={classList("flex flex-none items-center justify-center", className)}
      style={{
        background: `linear-gradient(135deg, ${muted(dark, 6)} 0%, ${muted(light, 12)} 100%)`,
        color: `color-mix(in oklab, ${light} 50%, var(--ink-off))`,
      }}
    >
      <Icon name={icon} />
    </span>
  );
}

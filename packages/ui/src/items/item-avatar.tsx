import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { itemAvatarGradient } from "./avatar-gradients.ts";

interface ItemAvatarProps {
  name: string;
  imageUrl?: string | null;
  /** The size and corners of the box. */
  className?: string;
  iconSize?: number;
  icon?: IconName;
}

/** The photo of an item, or a box that is always the same for its name. */
export function ItemAvatar(props: ItemAvatarProps) {
  const { name, imageUrl, className = "size-9 rounded-(--radius)", iconSize = 16, icon = "item" } = props;
  if (imageUrl) {
    return (
      <img src={imageUrl} alt="" loading="lazy" className={classList("flex-none object-cover", className)} />
    );
  }
  return (
    <span
      aria-hidden="true"
      className={classList("flex flex-none items-center justify-center text-on-accent", className)}
      style={{ background: itemAvatarGradient(name) }}
    >
      <Icon name={icon} size={iconSize} className="opacity-75" />
    </span>
  );
}

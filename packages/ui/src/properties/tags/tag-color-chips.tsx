/*
 * Offers the palette's colours as a row of round radio buttons. The parent owns the value: picking
 * a chip only calls onChange, and a colour outside the palette leaves all chips unchecked.
 */
import { useId } from "react";
import { TAG_COLOR_PALETTE } from "#shared/commerce/tags.ts";
import { guideId } from "#ui/guides/registry.ts";

interface TagColorChipsProps {
  value: string;
  onChange: (color: string) => void;
  label: string;
  guide: string;
}

export function TagColorChips({ value, onChange, label, guide }: TagColorChipsProps) {
  // Radios group by name, so two pickers on a page need different ones.
  const name = useId();
  return (
    <div role="radiogroup" aria-label={label} className="flex flex-wrap gap-2.5 p-1" {...guideId(guide)}>
      {TAG_COLOR_PALETTE.map((color) => (
        <input
          key={color}
          type="radio"
          name={name}
          aria-label={color}
          className="size-5.5 appearance-none rounded-full outline-offset-2 checked:outline-2 checked:outline-ink"
          style={{ background: color }}
          checked={color === value.toLowerCase()}
          onChange={() => onChange(color)}
        />
      ))}
    </div>
  );
}

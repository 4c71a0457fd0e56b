import { Fragment } from "react";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";

/** One thing that the product promises, beside the sign-in form. */
export function BrandFeatureLine({ icon, label, desc }: { icon: IconName; label: string; desc: string }) {
  return (
    <div className="flex items-center gap-3">
      <span className="flex size-8 flex-none items-center justify-center rounded-(--radius) border border-line text-ink-2">
        <Icon name={icon} />
      </span>
      <span className="flex flex-col">
        <strong className="font-semibold">{label}</strong>
        <span className="text-label text-ink-3">{desc}</span>
      </span>
    </div>
  );
}

/** A text of the catalog with line feeds, each line on its own. */
export function MultilineText({ text }: { text: string }) {
  return text.split("\n").map((line, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: lines have nothing else to tell them apart.
    <Fragment key={index}>
      {index > 0 && <br />}
      {line}
    </Fragment>
  ));
}

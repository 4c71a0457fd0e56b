import { useEffect, useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";

interface PhotoCellProps {
  label: string;
  guide: string;
  /** The photo's file name. */
  value: string;
  /** Nothing when the name found no photo. */
  photo: File | undefined;
  disabled: boolean;
  onPick: (photo: File | null) => void;
}

export function GridPhotoCell({ label, guide, value, photo, disabled, onPick }: PhotoCellProps) {
  const chooserRef = useRef<HTMLInputElement>(null);
  const preview = usePreview(photo);
  return (
    <span className="flex items-center gap-1">
      <button
        type="button"
        title={value || label}
        aria-label={value ? `${label}: ${value}` : label}
        disabled={disabled}
        className="field-box relative inline-flex size-7 items-center justify-center p-0! text-ink-3"
        onClick={() => chooserRef.current?.click()}
        {...guideId(guide)}
      >
        {preview ? (
          <img
            src={preview}
            alt=""
            loading="lazy"
            decoding="async"
            className="size-full rounded-(--radius-sm) object-cover"
          />
        ) : (
          <Icon name="itemBox" />
        )}
        {value && !photo && (
          <Icon
            name="alertCircle"
            size={12}
            className="absolute -top-1 -right-1 bg-surface text-warning-ink"
          />
        )}
      </button>
      <input
        ref={chooserRef}
        type="file"
        accept="image/*"
        hidden
        onChange={({ target }) => {
          const file = target.files?.[0];
          // Otherwise the same file could not be chosen again.
          target.value = "";
          if (file) onPick(file);
        }}
      />
      {photo && !disabled && (
        <button
          type="button"
          title={translate("common.remove")}
          aria-label={`${translate("common.remove")}: ${value}`}
          className={ICON_BUTTON_CLASS}
          onClick={() => onPick(null)}
        >
          <Icon name="close" />
        </button>
      )}
    </span>
  );
}

function usePreview(photo: File | undefined): string | null {
  const [url, setUrl] = useState<string | null>(null);
  useEffect(() => {
    if (!photo) return;
    const made = URL.createObjectURL(photo);
    setUrl(made);
    return () => {
      URL.revokeObjectURL(made);
      setUrl(null);
    };
  }, [photo]);
  return url;
}

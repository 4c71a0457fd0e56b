import { type ReactNode, useRef } from "react";
import { Button } from "#ui/kit/button/button.tsx";

interface FileChooserProps {
  accept?: string;
  /** Takes a folder with everything in it. */
  folder?: boolean;
  autoFocus?: boolean;
  guide: string;
  onChoose: (files: readonly File[]) => void;
  children: ReactNode;
}

/** A button that opens the platform's file dialog. */
export function FileChooser({
  accept,
  folder = false,
  autoFocus,
  guide,
  onChoose,
  children,
}: FileChooserProps) {
  const inputRef = useRef<HTMLInputElement>(null);
  return (
    <>
      <Button variant="ghost" autoFocus={autoFocus} onClick={() => inputRef.current?.click()} guide={guide}>
        {children}
      </Button>
      <input
        ref={inputRef}
        type="file"
        hidden
        accept={accept}
        webkitdirectory={folder ? "" : undefined}
        onChange={({ target }) => {
          const files = [...(target.files ?? [])];
          // Otherwise the same file could not be chosen again.
          target.value = "";
          if (files.length > 0) onChoose(files);
        }}
      />
    </>
  );
}

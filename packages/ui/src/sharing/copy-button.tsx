import { type ComponentProps, useEffect, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";

const COPIED_MS = 1600;

interface CopyButtonProps extends ComponentProps<typeof Button> {
  label: string;
  text: string;
}

/** Says for a moment that the text is on the clipboard. */
export function CopyButton({ label, text, ...rest }: CopyButtonProps) {
  const [copied, setCopied] = useState(false);
  useEffect(() => {
    if (!copied) return;
    const timer = setTimeout(() => setCopied(false), COPIED_MS);
    return () => clearTimeout(timer);
  }, [copied]);

  // Where the clipboard is closed to the page the button does not say that it copied.
  const copy = () =>
    void navigator.clipboard.writeText(text).then(
      () => setCopied(true),
      () => {},
    );
  return (
    <Button {...rest} variant="ghost" onClick={copy} icon={copied ? "check" : "clipboard"}>
      {copied ? translate("common.share.copied") : label}
    </Button>
  );
}

/*
 * Lets a shop set how one kind of document is shared: how long its link lasts, what the share
 * window shows and which message goes with it. Every change goes into the sharing draft that is
 * handed in, so nothing is saved from here. The expiry has a draft field of its own per kind,
 * while the two toggles and the message lie together under that kind in `window`. The message box
 * holds no text itself: typing, the placeholder buttons and the reset call `onChange`, and the
 * result comes back as `value`.
 */
import { useId, useLayoutEffect, useRef } from "react";
import { flushSync } from "react-dom";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import {
  SHARE_EXPIRY_FIELDS,
  SHARE_MESSAGE_VARIABLES,
  type ShareDocConfig,
  type ShareDocKind,
  type ShareMessageVariable,
  shareWindowFor,
} from "#shared/settings/sharing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import { defaultShareMessage, shareExpiryOptions } from "#ui/sharing/share-options.ts";
import type { SettingsDraft } from "../kit/draft.ts";
import { useCanEdit } from "../kit/panel.tsx";
import { SettingsFieldRow, SettingsMenuRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { insertVariable } from "./share-message.ts";

interface ShareDocumentSettingsProps {
  kind: ShareDocKind;
  sharing: SettingsDraft<SettingsBundle["sharing"], "sharing">;
}

export function ShareDocumentSettings({ kind, sharing }: ShareDocumentSettingsProps) {
  const { draft, set } = sharing;
  const { showExpiry, showMessage } = shareWindowFor(draft, kind);
  // Undefined until something has been stored for this kind. The toggles therefore take their
  // state from `shareWindowFor`, and the message falls back to an empty string.
  const config = draft.window?.[kind];
  // Lays the changed field over what this kind has stored and keeps the other kinds. With `{
  // invoice: { message: "Hi" } }`, turning the expiry off for an invoice gives `{ invoice: {
  // message: "Hi", showExpiry: false } }`. `set` takes the whole `window`, so leaving out either
  // spread would drop stored settings.
  const change = (changed: ShareDocConfig) =>
    set("window", { ...draft.window, [kind]: { ...config, ...changed } });
  const guide = `settings.sharing.${kebabCase(kind)}`;
  return (
    <>
      <SettingsSection title="settings.sharing.link">
        <SettingsMenuRow
          label="settings.sharing.expiry"
          desc={`settings.sharing.expiryDesc_${kind}`}
          value={draft[SHARE_EXPIRY_FIELDS[kind]]}
          onChange={(expiry) => set(SHARE_EXPIRY_FIELDS[kind], expiry)}
          options={shareExpiryOptions(kind)}
        />
        <SettingsToggleRow
          label="settings.sharing.showExpiry"
          checked={showExpiry}
          onChange={(on) => change({ showExpiry: on })}
          guide={`${guide}-show-expiry`}
        />
      </SettingsSection>
      <SettingsSection layout="stacked" title="settings.sharing.message">
        <SettingsToggleRow
          label="settings.sharing.showMessage"
          checked={showMessage}
          onChange={(on) => change({ showMessage: on })}
          guide={`${guide}-show-message`}
        />
        <SettingsFieldRow label="settings.sharing.defaultMessage">
          <ShareMessageEditor
            value={config?.message ?? ""}
            onChange={(message) => change({ message })}
            fallback={defaultShareMessage(kind)}
            guide={guide}
          />
        </SettingsFieldRow>
      </SettingsSection>
    </>
  );
}

/**
 * Holds for typing through `maxLength`, which does not stop text that code puts in. The
 * placeholder buttons therefore count for themselves: `{customer}` has 10 characters, so its
 * button is disabled from 991 characters on.
 */
const MAX_LENGTH = 1000;

interface ShareMessageEditorProps {
  value: string;
  onChange: (message: string) => void;
  /** What is sent while the shop has no message of its own. */
  fallback: string;
  /**
   * Start of the guide ids in here; `-message` or `-insert-` and the variable is added to it.
   */
  guide: string;
}

function ShareMessageEditor({ value, onChange, fallback, guide }: ShareMessageEditorProps) {
  const canEdit = useCanEdit();
  const boxRef = useRef<HTMLTextAreaElement>(null);
  const hintId = useId();

  // A box that nobody has been in has its cursor in front of the text.
  useLayoutEffect(() => {
    // Without this, a placeholder added before the box was ever entered would land at position 0,
    // as in `{link}Your bill: `. It runs once per mount, so it does not move the cursor while
    // someone types.
    const end = boxRef.current?.value.length ?? 0;
    boxRef.current?.setSelectionRange(end, end);
  }, []);

  const insert = (variable: ShareMessageVariable) => {
    const box = boxRef.current;
    // A text area keeps its selection when the focus goes to a button, so this is still the place
    // where the person last was.
    const selection = box ? { start: box.selectionStart, end: box.selectionEnd } : undefined;
    // While `value` is empty the selection is ignored and the placeholder goes behind the
    // fallback, which thereby becomes the shop's own message.
    const { text, caret } = insertVariable(value, fallback, variable, selection);
    // At once: the next key goes on behind it.
    flushSync(() => onChange(text));
    // The order matters: a caret position beyond the end is cut down to the length of the text, so
    // the longer text has to be in the box before the caret is set.
    box?.focus();
    box?.setSelectionRange(caret, caret);
  };

  return (
    <div className="flex w-full flex-col gap-2">
      <TextArea
        ref={boxRef}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        maxLength={MAX_LENGTH}
        minHeight={116}
        placeholder={fallback}
        disabled={!canEdit}
        aria-label={translate("settings.sharing.defaultMessage")}
        aria-describedby={hintId}
        guide={`${guide}-message`}
      />
      <div className="flex flex-wrap items-center gap-1">
        {SHARE_MESSAGE_VARIABLES.map((variable) => (
          <Button
            key={variable}
            variant="ghost"
            size="sm"
            disabled={!canEdit || value.length + `{${variable}}`.length > MAX_LENGTH}
            leftIcon={variable === "link" && <Icon name="linkChain" className="text-accent-ink" />}
            onClick={() => insert(variable)}
            guide={`${guide}-insert-${variable}`}
          >
            {variable === "link" ? translate("settings.sharing.insertLink") : `{${variable}}`}
          </Button>
        ))}
        {value && (
          <Button
            variant="subtle"
            size="sm"
            className="ml-auto"
            disabled={!canEdit}
            onClick={() => onChange("")}
          >
            {translate("settings.sharing.useOurs")}
          </Button>
        )}
      </div>
      <p id={hintId} className="text-label text-ink-3">
        {translate("settings.sharing.messageHint")}
      </p>
    </div>
  );
}

/*
 * Shows a document's summary, its link and the message, and sends by one of two ways. By hand, the
 * edited message and the recipient go to `onSend`; with the automatic toggle on, channel and
 * recipient go to the shop's account through `autoSend`. Channel, recipients, typed message and
 * toggle live in `ShareDialog`, while the link, the template and the expiry belong to the caller
 * and come in anew as props. `Summary`, `LinkFields` and `ShopSendPanel` keep no choices of their
 * own.
 */
import { type ReactNode, useId, useState } from "react";
import type { MessageChannel } from "#shared/messaging/messages.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useFocusWhenReady } from "#ui/printing/focus-when-ready.ts";
import { ChannelChoice } from "./channel-choice.tsx";
import { CopyButton } from "./copy-button.tsx";
import type { ShareExpiryControl } from "./share-options.ts";
import type { ShopSendState } from "./shop-messaging.ts";

export interface ShareTarget {
  /** The document's number or the statement's period; also the subject of a mail. */
  reference: string;
  recipientName: string;
  /**
   * First value of the phone field, until something is typed there; the summary goes on showing
   * this one.
   */
  recipientPhone?: string | null;
  /**
   * First value of the mail field, until something is typed there.
   */
  recipientEmail?: string | null;
  /**
   * Already formatted, as it is shown without change.
   */
  amount: string;
  /**
   * Shown as a warning badge; left out, there is no badge.
   */
  statusLabel?: string;
  /** Empty while there is no link. */
  publicUrl: string;
  /** Why there is no `publicUrl`, other than that none was made yet. */
  noUrlReason?: string | undefined;
  /**
   * Stands where the expiry select would be when the caller gives no `expiry`; a general text
   * takes its place if it is left out.
   */
  expiryNote?: string;
  /**
   * The filled-in template, which the text area starts from and which the reset button brings
   * back.
   */
  message: string;
}

export interface ShareDialogProps {
  onClose: () => void;
  title: string;
  target: ShareTarget;
  /**
   * The recipient is the phone number, or the address when the channel is email; the message is
   * the text as edited.
   */
  onSend: (channel: MessageChannel, recipient: string, message: string) => void;
  /**
   * Left out, the download button stays in view but is disabled.
   */
  onDownloadPdf?: () => void;
  /** Sending from the shop's own account, where there is one. */
  autoSend?: ShopSendState | null;
  /**
   * Given, a select replaces `expiryNote`.
   */
  expiry?: ShareExpiryControl;
  /**
   * False hides the text area, while the message can still be copied and sent by hand.
   */
  showMessage?: boolean;
  /**
   * False disables the send button and the copying of the message, which a document without a link
   * needs.
   */
  canSend?: boolean;
  /** The guide ids of the controls begin with it. */
  guide: string;
  /** Stands under the summary. */
  children?: ReactNode;
}

/** Sends a document to its customer or supplier as a link. */
export function ShareDialog(props: ShareDialogProps) {
  const {
    onClose,
    title,
    target,
    onSend,
    autoSend,
    showMessage = true,
    canSend = true,
    guide,
    children,
  } = props;
  // The channel picks between two separate recipients, so going from SMS to email and back finds
  // the typed number again.
  const [channel, setChannel] = useState<MessageChannel>("whatsapp");
  // What was typed stays when the party is read after it.
  const [phone = target.recipientPhone ?? "", setPhone] = useState<string>();
  // Undefined means that nothing was typed, so an address that arrives late still fills the field.
  // A field that was emptied holds an empty string and is not filled again.
  const [email = target.recipientEmail ?? "", setEmail] = useState<string>();
  // A typed message gives way when what it was made from changes: the link arrives, or expires otherwise.
  const [typed, setTyped] = useState({ over: target.message, text: target.message });
  // Say the text was typed over a template without a link. When the link arrives, `target.message`
  // differs from `typed.over`, and the new template is shown at once, without an effect. The typed
  // text is passed over but not erased, so it shows again if the template returns to what it was.
  const message = typed.over === target.message ? typed.text : target.message;
  // Stores the template along with the text, since `message` compares the two to tell whether the
  // typing still counts.
  const setMessage = (text: string) => setTyped({ over: target.message, text });
  const [automatic, setAutomatic] = useState(false);
  // Set when the toggle is on and the shop has an account to send from. The rest of the dialog
  // goes by this and not by `automatic`, so if `autoSend` goes away it falls back to sending by
  // hand.
  const fromShop = automatic ? autoSend : null;
  const byMail = channel === "email";
  const recipient = byMail ? email : phone;
  const channelLabel = translate(`common.share.channels.${channel}`);
  // Waits for the link and for a running send to end, since a disabled button cannot take the
  // focus. With the focus there, Enter sends.
  const sendRef = useFocusWhenReady(canSend && !fromShop?.pending);
  // Gives a control its guide id under that of the dialog, for the components that take it as
  // spread props.
  const marked = (control: string) => guideId(`${guide}.${control}`);

  // By hand the button opens a program, so it says so; from the shop it names the channel, or that
  // sending is under way.
  const sendLabel = () => {
    if (!fromShop) return translate(`common.share.open.${channel}`);
    if (fromShop.pending) return translate("common.share.fromShop.sending");
    return translate("common.share.sendVia", { channel: channelLabel });
  };
  // The shop's account gets no text, so nothing typed here can go with it; that is why the text
  // area and the copy button are hidden in that mode.
  const send = () => (fromShop ? fromShop.onSend(channel, recipient) : onSend(channel, recipient, message));

  return (
    <Modal
      onClose={onClose}
      size="lg"
      guide={guide}
      title={
        <>
          {title}
          <span className="block text-body font-normal text-ink-3">{translate("common.share.subtitle")}</span>
        </>
      }
      footer={
        <>
          <Button
            type="button"
            variant="subtle"
            size="lg"
            className="mr-auto"
            disabled
            title={translate("nav.comingSoon")}
            icon="bell"
          >
            {translate("common.share.automateReminders")}
          </Button>
          {!fromShop && (
            <CopyButton
              label={translate("common.share.copyText")}
              text={message}
              disabled={!canSend}
              {...marked("copy-text-btn")}
            />
          )}
          <Button
            ref={sendRef}
            data-enter-submit
            disabled={!canSend}
            loading={fromShop?.pending}
            onClick={send}
            {...marked("send-btn")}
          >
            {sendLabel()}
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-4">
        <Summary target={target} />
        {children}
        <LinkFields {...props} />
        <div className="flex items-end gap-4">
          <ChannelChoice value={channel} onChange={setChannel} guide={guide} />
          <TextField
            className="flex-1"
            label={translate(byMail ? "common.share.recipientEmail" : "common.share.recipientMobile")}
            type={byMail ? "email" : "tel"}
            value={recipient}
            onChange={byMail ? setEmail : setPhone}
            guide={`${guide}.recipient-input`}
          />
        </div>
        {autoSend && (
          <ShopSendPanel state={autoSend} automatic={automatic} onChange={setAutomatic} guide={guide} />
        )}
        {fromShop && (
          <p className="text-ink-2">{translate("common.share.autoNote", { channel: channelLabel })}</p>
        )}
        {!fromShop && showMessage && (
          <div className="relative">
            <FormField label={translate("common.share.message")}>
              {(field) => (
                <TextArea
                  {...field}
                  minHeight={104}
                  value={message}
                  onChange={(event) => setMessage(event.target.value)}
                  {...marked("message-input")}
                />
              )}
            </FormField>
            <PlainButton
              className="absolute top-0 right-0 text-label font-medium text-accent-ink hover:underline"
              onClick={() => setMessage(target.message)}
              {...marked("reset-message-btn")}
            >
              {translate("common.share.resetToTemplate")}
            </PlainButton>
          </div>
        )}
      </div>
    </Modal>
  );
}

/**
 * Shows the party as the document has it, not the recipient typed below. Without a phone the
 * separator goes too: `INV-7` stands alone instead of being followed by a dot.
 */
function Summary({ target }: { target: ShareTarget }) {
  const { recipientName, reference, recipientPhone, amount, statusLabel } = target;
  return (
    <div className="flex items-center gap-3 border-y border-line py-2">
      <div className="min-w-0 flex-1">
        <div className="truncate text-read font-semibold">{recipientName}</div>
        <div className="text-ink-3">{[reference, recipientPhone].filter(Boolean).join(" · ")}</div>
      </div>
      {statusLabel && <ToneBadge tone="warning">{statusLabel}</ToneBadge>}
      <div className="text-title font-semibold">{amount}</div>
    </div>
  );
}

/**
 * `ShareDialog` spreads all its props into `LinkFields`; this names the ones used there.
 */
type LinkFieldsProps = Pick<ShareDialogProps, "target" | "expiry" | "onDownloadPdf" | "guide">;

/**
 * Shows the link read-only with its copy button, then the expiry and the download. An empty
 * `publicUrl` brings up the placeholder, with `noUrlReason` before the general text, and disables
 * copying.
 */
function LinkFields({ target, expiry, onDownloadPdf, guide }: LinkFieldsProps) {
  const { publicUrl, noUrlReason, expiryNote = translate("common.share.expiryNote") } = target;
  // Ties the label to the select; an id from `useId` does not clash with that of another dialog on
  // the page.
  const expiryId = useId();
  return (
    <div className="flex flex-col gap-2">
      <FormField label={translate("common.share.publicLink")}>
        {(field) => (
          <div className="flex gap-2">
            <TextInput
              {...field}
              readOnly
              value={publicUrl}
              placeholder={noUrlReason ?? translate("common.share.noLinkYet")}
              className="flex-1"
              guide={`${guide}.link-input`}
            />
            <CopyButton
              label={translate("common.share.copy")}
              text={publicUrl}
              size="lg"
              disabled={!publicUrl}
              {...guideId(`${guide}.copy-link-btn`)}
            />
          </div>
        )}
      </FormField>
      <div className="flex items-center gap-2 text-label whitespace-nowrap text-ink-3">
        {expiry ? (
          <>
            <label htmlFor={expiryId}>{translate("common.share.expiresIn")}</label>
            <SelectInput
              id={expiryId}
              wrapperClassName="max-w-28"
              value={expiry.value}
              onChange={(event) => {
                // The select event gives a plain string. Finding it among the options gives back a
                // value typed as `ShareExpiry`, and a string that is not on offer changes nothing.
                const chosen = expiry.options.find(({ value }) => value === event.target.value);
                if (chosen) expiry.onChange(chosen.value);
              }}
              guide={`${guide}.expiry`}
            >
              {expiry.options.map(({ value, label }) => (
                <option key={value} value={value}>
                  {label}
                </option>
              ))}
            </SelectInput>
            {expiry.note}
          </>
        ) : (
          expiryNote
        )}
        <Button
          variant="subtle"
          className="ml-auto"
          icon="download"
          disabled={!onDownloadPdf}
          onClick={onDownloadPdf}
          guide={`${guide}.download-pdf-btn`}
        >
          {translate("common.share.downloadPdf")}
        </Button>
      </div>
    </div>
  );
}

interface ShopSendPanelProps {
  state: ShopSendState;
  /**
   * Held by `ShareDialog`, because it also changes the footer and the message.
   */
  automatic: boolean;
  onChange: (automatic: boolean) => void;
  guide: string;
}

/**
 * Rendered when the shop can send from its own account. The notice stays visible whichever way the
 * toggle stands, so the outcome of a send can still be read after switching back.
 */
function ShopSendPanel({ state, automatic, onChange, guide }: ShopSendPanelProps) {
  // Any tone other than `success` is shown as danger.
  const tone = state.noticeTone === "success" ? "text-success-ink" : "text-danger-ink";
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-1">
      <ToggleSwitch
        label={translate("common.share.sendAutomatically")}
        checked={automatic}
        onChange={onChange}
        guide={`${guide}.auto-send-toggle`}
      />
      {state.lastSentLabel && <span className="ml-auto text-label text-ink-3">{state.lastSentLabel}</span>}
      {state.notice && (
        <p role="status" className={`w-full font-medium ${tone}`}>
          {state.notice}
        </p>
      )}
    </div>
  );
}

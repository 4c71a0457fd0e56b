/*
 * Lists, adds and removes the files of a delivery in two settings that share one section and one
 * row. For a posted delivery the files are read from the server, and an upload or a removal goes
 * to the API. For a delivery still being typed nothing is sent from here: the parent owns the
 * files and gets a new array through onChange. Picks run from the hidden input through onPick to a
 * shared check, which tells of refused files in toasts and returns the rest.
 */
import { type ReactNode, useRef, useState } from "react";
import { MAX_PURCHASE_ATTACHMENTS } from "#shared/commerce/purchase-attachments.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import {
  ACCEPTED_ATTACHMENTS,
  attachmentRejection,
  formatFileSize,
  usePurchaseAttachmentUpload,
} from "#ui/data/purchasing-attachments.ts";
import { useRead } from "#ui/data/reads.ts";
import { downloadDataUrl } from "#ui/export/download.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePermission } from "#ui/session/permissions.ts";

/** The papers of a delivery that is posted. */
export function ReceiptAttachmentsList({ receiptId }: { receiptId: string }) {
  // One permission governs both adding and removing. Without it both callbacks are undefined, and
  // the section and the rows leave their buttons out.
  const canChange = usePermission("purchasing.receive");
  // The list falls back to an empty array while the read is pending or has failed, so a length of
  // 0 does not prove that there are no files. isSuccess is passed on as isKnown to keep the empty
  // text away until then.
  const { data: held = [], isPending, isSuccess, error } = useRead(api.purchasing.listAttachments, receiptId);
  const upload = usePurchaseAttachmentUpload();
  const accept = useAcceptedFiles();
  const toast = useToast();
  const [isBusy, setBusy] = useState(false);

  async function attach(picked: readonly File[]) {
    const files = accept(picked, held.length);
    // Everything was refused, and the check has already said why, so no request is made.
    if (files.length === 0) return;
    setBusy(true);
    try {
      // All accepted files go in one call; when it fails, a single toast tells of it.
      await upload(receiptId, files);
    } catch (error) {
      toast({ tone: "error", message: errorText(error, "purchases.attachments.uploadFailed") });
    }
    // Reached after success and failure alike, because the catch does not throw again. Otherwise
    // the add button would go on spinning after a failed upload.
    setBusy(false);
  }

  return (
    <AttachmentSection
      count={held.length}
      isKnown={isSuccess}
      isBusy={isBusy}
      onPick={canChange ? (files) => void attach(files) : undefined}
      guide="purchasing.purchases.attachment-add"
    >
      {isPending && <Spinner size="sm" />}
      {error && (
        <p role="alert" className="py-1 text-danger-ink">
          {errorText(error, "common.errorGeneric")}
        </p>
      )}
      {held.map(({ id, fileName, sizeBytes, url }) => (
        <AttachmentRow
          key={id}
          name={fileName}
          note={formatFileSize(sizeBytes)}
          href={url}
          onRemove={
            canChange
              ? () =>
                  askDeed({
                    title: translate("purchases.attachments.removeTitle", { name: fileName }),
                    text: translate("purchases.attachments.removeText"),
                    confirmLabel: translate("common.remove"),
                    failed: "purchases.attachments.removeFailed",
                    // Handed over as a function, so that the click on remove deletes nothing by
                    // itself; askDeed gets the question, the failure text and the deed together.
                    run: () => api.purchasing.deleteAttachment(receiptId, id),
                  })
              : undefined
          }
          guide="purchasing.purchases.attachment"
        />
      ))}
    </AttachmentSection>
  );
}

/**
 * The array is never changed in place. Adding and removing both hand the parent a new one, which
 * comes back as files.
 */
interface PendingAttachmentsListProps {
  files: readonly File[];
  onChange: (files: readonly File[]) => void;
}

/** The papers of a delivery that is still being typed. */
export function PendingAttachmentsList({ files, onChange }: PendingAttachmentsListProps) {
  // New picks go behind the files already there: with 2 in the draft and 3 picked, of which one is
  // refused, onChange gets 4. Removal compares the File objects themselves and not their names, so
  // two different files of the same name stay apart.
  const accept = useAcceptedFiles();
  return (
    <AttachmentSection
      count={files.length}
      onPick={(picked) => onChange([...files, ...accept(picked, files.length)])}
      guide="purchasing.receive.attachment-add"
    >
      {files.map((file, position) => (
        <AttachmentRow
          // biome-ignore lint/suspicious/noArrayIndexKey: the same file may be picked twice.
          key={position}
          name={file.name}
          note={translate("purchases.attachments.pending")}
          onRemove={() => onChange(files.filter((other) => other !== file))}
          guide="purchasing.receive.attachment"
        />
      ))}
    </AttachmentSection>
  );
}

/** Tells why a picked file cannot be attached, and lets the others through. */
function useAcceptedFiles() {
  // The hook takes the toast while drawing and returns a plain function, which the event handlers
  // can call later.
  const toast = useToast();
  return (picked: readonly File[], heldCount: number): File[] => {
    const accepted: File[] = [];
    for (const file of picked) {
      // Files accepted earlier in the same pick count as held. With 2 held and three picked, of
      // which the second is refused, the check sees 2, 3 and 3.
      const reason = attachmentRejection(file, heldCount + accepted.length);
      if (reason) toast({ tone: "error", message: reason });
      else accepted.push(file);
    }
    // Keeps the order of the pick, and is empty when every file was refused.
    return accepted;
  };
}

interface AttachmentSectionProps {
  count: number;
  /** False while the files are being read, or could not be. */
  isKnown?: boolean;
  /**
   * Makes the add button spin and changes its label to the uploading text.
   */
  isBusy?: boolean;
  /** Without it nothing can be added. */
  onPick?: ((files: readonly File[]) => void) | undefined;
  guide: string;
  children: ReactNode;
}

/**
 * The defaults suit the draft list, which has nothing to read and nothing to upload: its count is
 * known at once and it is never busy.
 */
function AttachmentSection(props: AttachmentSectionProps) {
  const { count, isKnown = true, isBusy = false, onPick, guide, children } = props;
  // The file input is hidden, so the visible button opens the file chooser by clicking it through
  // this ref.
  const inputRef = useRef<HTMLInputElement>(null);
  return (
    <section>
      <header className="flex h-7 items-center justify-between gap-2">
        <h3 className="font-semibold">{translate("purchases.attachments.title")}</h3>
        {onPick && (
          <>
            <Button
              variant="subtle"
              loading={isBusy}
              disabled={count >= MAX_PURCHASE_ATTACHMENTS}
              icon="attachment"
              onClick={() => inputRef.current?.click()}
              guide={guide}
            >
              {translate(isBusy ? "purchases.attachments.uploading" : "purchases.attachments.add")}
            </Button>
            <input
              ref={inputRef}
              type="file"
              multiple
              hidden
              accept={ACCEPTED_ATTACHMENTS}
              onChange={({ target }) => {
                // Copied into an array first, because emptying the input below also empties its
                // own file list.
                const files = [...(target.files ?? [])];
                // Emptied, so that the same file can be picked again.
                target.value = "";
                onPick(files);
              }}
            />
          </>
        )}
      </header>
      {children}
      {isKnown && count === 0 && (
        <p className="py-1 text-ink-3">{translate("purchases.attachments.empty")}</p>
      )}
      {onPick && <p className="text-label text-ink-3">{translate("purchases.attachments.hint")}</p>}
    </section>
  );
}

interface AttachmentRowProps {
  name: string;
  note: string;
  /** Null where the server keeps no files. */
  href?: string | null;
  /**
   * Without it the row has no remove button.
   */
  onRemove?: (() => void) | undefined;
  guide: string;
}

function AttachmentRow({ name, note, href, onRemove, guide }: AttachmentRowProps) {
  // Both texts serve as tooltips and, followed by the file name, as the spoken labels, so that the
  // buttons of different rows can be told apart by ear.
  const open = translate("purchases.attachments.open");
  const remove = translate("common.remove");
  return (
    <div className="flex items-center gap-2 border-b border-line-soft py-1 last:border-b-0">
      <Icon name="fileDoc" className="text-ink-3" />
      <span className="min-w-0 flex-1">
        <span title={name} className="block truncate">
          {name}
        </span>
        <span className="block text-label text-ink-3">{note}</span>
      </span>
      {href && (
        <a
          href={href}
          onClick={(event) => {
            // Only a web address can be opened outside.
            if (!href.startsWith("data:")) return;
            // Browsers refuse to open a data address as a page of its own, so the link is stopped
            // and the content is saved under the file's name. Any other address returns above and
            // opens in a new tab.
            event.preventDefault();
            downloadDataUrl(href, name);
          }}
          target="_blank"
          rel="noreferrer"
          title={open}
          aria-label={`${open} ${name}`}
          className={ICON_BUTTON_CLASS}
          {...guideId(`${guide}-open`)}
        >
          <Icon name="externalLink" />
        </a>
      )}
      {onRemove && (
        <PlainButton
          title={remove}
          aria-label={`${remove} ${name}`}
          className={ICON_BUTTON_CLASS}
          onClick={onRemove}
          guide={`${guide}-remove`}
        >
          <Icon name="close" />
        </PlainButton>
      )}
    </div>
  );
}

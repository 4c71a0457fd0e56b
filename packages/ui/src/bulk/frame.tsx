/*
 * Lays out a bulk grid as a full page and form: title bar, rows, footer and the question before
 * leaving. Every way to save ends in the form's submit, which calls `onSave` only when saving is
 * possible and not under way. Back and Discard both call the departure's `goBack`; if that is
 * blocked, the dialog opens, and its answer either resets the blocker or discards and goes on.
 */
import type { FormEvent, KeyboardEvent, ReactNode } from "react";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { focusAnew } from "#ui/kit/fields/focus-first.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { matchesShortcut } from "#ui/kit/shortcuts/match.ts";
import type { Departure } from "./departure.ts";

interface GridFrameProps {
  title: string;
  backLabel: string;
  guide: string;
  departure: Departure;
  leaveTitle?: string;
  /** What leaving would lose, in a sentence. */
  unsaved: string;
  /** Stands in the bar, after the title. */
  pills: ReactNode;
  columnMenu?: ReactNode;
  footer: ReactNode;
  saveLabel: string;
  canSave: boolean;
  isSaving?: boolean;
  /**
   * Null or left out while no run is going on; otherwise it also replaces the button's label.
   */
  progress?: { done: number; total: number } | null;
  onSave: () => void;
  children: ReactNode;
}

/** A grid of records as a whole page: the bar, the rows, and what is done with them. */
export function GridFrame(props: GridFrameProps) {
  // Without an `isSaving` of its own, a page counts as saving while it has progress; { done: 0,
  // total: 5 } is enough, as the object itself is tested.
  const { title, guide, canSave, progress, isSaving = Boolean(progress), onSave } = props;
  const { blocker, discard, goBack } = props.departure;
  usePageHeader({ title, hideChrome: true });
  useHideBanners();

  // The browser's own submit would load the page anew. The conditions are tested here as well as
  // on the button, since a form can be submitted without a click on it.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (canSave && !isSaving) onSave();
  };
  return (
    <form
      noValidate
      className="flex min-h-0 flex-1 flex-col bg-surface"
      onSubmit={submit}
      onKeyDown={(event) => {
        // Has to cancel the key while it goes down, as that is when the browser would submit the
        // form from an input.
        keepEnterFromSaving(event);
        if (!canSave && matchesShortcut(event.nativeEvent, "save")) leadToFault(event.currentTarget);
      }}
    >
      <RecordLayout onBack={goBack} backLabel={props.backLabel} backGuide={`${guide}.back-btn`}>
        <RecordTitle title={title} />
        {props.pills}
        <span className="ml-auto">{props.columnMenu}</span>
      </RecordLayout>
      {props.children}
      <footer className="flex h-13 flex-none items-center gap-2 border-t border-line bg-sunken px-4">
        {props.footer}
        <Button
          variant="ghost"
          size="commitGhost"
          className="ml-auto"
          onClick={goBack}
          guide={`${guide}.discard-btn`}
        >
          {translate("common.discard")}
        </Button>
        <Button
          type="submit"
          size="commitSave"
          disabled={!canSave}
          loading={isSaving}
          icon="check"
          guide={`${guide}.save-btn`}
        >
          {progress ? (
            translate("inventory.bulk.savingProgress", { ...progress })
          ) : (
            <>
              {props.saveLabel} <ShortcutKey id="save" />
            </>
          )}
        </Button>
      </footer>
      {blocker.state === "blocked" && (
        <Modal
          isQuestion
          isWeighty
          size="sm"
          title={props.leaveTitle ?? translate("inventory.bulk.leaveConfirmTitle")}
          onClose={blocker.reset}
          footer={
            <>
              <Button variant="ghost" onClick={blocker.reset}>
                {translate("inventory.bulk.leaveKeepEditing")}
              </Button>
              <Button variant="dangerSolid" onClick={discard} guide={`${guide}.confirm-leave-btn`}>
                {translate("inventory.bulk.leaveDiscard")}
              </Button>
            </>
          }
        >
          <p className="text-read">{props.unsaved}</p>
        </Modal>
      )}
    </form>
  );
}

/** To what keeps the rows from being saved; the row that asks for it marks its faults with the same key. */
const leadToFault = (grid: HTMLElement) =>
  queueMicrotask(() => focusAnew(grid.querySelector<HTMLElement>('[aria-invalid="true"]')));

/** In a grid, Enter goes on to the next row. A dialog over it has keys of its own. */
function keepEnterFromSaving(event: KeyboardEvent): void {
  // React passes events up from a dialog rendered elsewhere in the page too, so `contains` tests
  // whether the input really lies within the form.
  const { key, target, currentTarget } = event;
  // Limited to inputs: Enter still presses a focused button and starts a new line in a text area.
  if (key === "Enter" && target instanceof HTMLInputElement && currentTarget.contains(target))
    event.preventDefault();
}

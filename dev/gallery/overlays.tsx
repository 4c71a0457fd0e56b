/*
 * Opens each dialog, drawer, crash screen and toast from a button, or one of them at once from the
 * address. Modals, drawer and crash screen share a single `open` name, so showing one takes the
 * place of another. The confirmation goes another way: `askDeed` is called as a function, and
 * QuestionHost is mounted here alongside the specimens.
 */
import { useEffect, useState } from "react";
import { createPortal } from "react-dom";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { CrashScreen } from "#ui/kit/overlay/crash.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useDrawer } from "#ui/kit/overlay/drawer.ts";
import { MODAL_SIZES, Modal } from "#ui/kit/overlay/modal.tsx";
import { QuestionHost } from "#ui/kit/overlay/question-host.tsx";
import { type ToastRequest, useToast } from "#ui/kit/overlay/toast.tsx";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { Specimen, States } from "./specimen.tsx";

/**
 * Taken from the modal's own table, so a new size gets its button and its dialog without a change
 * here.
 */
const sizes = Object.keys(MODAL_SIZES) as (keyof typeof MODAL_SIZES)[];

/**
 * The tone is also the React key and the caption of each button, so no tone may appear twice.
 */
const TOASTS: ToastRequest[] = [
  { tone: "success", message: "Moong dal 1 kg saved" },
  { tone: "error", message: "Labels not printed: the label printer is off. Switch it on and print again." },
  { tone: "warning", message: "6 left of Toor dal" },
  { tone: "info", message: "Prices were updated" },
];

/**
 * Made once, outside the component. Made during a render, it would be a new component type each
 * time, and React would mount everything inside it afresh.
 */
const Counter = onPlatform(testPlatform());
const askToDelete = () =>
  askDeed({
    title: "Delete 3 items?",
    text: "They are on 214 saved bills, which stay as they are. You will not be able to sell these items again.",
    confirmLabel: "Delete 3 items",
    // Does nothing and succeeds, so confirming deletes nothing.
    run: async () => {},
  });

/** `&open=confirm` and so on opens one at once, for pictures. */
const opened = new URLSearchParams(location.search).get("open");

export function Overlays() {
  // Holds the name of a modal size, "drawer", "crash" or null. A starting value such as "toasts"
  // matches none of these and leaves them all closed; the effect below handles it.
  const [open, setOpen] = useState(opened);
  const toast = useToast();
  const close = () => setOpen(null);
  useEffect(() => {
    // The zero comes after the spread and so overrides any duration in the request; the buttons
    // pass the request as it is. The effect reads `opened`, not `open`, so closing a dialog does
    // not repeat it. It would run again if `toast` changed its identity between renders.
    if (opened === "toasts") for (const request of TOASTS) toast({ ...request, duration: 0 });
    // An effect runs after the first render is mounted, so QuestionHost is already in place when
    // the question is asked.
    if (opened === "confirm") void askToDelete();
  }, [toast]);
  return (
    <>
      <Specimen title="Dialogs">
        <States>
          {["confirm", "drawer", "crash", ...sizes].map((name) => (
            <Button
              key={name}
              type="button"
              variant="ghost"
              onClick={() => (name === "confirm" ? void askToDelete() : setOpen(name))}
            >
              {name}
            </Button>
          ))}
        </States>
      </Specimen>
      <Specimen title="Toasts">
        <States>
          {TOASTS.map((request) => (
            <Button key={request.tone} type="button" variant="ghost" onClick={() => toast(request)}>
              {request.tone}
            </Button>
          ))}
        </States>
      </Specimen>

      <Counter>
        <QuestionHost />
      </Counter>
      {sizes.map((size) => (
        <Modal
          key={size}
          size={size}
          open={open === size}
          onClose={close}
          title="New brand"
          footer={
            <>
              <Button type="button" variant="ghost" onClick={close}>
                Cancel
              </Button>
              <Button type="button" data-enter-submit="" onClick={close}>
                Save brand
              </Button>
            </>
          }
        >
          <FormField label="Name">{(field) => <TextInput {...field} />}</FormField>
        </Modal>
      ))}
      {open === "drawer" && <SampleDrawer onClose={close} />}
      {open === "crash" && <CrashScreen action={{ label: "Reopen the app", onClick: close }} />}
    </>
  );
}

/**
 * Mounted only while open, so `useDrawer` starts afresh each time. Its heading has a fixed id that
 * names the dialog, which works because no more than one of these is on the page.
 */
function SampleDrawer({ onClose }: { onClose: () => void }) {
  const { scrimStyle, panelStyle, panelProps } = useDrawer(onClose);
  // Drawn into the body, outside the gallery's two-column grid, with the scrim first so that the
  // panel comes after it in the document.
  return createPortal(
    <>
      <div aria-hidden="true" className="scrim" style={scrimStyle} onClick={onClose} />
      <div
        {...panelProps}
        role="dialog"
        aria-labelledby="sample-drawer"
        style={panelStyle}
        className="fixed inset-y-0 right-0 w-(--drawer) bg-raised p-4 shadow-drawer"
      >
        <h2 id="sample-drawer" className="text-title font-semibold">
          Toor dal, unpolished 1 kg
        </h2>
      </div>
    </>,
    document.body,
  );
}

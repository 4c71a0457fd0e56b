import { useEffect, useState } from "react";
import { createPortal } from "react-dom";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { CrashScreen } from "#ui/kit/overlay/crash.tsx";
import { useDrawer } from "#ui/kit/overlay/drawer.ts";
import { MODAL_SIZES, Modal } from "#ui/kit/overlay/modal.tsx";
import { type ToastRequest, useToast } from "#ui/kit/overlay/toast.tsx";
import { Specimen, States } from "./specimen.tsx";

const sizes = Object.keys(MODAL_SIZES) as (keyof typeof MODAL_SIZES)[];

const TOASTS: ToastRequest[] = [
  { tone: "success", message: "Moong dal 1 kg saved" },
  { tone: "error", message: "Labels not printed: the label printer is off. Switch it on and print again." },
  { tone: "warning", message: "6 left of Toor dal" },
  { tone: "info", message: "Prices were updated" },
];

/** `&open=confirm` and so on opens one at once, for pictures. */
const opened = new URLSearchParams(location.search).get("open");

export function Overlays() {
  const [open, setOpen] = useState(opened);
  const toast = useToast();
  const close = () => setOpen(null);
  useEffect(() => {
    if (opened === "toasts") for (const request of TOASTS) toast({ ...request, duration: 0 });
  }, [toast]);
  return (
    <>
      <Specimen title="Dialogs">
        <States>
          {["confirm", "drawer", "crash", ...sizes].map((name) => (
            <Button key={name} type="button" variant="ghost" onClick={() => setOpen(name)}>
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

      <ConfirmDialog
        open={open === "confirm"}
        onClose={close}
        onConfirm={close}
        title="Delete 3 items?"
        confirmLabel="Delete 3 items"
      >
        They are on 214 saved bills, which stay as they are. You will not be able to sell these items again.
      </ConfirmDialog>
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

function SampleDrawer({ onClose }: { onClose: () => void }) {
  const { scrimStyle, panelStyle, panelProps } = useDrawer(onClose);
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

/*
 * Starts the gallery page and draws the one group of specimens that `?group=` names. The links in
 * the bar load the page anew with another group, which is why the choice can be read once, outside
 * the component. ToastProvider stands around the group because specimens call `useToast`.
 */
import { useEffect } from "react";
import { createRoot } from "react-dom/client";
import { EnterKeyNavigator } from "#ui/kit/fields/enter-key-navigator.tsx";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { NativeSelectHost } from "#ui/kit/popover/native-select-host.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import "#ui/kit/theme/theme.ts";
import { useUiScaleStore } from "#ui/kit/theme/ui-scale.ts";
import "./gallery.css";
import { GROUPS } from "./groups.ts";

const shown = new URLSearchParams(location.search).get("group") ?? "buttons";

function Gallery() {
  const scale = useUiScaleStore((store) => store.scale);
  // Copies the scale from the store to the root element, so a step made in the preferences
  // specimen reaches the whole document.
  useEffect(() => document.documentElement.style.setProperty("--ui-scale", String(scale)), [scale]);
  // An unknown name finds no component, and the page then shows the bar without specimens.
  const Group = GROUPS[shown];
  return (
    <ToastProvider>
      <nav className="flex h-9 items-center gap-4 border-b border-line bg-chrome px-4">
        {Object.keys(GROUPS).map((name) => (
          <a
            key={name}
            href={`?group=${name}`}
            className={classList(name === shown ? "font-medium" : "text-ink-2")}
          >
            {name}
          </a>
        ))}
      </nav>
      <main className="grid grid-cols-2">
        <h1 className="sr-only">Gallery: {shown}</h1>
        {Group && <Group />}
      </main>
      <NativeSelectHost />
      <EnterKeyNavigator />
    </ToastProvider>
  );
}

const root = document.getElementById("root");
if (root) createRoot(root).render(<Gallery />);

import { Component, type ErrorInfo, type ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";

/** Stands around the whole page: what fails while drawing shows the crash screen instead of nothing. */
export class CrashBoundary extends Component<{ children: ReactNode }, { crashed: boolean }> {
  override state = { crashed: false };

  static getDerivedStateFromError() {
    return { crashed: true };
  }

  override componentDidCatch(error: unknown, info: ErrorInfo) {
    console.error("[crash] unhandled render error", error, info.componentStack);
  }

  override render() {
    if (!this.state.crashed) return this.props.children;
    const reload = { label: translate("common.crash.reload"), onClick: () => window.location.reload() };
    return <CrashScreen action={reload} />;
  }
}

interface CrashAction {
  label: string;
  onClick: () => void;
}

export function CrashScreen({ action, secondary }: { action: CrashAction; secondary?: CrashAction }) {
  return (
    <div className="fixed inset-0 flex items-center justify-center bg-surface p-4">
      <div className="flex max-w-95 flex-col items-center gap-2 text-center">
        <Icon name="alertCircle" size={22} className="text-danger-ink" />
        <h1 className="text-title font-semibold">{translate("common.crash.title")}</h1>
        <p className="text-read text-ink-2">{translate("common.crash.body")}</p>
        <div className="mt-2 flex gap-2">
          <Button variant="subtle" size="sm" onClick={action.onClick}>
            {action.label}
          </Button>
          {secondary && (
            <Button variant="ghost" size="sm" onClick={secondary.onClick}>
              {secondary.label}
            </Button>
          )}
        </div>
      </div>
    </div>
  );
}

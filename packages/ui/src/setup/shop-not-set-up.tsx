import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { AuthShell } from "#ui/frame/auth-shell.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";

/** On every other computer, until the owner has an account on that of the server. */
export function ShopNotSetUp({ isBusy, onRetry }: { isBusy: boolean; onRetry: () => void }) {
  return (
    <AuthShell variant="setup">
      <AuthColumn
        heading="firstRun.counterHeading"
        guide="first-run.counter.panel"
        text={translate("firstRun.counterBody")}
      >
        <SubmitButton type="button" loading={isBusy} onClick={onRetry} guide="first-run.counter.retry-btn">
          {translate("firstRun.retry")}
        </SubmitButton>
      </AuthColumn>
    </AuthShell>
  );
}

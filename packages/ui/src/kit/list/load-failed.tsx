import type { ReactNode } from "react";
import { errorText, isForbiddenError } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { useMayOpen } from "#ui/session/places.ts";
import { ListNotice } from "./notices.tsx";

interface LoadFailedProps {
  error: unknown;
  refetch: () => unknown;
  /** Without it, the failure speaks for itself. */
  title?: string;
  /** Other ways on, after "Retry". */
  children?: ReactNode;
}

/** In place of what could not be read. Who may not see it is told so: asking again would not help. */
export function LoadFailed({ error, refetch, title, children }: LoadFailedProps) {
  const mayBill = useMayOpen(BILLING_ROUTES.pos);
  if (isForbiddenError(error)) {
    return (
      <ListNotice failed title={errorText(error)}>
        {children}
      </ListNotice>
    );
  }
  return (
    <ListNotice
      failed
      title={title ?? errorText(error)}
      hint={mayBill ? translate("common.billingGoesOn") : undefined}
    >
      <Button variant="ghost" onClick={() => void refetch()}>
        {translate("common.retry")}
      </Button>
      {children}
    </ListNotice>
  );
}

import type { ReactNode } from "react";
import { errorText, isForbiddenError } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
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
export const LoadFailed = ({ error, refetch, title, children }: LoadFailedProps) =>
  isForbiddenError(error) ? (
    <ListNotice failed title={errorText(error)}>
      {children}
    </ListNotice>
  ) : (
    <ListNotice failed title={title ?? errorText(error)} hint={translate("common.billingGoesOn")}>
      <Button type="button" variant="ghost" onClick={() => void refetch()}>
        {translate("common.retry")}
      </Button>
      {children}
    </ListNotice>
  );

import type { Gstr1Response } from "#shared/reports/gstr1.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Note } from "#ui/kit/overlay/note.tsx";

/** Without its state, a shop cannot tell which sales leave it. */
export const Gstr1StateNotice = ({ registration }: Pick<Gstr1Response, "registration">) =>
  registration && !registration.state ? (
    <div {...guideId("reports.gst.no-state")}>
      <Note tone="warning">{translate("reports.gst.noState")}</Note>
    </div>
  ) : null;

/** A return is filed for all branches of a registration. */
export const Gstr1PartialNotice = ({ registration }: { registration?: { partial: boolean } | undefined }) =>
  registration?.partial ? (
    <div {...guideId("reports.gst.partial")}>
      <Note tone="warning">{translate("reports.gst.partial")}</Note>
    </div>
  ) : null;

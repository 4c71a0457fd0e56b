/*
 * Sums up in a short list how the photos of an import fared. `PhotoReportPanel` works out the
 * counts and passes all but the matched one to `News`, which leaves out a line whose count is
 * zero. The matched count and the closing note are drawn in every case, so the list is never
 * empty.
 */
import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { PhotoReport } from "./use-import.ts";

const MISSING_NAMED = 3;

/** Which photos found their row, and which did not. */
export function PhotoReportPanel({ guide, report }: { guide: string; report: PhotoReport }) {
  const { matched, missing, unclaimed, skipped } = report;
  // Taken from `skipped` for a line of its own. The rest is found by subtraction, so a skipped
  // photo with any other reason counts as unreadable and none is lost.
  const heic = skipped.filter(({ reason }) => reason === "heic").length;
  // Five missing names give the first three and " …"; exactly three give no " …". The full count
  // stands before them.
  const named = missing.slice(0, MISSING_NAMED).join(", ") + (missing.length > MISSING_NAMED ? " …" : "");
  return (
    <section {...guideId(`${guide}.photos-report`)}>
      <h3 className="mb-1 text-read font-semibold">{translate("inventory.csv.photosTitle")}</h3>
      <ul className="text-ink-2">
        <li>
          <strong className="font-semibold text-ink">{matched}</strong>{" "}
          {translate(matched === 1 ? "inventory.csv.photosMatchedOne" : "inventory.csv.photosMatched")}
        </li>
        <News
          count={missing.length}
          one="inventory.csv.photosMissingOne"
          many="inventory.csv.photosMissing"
          warns
        >
          {" "}
          {named}
        </News>
        <News
          count={unclaimed.length}
          one="inventory.csv.photosUnclaimedOne"
          many="inventory.csv.photosUnclaimed"
        />
        <News count={heic} one="inventory.csv.photosHeicOne" many="inventory.csv.photosHeic" warns />
        <News
          count={skipped.length - heic}
          one="inventory.csv.photosUnreadableOne"
          many="inventory.csv.photosUnreadable"
        />
        <li className="text-ink-3">{translate("inventory.csv.photosNeverBlocks")}</li>
      </ul>
    </section>
  );
}

interface NewsProps {
  count: number;
  one: TextKey;
  many: TextKey;
  warns?: boolean;
  children?: ReactNode;
}

function News({ count, one, many, warns = false, children }: NewsProps) {
  if (count === 0) return null;
  return (
    <li className={warns ? "text-warning-ink" : undefined}>
      {count} {translate(count === 1 ? one : many)}
      {children}
    </li>
  );
}

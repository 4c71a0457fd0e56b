/*
 * Draws a timeline as an ordered list, each row with a coloured dot and a connecting line on the
 * left and the entry's text on the right. ActivityList sorts nothing, so callers settle the order
 * first, and Entry decides which parts of an entry appear. Neither keeps state: all that is shown
 * comes from the entries passed in.
 */
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatMoment } from "#ui/lib/date-format.ts";
import { PlaceLink } from "#ui/session/place-link.tsx";
import type { TimelineEntry } from "./entry.ts";

/**
 * Keyed by the tone union, so a tone added to TimelineEntry fails the type check until it has a
 * class here.
 */
const DOTS: Record<TimelineEntry["tone"], string> = {
  green: "bg-success-ink",
  blue: "bg-accent",
  gray: "bg-line-field",
  red: "bg-danger-ink",
  amber: "bg-warning-ink",
};

/** A timeline, in the order in which the entries come. */
export function ActivityList({ entries }: { entries: readonly TimelineEntry[] }) {
  return (
    <ol>
      {entries.map((entry, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: nothing else tells two entries of one moment apart.
        <li key={index} className="group flex gap-3">
          <span className="flex w-2 flex-none flex-col items-center">
            <span className={classList("mt-1.5 size-2 flex-none rounded-full", DOTS[entry.tone])} />
            <span className="mt-1.5 -mb-0.5 w-px flex-1 bg-line group-last:hidden" />
          </span>
          <div className="min-w-0 flex-1 pb-3">
            <Entry entry={entry} />
          </div>
        </li>
      ))}
    </ol>
  );
}

/**
 * An entry without details gets an empty list, so the map below needs no check of its own.
 */
function Entry({ entry: { title, actor, details = [], link, at } }: { entry: TimelineEntry }) {
  // Null and undefined both take the fallback name here, but the check on `actor` below shows it
  // for null alone.
  const actorName = actor ?? translate("common.activity.unknownActor");
  return (
    <>
      <div className="flex items-baseline gap-2">
        <span className="min-w-0 flex-1 font-medium">{title}</span>
        {actor !== undefined && (
          <span title={actorName} className="max-w-1/2 truncate text-label text-ink-2">
            {actorName}
          </span>
        )}
      </div>
      {details.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two lines of a document can read the same.
        <p key={index} className="wrap-anywhere text-ink-2">
          {line}
        </p>
      ))}
      {link && (
        <PlaceLink to={link.to} {...guideId(link.guide)}>
          {link.label}
        </PlaceLink>
      )}
      <p className="text-label text-ink-3">{formatMoment(at)}</p>
    </>
  );
}

/*
 * Keeps, per user, the list of hidden dashboard cards in storage and in React state. A change goes
 * from the state through an effect into storage, and a window event then tells other users of the
 * hook to read it again.
 */
import { useEffect, useState } from "react";
import { ANALYTICS_CARDS, type AnalyticsCard, DEFAULT_HIDDEN_CARDS } from "#shared/reports/dashboards.ts";
import { readStored, writeStored } from "#ui/lib/stored.ts";
import { readStoredJson } from "#ui/lib/stored-json.ts";

const DASHBOARD_CARDS_KEY_PREFIX = "tobrenk.dashboard-cards.";
const DASHBOARD_CARDS_EVENT = "tobrenk:dashboard-cards";

type Cards = readonly AnalyticsCard[];

/** What someone has hidden, in the order of the cards. */
export function readHiddenCards(userKey: string): Cards {
  const stored = readStoredJson(DASHBOARD_CARDS_KEY_PREFIX + userKey);
  // An empty array is a choice, nothing hidden, and doesn't fall back to the defaults. The filter
  // drops unknown names and duplicates.
  return Array.isArray(stored)
    ? ANALYTICS_CARDS.filter((card) => stored.includes(card))
    : DEFAULT_HIDDEN_CARDS;
}

function keepHiddenCards(userKey: string, hidden: Cards): void {
  const key = DASHBOARD_CARDS_KEY_PREFIX + userKey;
  const text = JSON.stringify(hidden);
  // Stops the round trip: a hook that has just followed the event finds its own list stored and
  // sends no event again.
  if (readStored(key) === text) return;
  writeStored(key, text);
  // Others read the stored list again: where it could not be kept they must not.
  if (readStored(key) === text) {
    window.dispatchEvent(new CustomEvent(DASHBOARD_CARDS_EVENT, { detail: userKey }));
  }
}

/** Which cards a person wants on the dashboard. The menu and an open dashboard keep in step. */
export function useDashboardCardPrefs(userId: string | undefined) {
  const userKey = userId ?? "anonymous";
  const [kept, setKept] = useState(() => ({ userKey, hidden: readHiddenCards(userKey) }));
  // When the user changes, the new one's list is read in the same render; otherwise the effect
  // would store the previous user's list under the new key.
  const hidden = kept.userKey === userKey ? kept.hidden : readHiddenCards(userKey);
  if (kept.userKey !== userKey) setKept({ userKey, hidden });

  useEffect(() => keepHiddenCards(userKey, hidden), [userKey, hidden]);
  useEffect(() => {
    const follow = (event: Event) => {
      if (!(event instanceof CustomEvent) || event.detail !== userKey) return;
      const stored = readHiddenCards(userKey);
      // Keeping the held object when the lists are equal avoids another render.
      setKept((held) => (`${held.hidden}` === `${stored}` ? held : { userKey, hidden: stored }));
    };
    window.addEventListener(DASHBOARD_CARDS_EVENT, follow);
    return () => window.removeEventListener(DASHBOARD_CARDS_EVENT, follow);
  }, [userKey]);

  const isShown = (card: AnalyticsCard) => !hidden.includes(card);
  // Keeps the hidden cards as they are and reverses the toggled one: it joins the list if shown
  // now and leaves it if hidden.
  const toggle = (card: AnalyticsCard) =>
    setKept({
      userKey,
      hidden: ANALYTICS_CARDS.filter((other) => isShown(other) === (other === card)),
    });
  return { hidden, isShown, toggle };
}

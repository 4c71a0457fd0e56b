import { setTimeout as wait } from "node:timers/promises";
import { type Counter, pressControl } from "../../counter.ts";
import { scan, typeByHand } from "../../till.ts";

/** Somebody has called the hands off. */
export class Stopped extends Error {}

export type Hands = ReturnType<typeof hireHands>;
const PATIENCE_MS = 10_000;
const LOOK_EVERY_MS = 40;

/** Hands that can be called off in the middle of their work, and then touch nothing any more. */
export function hireHands(counter: Counter) {
  let isStopped = false;
  const asLongAsWanted =
    <Given extends unknown[], Answer>(act: (...given: Given) => Promise<Answer>) =>
    (...given: Given) => {
      if (isStopped) throw new Stopped();
      return act(...given);
    };
  const read = counter.shownText;

  async function until<Found>(find: () => Promise<Found | null>, what: string, patienceMs = PATIENCE_MS) {
    const end = Date.now() + patienceMs;
    while (Date.now() < end) {
      if (isStopped) throw new Stopped();
      const found = await find();
      if (found) return found;
      await wait(LOOK_EVERY_MS);
    }
    throw new Error(`${what} did not come at ${counter.page.url()}`);
  }
  const see = (what: string | ((shown: string) => boolean), patienceMs?: number) => {
    const isThere = typeof what === "string" ? (shown: string) => shown.includes(what) : what;
    return until(async () => isThere(await read()), String(what), patienceMs);
  };
  const click = async (name: string) => void (await until(() => pressControl(counter.page, name), name));
  const type = asLongAsWanted((text: string) => typeByHand(counter, text));

  return {
    stop: () => {
      isStopped = true;
    },
    read,
    see,
    click,
    type,
    press: asLongAsWanted(counter.press),
    goTo: asLongAsWanted(counter.goTo),
    restart: asLongAsWanted(counter.restart),
    scan: asLongAsWanted((code: string) => scan(counter, code)),
    pause: asLongAsWanted((milliseconds: number) => wait(milliseconds)),
    async signOut() {
      await counter.goTo("/profile");
      await click("Sign out");
      await see("Welcome back");
    },
    async enterPassword(username: string, password: string) {
      await click("Phone/Username/Email");
      await type(username);
      await click("Password");
      await type(password);
      await click("Sign in");
    },
  };
}

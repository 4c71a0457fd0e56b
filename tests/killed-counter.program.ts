import { writeSync } from "node:fs";
import { setTimeout as wait } from "node:timers/promises";
import { seededId } from "#dev/shop-server/seed/ids.ts";
import { STAFF } from "#dev/shop-server/seed/staff.ts";
import { randomFrom } from "./random.ts";
import { startWindowlessCounter } from "./windowless-counter.ts";

// A counter that bills without a pause while it pushes and pulls, until somebody kills it.

const [userDataDir = "", shop = "", seed] = process.argv.slice(2);
const random = randomFrom(Number(seed));
const randomInt = (below: number) => Math.floor(random() * below);
/** Leaves the process at once: what was said is known, whatever happens next. */
const say = (line: string) => writeSync(1, `${line}\n`);

say("up");
const counter = startWindowlessCounter({ userDataDir, shop });
const [owner] = STAFF;
await counter.auth.verifyPin(seededId("person", 0), owner.pin);

async function sell() {
  const items = await counter.db.items({ limit: 5 });
  const customer =
    randomInt(4) === 0
      ? await counter.billing.createOfflineCustomer({ name: "Asha", phone: String(randomInt(1e12)) })
      : null;
  const lines = items.map(({ id }) => ({ itemId: id, quantity: "1" }));
  const { id, number } = await counter.billing.finalizeOffline({ lines, customerId: customer?.id });
  say(`${id} ${number.number}`);
}

for (;;) {
  await sell();
  await wait(randomInt(8));
}

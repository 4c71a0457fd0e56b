/*
 * Plays out days at a shop counter whose computer clock, server clock and steady watch can
 * disagree, and checks which date is printed and when somebody is asked. openComputer and
 * heardFrom simulate time by hand; each start opens a new clock on the same file, as a restart
 * would. What one run learned reaches the next only through that file, so tests await settled
 * before starting again. Hearing no server date after a start stands for an outage.
 */
import { join } from "node:path";
import { expect, test } from "vitest";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { openShopClock } from "./shop-clock.ts";

const DAY = 86_400_000;
const HOUR = DAY / 24;
/**
 * Noon at UTC+05:30, so twelve hours later is the shop's midnight, while the UTC day is still the
 * same.
 */
const NOON = Date.parse("2027-01-01T06:30:00Z");

/** A computer whose clock may be wrong, beside time itself. */
function openComputer() {
  const file = join(testFolder(), "server-time.json");
  let time = NOON;
  let wrongBy = 0;
  return {
    // The watch follows true time and ignores wrongBy, so a changed computer clock can be told
    // from time that has passed.
    start: () => openShopClock({ file, computer: () => time + wrongBy, watch: () => time - NOON }),
    pass: (days: number) => {
      time += days * DAY;
    },
    setWrong: (days: number) => {
      wrongBy = days * DAY;
    },
    serverDate: () => new Date(time).toUTCString(),
  };
}

const dayOf = (clock: () => Date) => clock().toISOString().slice(0, 10);

test.each([3, -3, 400, -400])("a clock that is %d days off dates by the server's, and asks", async (days) => {
  const computer = openComputer();
  computer.setWrong(days);
  const first = computer.start();
  // Before the first answer the clock runs on the computer's time, so the server's date is news;
  // the same date again is not.
  expect(first.hear(computer.serverDate())).toBe(true);
  expect(first.hear(computer.serverDate())).toBe(false);
  expect(dayOf(first)).toBe("2027-01-01");
  expect(first.doubt()).toMatch(/the shop's server 01 Jan 2027.* print 01 Jan 2027/);
  await first.settled();

  // The next morning, without the server.
  computer.pass(1);
  expect(dayOf(computer.start())).toBe("2027-01-02");
  // Somebody sets it right.
  computer.setWrong(0);
  const right = computer.start();
  // Recorded three days behind, a clock that now shows 2 January fits two stories: set right after
  // one day, or still behind after four, which makes it the 5th. At 400 days behind, the second
  // story would need a rest of 401 days, beyond the 31 that are thought likely.
  if (days !== -3) expect([dayOf(right), right.doubt()]).toEqual(["2027-01-02", null]);
  // It may as well be three days behind still, after as many days without a sale.
  else expect(right.twoClocks()).toMatchObject({ computer: "2027-01-02", server: "2027-01-05" });
});

/** Who sells at nine and at eight in the evening, and switches the counter off for the night. */
async function openDay(computer: ReturnType<typeof openComputer>, answer?: "computer" | "server") {
  // Called at noon, it goes back to nine, on to eight in the evening, then to the next noon: -3 +
  // 11 + 16 = 24 hours.
  computer.pass(-3 / 24);
  const clock = computer.start();
  const asked = clock.twoClocks();
  const isAsked = asked !== null && !asked.believed;
  if (isAsked && answer) clock.choose(answer);
  const days = [dayOf(clock)];
  expect(clock.doubt() !== null).toBe(isAsked && !answer);
  clock.dated();
  computer.pass(11 / 24);
  days.push(dayOf(clock));
  clock.dated();
  await clock.settled();
  computer.pass(16 / 24);
  // The set folds equal dates, so a day whose two sales were dated differently would show as an
  // extra entry.
  return [isAsked, ...new Set(days)];
}

test.each([
  ["behind", -1],
  ["ahead", 1],
])(
  "by a clock a day %s, each day of an outage has its own date, also when somebody sets it right",
  async (_, days) => {
    const computer = openComputer();
    computer.setWrong(days);
    const clock = computer.start();
    clock.hear(computer.serverDate());
    clock.choose("server");
    await clock.settled();
    computer.pass(1);
    // Ahead, it may have been set right after a day without sales; once is enough to ask.
    const first = await openDay(computer, "server");
    // A day behind, a corrected clock would read earlier than the server's last answer, so only
    // the old difference fits and nobody is asked. A day ahead, both readings fit.
    expect(first).toEqual([days > 0, "2027-01-02"]);
    for (const day of ["03", "04", "05"])
      expect(await openDay(computer, "server")).toEqual([false, `2027-01-${day}`]);
    computer.setWrong(0);
    // Now the case turns round. Formerly behind, the old difference would make this the 7th, which
    // is also possible, so the question comes. Formerly ahead, it would give the morning of the
    // 5th, before that evening's last sale, and is ruled out.
    expect(await openDay(computer, "computer")).toEqual([days < 0, "2027-01-06"]);
    for (const day of ["07", "08"]) expect(await openDay(computer)).toEqual([false, `2027-01-${day}`]);
  },
);

test("a clock that was a day ahead and has been set right stays right over a day without sales", async () => {
  const computer = openComputer();
  computer.setWrong(1);
  const clock = computer.start();
  clock.hear(computer.serverDate());
  clock.choose("server");
  await clock.settled();
  computer.pass(1);
  expect(await openDay(computer, "server")).toEqual([true, "2027-01-02"]);
  computer.setWrong(0);
  // The sale on this day stores both clocks as equal. Without that, the old lead of a day would
  // fit again after the day without sales, and the 5th would be dated the 4th.
  expect(await openDay(computer)).toEqual([false, "2027-01-03"]);
  computer.pass(1);
  expect(dayOf(computer.start())).toBe("2027-01-05");
});

test("a clock that somebody sets while the counter runs changes no date", async () => {
  const computer = openComputer();
  const clock = computer.start();
  clock.hear(computer.serverDate());
  await clock.settled();
  expect(clock.doubt()).toBeNull();
  computer.setWrong(31);
  // Once the server has been heard, time is its answer plus what the watch has counted, so the
  // computer's clock has no say.
  expect(dayOf(clock)).toBe("2027-01-01");
  expect(clock.doubt()).toContain("This computer's clock says 01 Feb 2027, the shop's server 01 Jan 2027.");
});

test.each([
  ["ahead", 30, "2027-02-01"],
  // The battery of the clock was dead: time has not stood still since.
  ["behind", -3000, "2027-01-01"],
])("a clock that has jumped %s while the counter was off is asked about", async (_, days, shown) => {
  const computer = openComputer();
  const first = computer.start();
  first.hear(computer.serverDate());
  await first.settled();
  computer.pass(1);
  computer.setWrong(days);
  const clock = computer.start();
  // Thirty days ahead is a possible rest, so the computer's date is taken and then doubted. A
  // clock that reads earlier than the server's last answer is impossible, and time goes on from
  // that answer instead.
  expect(dayOf(clock)).toBe(shown);
  expect(clock.doubt()).toContain("01 Jan 2027");
  clock.hear(computer.serverDate());
  await clock.settled();
  expect(dayOf(clock)).toBe("2027-01-02");
});

test("a clock that is set while the server is away is asked about as soon as it shows another day", async () => {
  const computer = openComputer();
  const first = computer.start();
  first.hear(computer.serverDate());
  await first.settled();
  const clock = computer.start();
  // Six hours more is still 1 January at the shop; thirty hours more is the 2nd.
  computer.setWrong(0.25);
  expect(clock.doubt()).toBeNull();
  computer.setWrong(1.25);
  expect(clock.doubt()).toContain(
    "This computer's clock says 02 Jan 2027, and the shop's server last answered",
  );
  // Nobody has touched it, and the shop was closed for a day.
  computer.setWrong(0);
  // Exactly one day since the last known moment is still within what passes without a question.
  computer.pass(1);
  expect(computer.start().doubt()).toBeNull();
});

test("in a long outage the day is asked about once, and again after a clock that somebody has set", async () => {
  const computer = openComputer();
  const first = computer.start();
  first.hear(computer.serverDate());
  await first.settled();
  // Thirty hours is more than the one day allowed, so the first morning asks. Each dated document
  // then becomes the last known moment, and the following mornings are only a day away from it.
  computer.pass(1.25);
  for (const [morning, asks] of [true, false, false].entries()) {
    const clock = computer.start();
    expect([morning, clock.doubt() !== null]).toEqual([morning, asks]);
    clock.dated();
    await clock.settled();
    computer.pass(1);
  }
  computer.setWrong(2);
  expect(computer.start().doubt()).toContain("01 Jan 2027");
  // Set right again, it is believed, though a document was dated ahead of it.
  const wrong = computer.start();
  wrong.dated();
  await wrong.settled();
  computer.setWrong(0);
  const right = computer.start();
  // The document dated two days ahead lies after now and is left out of the last known moment.
  // That falls back to the server's answer of 1 January, more than a day ago, so the question
  // comes too.
  expect([dayOf(right), right.doubt() !== null]).toEqual(["2027-01-05", true]);
});

/** Both clocks, as far off as that; the shop's day is the first of January. */
async function heardFrom(server: number, computer = 0, time = NOON, shownDay?: (time: number) => string) {
  const file = join(testFolder(), "server-time.json");
  const start = () =>
    openShopClock({ file, computer: () => time + computer, watch: () => time - NOON, shownDay });
  const clock = start();
  clock.hear(new Date(time + server).toUTCString());
  await clock.settled();
  const pass = (hours: number) => {
    time += hours * HOUR;
  };
  return { clock, start, pass };
}

// A question needs both a gap of at least an hour and two different days: five hours on one day
// fails the second, half an hour across midnight the first. 2557 days are the seven years back to
// 2020, with two leap days.
test.each([
  ["five hours off, on the same day", 5 * HOUR, 0, null],
  ["twelve hours off, and a day", 12 * HOUR, 0, { computer: "2027-01-01", server: "2027-01-02" }],
  ["half an hour off at midnight", HOUR / 2, 11.75 * HOUR, null],
  ["at the date on which a battery begins", -2557 * DAY, 0, { computer: "2027-01-01", server: "2020-01-01" }],
])("a server's clock that is %s", async (_, wrongBy, later, asked) => {
  const { clock } = await heardFrom(wrongBy, 0, NOON + later);
  expect(clock.twoClocks()).toEqual(asked && { ...asked, serverAheadMs: wrongBy });
});

test("where only the computer's time zone is wrong, nobody is asked", async () => {
  // The clocks agree on the moment, and the gap is checked before any days are compared.
  const { clock } = await heardFrom(0, 0, NOON, () => "2026-12-31");
  expect([clock.twoClocks(), dayOf(clock)]).toEqual([null, "2027-01-01"]);
});

test.each([
  ["computer", "2027-01-01", "2027-01-02"],
  ["server", "2020-01-01", "2020-01-02"],
] as const)(
  "the clock of the %s holds over midnight and a restart, until one is set",
  async (name, day, next) => {
    const { clock, start, pass } = await heardFrom(-2557 * DAY);
    clock.choose(name);
    expect([dayOf(clock), clock.twoClocks()?.believed]).toEqual([day, name]);
    await clock.settled();
    pass(24);
    for (const later of [clock, start()]) expect([dayOf(later), later.doubt()]).toEqual([next, null]);
    // The server's has been set, and is a day behind now.
    clock.hear(new Date(NOON).toUTCString());
    // An answer holds only while the gap stays within an hour of the one it was given for. That
    // was 2557 days and is now one, so neither clock is believed any more.
    expect(clock.twoClocks()).toEqual({ computer: "2027-01-02", server: "2027-01-01", serverAheadMs: -DAY });
    await clock.settled();
  },
);

test("a server's clock that has jumped ahead ages nothing at the next start, until somebody believes it", async () => {
  const { clock, start } = await heardFrom(10 * DAY);
  // Opens a new clock for each reading, because the starting point of steady time is fixed when a
  // clock opens.
  const steadyDay = () => start().steady().toISOString().slice(0, 10);
  expect(steadyDay()).toBe("2027-01-01");
  clock.choose("server");
  await clock.settled();
  expect(steadyDay()).toBe("2027-01-11");
});

test("small differences and a late answer are no other time", async () => {
  const computer = openComputer();
  const clock = computer.start();
  clock.hear(computer.serverDate());
  // Two seconds is within the slack of three, so the earlier answer stays the base and the time
  // does not step back.
  expect(clock.hear(new Date(NOON - 2_000).toUTCString())).toBe(false);
  expect(clock().getTime()).toBe(NOON);
  expect(clock.hear("no date")).toBe(false);
  await clock.settled();
});

import { onTestFinished, test } from "vitest";
import { STAFF } from "#dev/shop-server/seed/staff.ts";
import { type Counter, startCounter } from "./counter.ts";

const [owner, manager] = STAFF;

async function openCounter(): Promise<Counter> {
  const counter = await startCounter();
  onTestFinished(counter.close);
  return counter;
}

/** Chooses a name from the counter's own list and types that person's PIN. */
async function signInByPin(counter: Counter, { name, pin }: (typeof STAFF)[number]) {
  await counter.see("Who's at the counter?");
  await counter.click(name);
  await counter.see("Enter your PIN");
  await counter.type(pin);
  await counter.press("Enter");
}

test("a wrong password is told at once, the right one opens the shop", async () => {
  const counter = await openCounter();
  await counter.see("Welcome back");
  await counter.type("owner");
  await counter.press("Enter");
  await counter.type("not-the-password");
  await counter.press("Enter");
  await counter.press("Enter");
  await counter.see("4 attempts remaining before lockout.");
  // The wrong password is still in the field, with the cursor behind it.
  await counter.press("Control+a");
  await counter.type("practice-shop");
  await counter.press("Enter");
  await counter.press("Enter");
  await counter.see("Activate this counter");
  await counter.see(`Signed in as ${owner.name}`);
});

test("a one-time code opens the shop too", async () => {
  const counter = await openCounter();
  await counter.click("Sign in with OTP");
  await counter.type("6000000002");
  await counter.press("Enter");
  await counter.see("Code sent to");
  await counter.type(counter.shop.codes.get("+916000000002") ?? "no code came");
  await counter.press("Enter");
  await counter.press("Enter");
  await counter.see(`Signed in as ${manager.name}`);
});

test("the counter opens by PIN while the server is away, and that person stays signed in", async () => {
  const counter = await openCounter();
  await counter.open("owner");
  await counter.stopServer();
  await counter.restart();
  await signInByPin(counter, owner);
  await counter.see("Dashboard");

  await counter.startServer();
  await counter.goTo("/profile");
  await counter.see(owner.name);
});

test("who signs out while the server is away is not signed in when it returns", async () => {
  const counter = await openCounter();
  await counter.open("owner");
  await counter.goTo("/profile");
  await counter.see(owner.name);
  await counter.stopServer();
  await counter.click("Sign out");
  await counter.see("Who's at the counter?");

  await counter.startServer();
  await counter.goTo("/billing");
  await counter.see("Welcome back");
});

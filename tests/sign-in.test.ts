import { onTestFinished, test } from "vitest";
import { STAFF } from "#dev/shop-server/seed/staff.ts";
import { type Counter, startCounter } from "./counter.ts";
import { typeByHand } from "./till.ts";

const [owner, manager] = STAFF;

async function openCounter(): Promise<Counter> {
  const counter = await startCounter();
  onTestFinished(counter.close);
  return counter;
}

test("the shop opens by password, after a wrong one, and by one-time code", async () => {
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
  await counter.see(`Signed in as ${owner.name}`);

  await counter.click("Sign in as a different user");
  await counter.click("Sign in with OTP");
  await typeByHand(counter, "6000000002");
  await counter.press("Enter");
  await counter.see("Code sent to");
  await typeByHand(counter, counter.shop.codes.get("+916000000002") ?? "no code came");
  await counter.press("Enter");
  await counter.press("Enter");
  await counter.see(`Signed in as ${manager.name}`);
});

test("the counter opens by PIN while the server is away, and a sign-out then holds when it returns", async () => {
  const counter = await openCounter();
  await counter.open(owner.username);
  await counter.stopServer();
  await counter.restart();
  await counter.see("Who's at the counter?");
  await counter.click(owner.name);
  await counter.see("Enter your PIN");
  await typeByHand(counter, owner.pin);
  await counter.press("Enter");
  await counter.see("Dashboard");

  await counter.startServer();
  await counter.goTo("/profile");
  await counter.see(owner.name);

  await counter.stopServer();
  await counter.click("Sign out");
  await counter.see("Who's at the counter?");
  await counter.startServer();
  await counter.goTo("/billing");
  await counter.see("Welcome back");
});

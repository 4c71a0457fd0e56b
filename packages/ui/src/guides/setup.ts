import { type GuideRow, guide, guidesOf } from "./registry.ts";

/** A counter without a server, a server without an owner, and a version that is too old. */
export const setupGuides: GuideRow[] = [
  ...guidesOf("setup.server", [
    ["search-again", "button", "Search again", "Looks for shop servers on this network once more."],
    ["use", "button", "Use this server", "Makes this counter work with that server from now on."],
    ["code-input", "input", "Pairing code", "The code that the server PC shows in Settings → About."],
    ["connect", "button", "Connect", "Finds the server behind the code and uses it."],
    ["confirm", "button", "It is our server", "Confirms the new server: what waits on this counter is then sent there."],
  ]),
  ...guidesOf("setup.approve", [
    ["keypad", "panel", "PIN keypad", "Takes the PIN of somebody who may manage the shop, before the counter works with another server."],
    ["password", "input", "Password", "The password with which somebody who may manage the shop last signed in at this counter."],
    ["submit", "button", "Approve", "Lets the counter check the password that was typed."],
  ]),
  ...guidesOf("setup.upgrade", [
    ["panel", "panel", "Update needed", "The shop's server no longer works with this version. Nothing that was entered is lost."],
    ["restart", "button", "Update now", "Fetches the new version and opens the application again."],
    ["download", "nav", "Download the latest version", "Opens the page with the newest version in your browser."],
  ]),
  ...guidesOf({ id: "first-run.owner", module: "firstRun" }, [
    ["panel", "panel", "Create the owner account", "The owner's account is created once. Staff are added later in the users settings."],
    ["shop-name-input", "input", "Shop name", "The name that is printed on your bills."],
    ["name-input", "input", "Your name", "The owner's own name."],
    ["username-input", "input", "Username", "3 to 30 letters, digits, dots or underscores."],
    ["password-input", "input", "Password", "The owner signs in with it on every counter."],
    ["confirm-input", "input", "Confirm password", "The same password once more."],
    ["create-btn", "button", "Create account", "Creates the account, then shows the recovery code."],
  ]),
  ...guidesOf({ id: "first-run.recovery", module: "firstRun" }, [
    ["panel", "panel", "Recovery code", "The recovery code is shown this once."],
    ["code", "panel", "Recovery code", "Whoever holds this code can reset the owner's password. Keep it safe."],
    ["print-btn", "button", "Print", "Keeps the code on paper."],
    ["kept-checkbox", "input", "I have written it down", "Tick this when the code is kept: it is not shown again."],
    ["done-btn", "button", "Go to sign in", "Ends the set-up and opens the sign-in form."],
  ]),
  ...guidesOf({ id: "first-run.counter", module: "firstRun" }, [
    ["panel", "panel", "Shop not set up yet", "Finish the set-up on the server computer first."],
    ["retry-btn", "button", "Check again", "Asks the server again whether the shop is set up."],
  ]),
  guide("first-run.shared.back-btn", "button", "Back", "Goes back without changing anything.", {
    module: "firstRun",
  }),
  ...guidesOf({ id: "first-run.recover", module: "firstRun" }, [
    ["panel", "panel", "Reset the owner's password", "The recovery code opens the way to a new password for the owner."],
    ["code-input", "input", "Recovery code", "The code that was shown when the shop was set up."],
    ["password-input", "input", "New password", "The owner's new password."],
    ["confirm-input", "input", "Confirm password", "The same password once more."],
    ["submit-btn", "button", "Reset password", "Saves the new password and shows a new recovery code."],
  ]),
];

/*
 * Describes signing out, the password and email forms and the prompt to set a password. The rows
 * come in groups by the beginning of their ids, and the spread joins them into one flat list. Most
 * ids begin with "account", yet every row is filed under the module "profile".
 */
import { type GuideRow, guide, guidesOf } from "./registry.ts";

/**
 * The place must name module and screen, since "account.email" would otherwise give the module
 * "account" and the screen "email". Three groups have a "save-btn"; the middle part keeps
 * "account.password.save-btn", "account.email.save-btn" and "account.prompt.save-btn" distinct.
 * The sign-out row needs no place, because its id already yields "profile" and "my-profile".
 */
export const profileGuides: GuideRow[] = [
  guide("profile.my-profile.sign-out-btn", "button", "Sign out", "Ends your session on this counter."),
  ...guidesOf({ id: "account.security", module: "profile", screen: "my-profile" }, [
    ["password-btn", "button", "Set or change password", "A password is optional: a one-time code signs you in as well."],
    ["email-btn", "button", "Add or change email", "The address is not verified. It is used for receipts and recovery."],
  ]),
  ...guidesOf({ id: "account.password", module: "profile", screen: "my-profile" }, [
    ["current-input", "input", "Current password", "The password that you sign in with now."],
    ["new-input", "input", "New password", "At least 8 characters."],
    ["confirm-input", "input", "Confirm new password", "The same password once more."],
    ["forgot-link", "button", "Reset it with an OTP", "A code to your mobile number takes the place of the current password."],
    ["save-btn", "button", "Save password", "Saves the new password. Sign in with it from now on."],
    ["send-otp-btn", "button", "Send code", "Sends a six-digit code to your registered mobile number."],
    ["use-current-btn", "button", "Use current password instead", "Goes back to changing the password with the current one."],
  ]),
  ...guidesOf({ id: "account.email", module: "profile", screen: "my-profile" }, [
    ["input", "input", "Email address", "Used for receipts and recovery. Your mobile stays your sign-in identity."],
    ["save-btn", "button", "Save email", "Saves the address without a verification."],
  ]),
  ...guidesOf({ id: "account.prompt", module: "profile", screen: "set-password-prompt" }, [
    ["save-btn", "button", "Set password and continue", "Saves the password. Next time you can sign in without a code."],
    ["skip-btn", "button", "Skip for now", "You can set a password later in your profile."],
  ]),
];

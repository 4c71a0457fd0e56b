import { type GuideRow, guide } from "./registry.ts";

const PROFILE = { module: "profile", screen: "my-profile" };
const PROMPT = { module: "profile", screen: "set-password-prompt" };

export const profileGuides: GuideRow[] = [
  guide("profile.my-profile.sign-out-btn", "button", "Sign out", "Ends your session on this counter."),
  guide(
    "account.security.password-btn",
    "button",
    "Set or change password",
    "A password is optional: a one-time code signs you in as well.",
    PROFILE,
  ),
  guide(
    "account.security.email-btn",
    "button",
    "Add or change email",
    "The address is not verified. It is used for receipts and recovery.",
    PROFILE,
  ),
  guide(
    "account.password.current-input",
    "input",
    "Current password",
    "The password that you sign in with now.",
    PROFILE,
  ),
  guide("account.password.new-input", "input", "New password", "At least 8 characters.", PROFILE),
  guide(
    "account.password.confirm-input",
    "input",
    "Confirm new password",
    "The same password once more.",
    PROFILE,
  ),
  guide(
    "account.password.forgot-link",
    "button",
    "Reset it with an OTP",
    "A code to your mobile number takes the place of the current password.",
    PROFILE,
  ),
  guide(
    "account.password.save-btn",
    "button",
    "Save password",
    "Saves the new password. Sign in with it from now on.",
    PROFILE,
  ),
  guide(
    "account.email.input",
    "input",
    "Email address",
    "Used for receipts and recovery. Your mobile stays your sign-in identity.",
    PROFILE,
  ),
  guide(
    "account.email.save-btn",
    "button",
    "Save email",
    "Saves the address without a verification.",
    PROFILE,
  ),
  guide(
    "account.password.send-otp-btn",
    "button",
    "Send code",
    "Sends a six-digit code to your registered mobile number.",
    PROFILE,
  ),
  guide(
    "account.password.use-current-btn",
    "button",
    "Use current password instead",
    "Goes back to changing the password with the current one.",
    PROFILE,
  ),
  guide(
    "account.prompt.save-btn",
    "button",
    "Set password and continue",
    "Saves the password. Next time you can sign in without a code.",
    PROMPT,
  ),
  guide(
    "account.prompt.skip-btn",
    "button",
    "Skip for now",
    "You can set a password later in your profile.",
    PROMPT,
  ),
];

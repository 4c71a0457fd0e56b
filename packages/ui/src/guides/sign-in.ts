import { type GuideRow, guide, guidesOf } from "./registry.ts";

/** Sign-in, sign-up, and the counter's own sign-in by PIN. */
export const signInGuides: GuideRow[] = [
  ...guidesOf("auth.login", [
    ["phone-input", "input", "Mobile number", "The ten digits of the number that your account uses. The code is sent there."],
    ["send-otp-btn", "button", "Send OTP", "Sends a six-digit code to the mobile number."],
    ["verify-otp-btn", "button", "Verify & sign in", "Checks the six-digit code and signs you in."],
    ["resend-otp-btn", "button", "Resend code", "Sends another code, half a minute after the last one. Only the newest code works."],
    ["create-shop-link", "button", "Create your shop", "No account uses what you typed. Create one to start a shop or to accept an invitation."],
    ["change-number-btn", "button", "Change number", "Goes back to the mobile number, so that you can correct it."],
    ["mode-switch-btn", "button", "Switch sign-in method", "Changes between signing in with a password and with a one-time code."],
    ["identifier-input", "input", "Phone/Username/Email", "Any of the three that your account has."],
    ["password-input", "input", "Password", "Your password. Capital and small letters count."],
    ["sign-in-btn", "button", "Sign in", "Signs you in and opens your first screen."],
    ["create-account-link", "nav", "Create your shop", "Opens the form for a new account and its shop."],
    ["forgot-password-btn", "button", "Forgot password?", "Sets a new password after proving who you are."],
    ["lock-try-again-btn", "button", "Try again", "Returns to the sign-in form. The lock clears by itself when the timer ends."],
    ["contact-support-link", "button", "Contact support", "Calls support when you cannot wait for the lock to clear."],
  ]),
  ...guidesOf("auth.signup", [
    ["name-input", "input", "Your name", "The name that your staff and your bills show for you."],
    ["shop-name-input", "input", "Shop name", "The name that is printed on your bills. You can change it later."],
    ["phone-input", "input", "Mobile number", "Your own number. You sign in with it, and it gets a code now."],
    ["consent-checkbox", "input", "Terms consent", "An account needs your agreement to the terms and the privacy policy."],
    ["terms-link", "button", "Terms of Service", "Opens the terms in your browser."],
    ["privacy-link", "button", "Privacy Policy", "Opens the privacy policy in your browser."],
    ["send-otp-btn", "button", "Send OTP", "Creates the account and sends a six-digit code to its number."],
    ["verify-otp-btn", "button", "Verify & create shop", "Checks the six-digit code and goes on to your shop."],
    ["change-number-btn", "button", "Change number", "Goes back to your details; what you typed is still there."],
    ["sign-in-link", "nav", "Sign in", "Opens the sign-in form for an account that exists."],
    ["join-shop-btn", "button", "Join", "Makes you a member of the shop that invited you. No new shop is created."],
    ["create-shop-btn", "button", "Open my shop", "Opens the shop that you named, with you as its owner."],
  ]),
  ...guidesOf("auth.join", [
    ["consent-checkbox", "input", "Terms consent", "Joining a shop needs your agreement to the terms and the privacy policy."],
    ["terms-link", "button", "Terms of Service", "Opens the terms in your browser."],
    ["privacy-link", "button", "Privacy Policy", "Opens the privacy policy in your browser."],
  ]),
  ...guidesOf("auth.create-shop", [
    ["shop-name-input", "input", "Shop name", "The name that is printed on your bills. You can change it later."],
    ["create-btn", "button", "Create shop", "Creates the shop and opens it."],
  ]),
  guide("auth.shell.theme-toggle", "button", "Theme toggle", "Changes between light and dark. This computer remembers it."),
  ...guidesOf({ id: "auth.reset", screen: "reset-password" }, [
    ["phone-input", "input", "Registered mobile", "The number that your account uses. The code is sent there."],
    ["send-code-btn", "button", "Send code", "Sends the six-digit code that a new password needs."],
    ["submit-btn", "button", "Save new password", "Saves the new password. Sign in with it afterwards."],
    ["back-btn", "button", "Back to sign in", "Leaves the password as it is."],
  ]),
  ...guidesOf("auth.counter-sign-in", [
    ["staff-row", "button", "Your name", "Choose yourself, then type your PIN. A name without a PIN cannot sign in here."],
    ["keypad", "input", "PIN keypad", "Type your PIN here or on the keyboard. A lock after wrong tries clears by itself."],
    ["not-you", "button", "Not you?", "Goes back to the list of names."],
    ["choose-other", "button", "Choose someone else", "Another member of staff can sign in while one is locked. The lock clears by itself."],
    ["stale-retry", "button", "Try again", "Connect the counter first: it then takes PINs again. Unsent bills are kept."],
  ]),
  ...guidesOf("auth.counter-pin-setup", [
    ["keypad", "input", "Choose a counter PIN", "Your own PIN for the days on which the internet is down. You type it twice."],
    ["error", "panel", "Why that PIN was refused", "Repeated digits and runs are too easy to guess."],
  ]),
];

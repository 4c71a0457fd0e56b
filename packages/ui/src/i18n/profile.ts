/** Profile screen. */
export const profile = {
  notSet: "Not set",
  account: "Account",
  signedInByPin: "You signed in with your PIN. Sign in with your password to see your phone number and change how you sign in.",
};

/** Profile screen. */
export const profile = {
  title: "My Profile",
  notSet: "Not set",
  account: "Account",
  name: "Name",
  phone: "Phone",
  username: "Username",
  signOut: "Sign out",
  signedInByPin: "You signed in with your PIN. Sign in with your password to see your phone number and change how you sign in.",
};

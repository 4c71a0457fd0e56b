/** Profile screen. */
export const profile = {
  title: "My Profile",
  notSet: "Not set",
  account: "Account",
  name: "Name",
  phone: "Phone",
  username: "Username",
  signOut: "Sign out",
};

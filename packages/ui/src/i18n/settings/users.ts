/**
 * Holds the texts for managing users, roles and sign-in rules. Words in braces are the names that
 * `fillPlaceholders` looks up in the values it is given: "{n} days ago" with `n` 3 becomes "3 days
 * ago", and a name that is not given stays on the screen with its braces. Renaming a placeholder
 * here therefore means renaming it where the value is passed. Singular and plural are separate
 * entries, such as `hour` and `hours`, and the caller picks one; `minutes` reads the same for
 * every count. `usernameHint` and `usernameInvalid` state one rule, so they have to change
 * together.
 */
export const usersSettings = {
  tab_people: "Users",
  tab_roles: "Roles & Permissions",
  tab_login: "Login & Security",
  local: {
    addSub:
      "They sign in on this shop’s computers with this username and password. Tell them both; they can change the password later.",
    usernameHint: "3–30 letters, numbers, dots or underscores",
    usernameInvalid: "Use 3–30 letters, numbers, dots or underscores",
    setPasswordSub: "For {name}. They will be signed out everywhere and sign in again with the new password.",
  },
  lastActive: {
    minutes: "{n} min ago",
    hour: "{n} hour ago",
    hours: "{n} hours ago",
    day: "{n} day ago",
    days: "{n} days ago",
  },
  drawer: {
    nameRequired: "Enter this person’s name",
    phoneRequired: "Enter a mobile number",
    phoneInvalid: "Enter a 10-digit mobile number",
    emailInvalid: "Enter a valid email address",
    branchHint: "Where this role applies. All branches includes branches added later.",
    removeBody:
      "{name} will lose access now. Their past bills and entries will stay on record. This cannot be undone.",
    revokeBody: "The invitation to {name} will be cancelled. You can invite them again later.",
    login_default: "Use business default",
    login_password: "Username + Password",
    login_otp: "Mobile OTP",
    login_pin: "Counter PIN",
  },
  roles: {
    nameRequired: "Give this role a name",
    nameTaken: "A role with this name already exists",
    deleteBlockedUserOne: "This role is assigned to {n} user. Move them to another role before deleting it.",
    deleteBlockedUserMany:
      "This role is assigned to {n} users. Move them to another role before deleting it.",
    deleteBlockedInviteMany:
      "This role is assigned to {n} pending invitations. Revoke them, or invite those people under a different role, before deleting it.",
    lockNote:
      "Built-in role. Permissions can't be edited. Duplicate it to create a custom role you can change.",
    copySuffix: "(copy)",
    toggleModule: "All {module} permissions",
  },
  login: {
    pinLoginDesc: "Cashiers switch accounts with a short PIN.",
    sessionTimeoutDesc: "Lock the screen after this many idle minutes.",
    offlineAccessDesc: "Counters keep billing without internet. Off erases their local copy.",
    strongPasswordsDesc: "At least 8 characters, letters and numbers.",
    twoStepDesc: "Owners and managers also enter an OTP.",
  },
  filter: {
    all: "All",
  },
  perms: {
    other: "Other",
  },
};

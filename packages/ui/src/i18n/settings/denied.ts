/**
 * Shown in place of settings that the user has no access to.
 */
export const deniedSettings = {
  note: "Ask an owner or manager for access.",
  title: "Settings unavailable",
};

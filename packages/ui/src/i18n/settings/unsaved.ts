/**
 * Texts of the prompt before edits are dropped; `bodyOf` expects {whose}.
 */
export const unsavedSettings = {
  title: "Leave without saving?",
  body: "Your unsaved changes will be lost.",
  bodyOf: "{whose} has unfinished work on this screen. It will be lost.",
  leave: "Leave without saving",
  stay: "Keep editing",
};

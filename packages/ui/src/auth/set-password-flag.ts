const SET_PASSWORD_FLAG_KEY = "tobrenk.promptSetPassword";

/** Session storage may be closed to the page; the question is then not asked. */
function ignoringFailure<Answer>(use: () => Answer): Answer | undefined {
  try {
    return use();
  } catch {
    return undefined;
  }
}

export const requestSetPasswordPrompt = () =>
  ignoringFailure(() => sessionStorage.setItem(SET_PASSWORD_FLAG_KEY, "1"));

export const isSetPasswordPromptRequested = () =>
  ignoringFailure(() => sessionStorage.getItem(SET_PASSWORD_FLAG_KEY)) === "1";

export const clearSetPasswordPrompt = () =>
  ignoringFailure(() => sessionStorage.removeItem(SET_PASSWORD_FLAG_KEY));

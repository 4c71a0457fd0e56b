import { errorText } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.ts";

/**
 * Sends a photo until it has arrived, or until someone does without it: then the answer is null. `done` says what is
 * saved all the same.
 */
export async function sendPhoto<Answer>(send: () => Promise<Answer>, done?: string): Promise<Answer | null> {
  for (;;) {
    try {
      return await send();
    } catch (error) {
      const choice = await ask({
        title: translate("inventory.form.photoFailed.title"),
        text: [done, errorText(error)].filter(Boolean).join(". "),
        choices: [
          { id: "without", label: translate("inventory.form.photoFailed.without") },
          { id: "again", label: translate("inventory.form.photoFailed.again") },
        ],
      });
      if (choice !== "again") return null;
    }
  }
}

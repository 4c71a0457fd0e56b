/*
 * Opens the profile screen in a real browser page with canned server answers. One test walks the
 * whole reset of a forgotten password, with focus checked at the steps and a first code that is
 * refused; the other signs in by PIN and looks at what the screen leaves unsaid.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { openFrame } from "#ui/frame/test-frame.tsx";
import { counterAuth, pinSession, Refused, signedIn } from "#ui/testing/test-page.tsx";
import { ProfileScreen } from "./profile-screen.tsx";

const screens = { "/profile": ProfileScreen };
const user = { ...signedIn.user, phone: "+919800000001", hasPassword: true };

test("a forgotten password is set anew by keyboard, with a code to the registered mobile", async () => {
  const saved: unknown[] = [];
  const { screen } = await openFrame("/profile", {
    screens,
    answers: {
      "GET /api/v1/me": { ...signedIn, user },
      "POST /api/v1/auth/password-reset/request-otp": { otpSent: true },
      "POST /api/v1/auth/password-reset": (body) => {
        // The body is kept before the count is read: the first save makes the length 1 and is
        // refused, the second makes it 2 and passes.
        saved.push(body);
        return saved.length > 1 ? { ok: true } : new Refused(400, "INVALID_OTP");
      },
    },
  });
  await userEvent.click(screen.getByRole("button", { name: "Change password" }));
  await expect.element(screen.getByLabelText("Current password")).toHaveFocus();
  // What is typed blind goes from field to field; back from the next one lies what is for a forgotten password.
  await userEvent.keyboard("{Tab}");
  await expect.element(screen.getByLabelText(/^New password/)).toHaveFocus();
  await userEvent.keyboard("{Shift>}{Tab}{/Shift}{Enter}");
  await expect.element(screen.getByRole("button", { name: "Send code" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByLabelText("Enter the code 1")).toHaveFocus();
  await userEvent.keyboard("111111");
  await screen.getByLabelText(/^New password/).fill("longer-than-8");
  await screen.getByLabelText("Confirm new password").fill("longer-than-8");
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  await expect.element(screen.getByRole("alert")).toBeVisible();
  // The refusal has to lead back to the code, not to the password fields, so that the next digits
  // can be typed at once.
  await expect.element(screen.getByLabelText("Enter the code 1")).toHaveFocus();
  await userEvent.keyboard("222222");
  // Typing the new code is enough to clear the error; no submit has happened in between.
  await expect.element(screen.getByRole("alert")).not.toBeInTheDocument();
  await userEvent.click(screen.getByRole("button", { name: "Save" }));
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  // The last body carries the second code with the password typed before the refusal, which shows
  // that the password fields kept their text.
  expect(saved.at(-1)).toEqual({ phone: user.phone, otp: "222222", newPassword: "longer-than-8" });
});

test("after a sign-in by PIN nothing is claimed that the counter does not know", async () => {
  const auth = { ...counterAuth, localSession: () => Promise.resolve(pinSession) };
  const { screen } = await openFrame("/profile", { screens, platform: { auth } });
  await expect.element(screen.getByText(/^You signed in with your PIN/)).toBeVisible();
  // `query` does not wait, so this holds only because the line above has waited for the screen to
  // be drawn.
  expect(screen.getByText("Not set").query()).toBeNull();
});

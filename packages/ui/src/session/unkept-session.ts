import { authApi } from "#ui/api/auth-client.ts";
import { readStored, writeStored } from "#ui/lib/stored.ts";

const UNKEPT = "tobrenk.session.unkept";

/** Whether the person who signs in now stays signed in when the application is started again. */
export function keepSession(isKept: boolean): void {
  writeStored(UNKEPT, isKept ? "" : "1");
  try {
    // Lasts as long as the window: a page that only loads again goes on.
    sessionStorage.setItem(UNKEPT, "1");
  } catch {
    // The next load of the page then asks for the password.
  }
}

function hasStartedAnew(): boolean {
  try {
    return sessionStorage.getItem(UNKEPT) === null;
  } catch {
    return true;
  }
}

export async function endUnkeptSession(): Promise<void> {
  if (readStored(UNKEPT) !== "1" || !hasStartedAnew()) return;
  // It holds at this counter at once, whether the server hears of it or not.
  await authApi.signOut().catch(() => {});
  writeStored(UNKEPT, "");
}

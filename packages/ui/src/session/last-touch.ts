import { authApi } from "#ui/api/auth-client.ts";
import { api } from "#ui/api/endpoints.ts";
import { isApiUnreachable } from "#ui/api/errors.ts";
import { readStored, writeStored } from "#ui/lib/stored.ts";
import type { Platform } from "#ui/platform/platform.ts";

const TOUCHED = "tobrenk.session.touched";
const KEPT_EVERY_MS = 30_000;
const HOUR_MS = 3_600_000;

/** When the counter was last touched, and until when its person stays signed in after that. */
function readTouch() {
  const [touchedAt = 0, endsAt = 0] = readStored(TOUCHED)?.split(" ").map(Number) ?? [];
  return { touchedAt, endsAt };
}

/** For the next start. `allowedMs` 0: whoever is signed in stays so. */
export function keepTouch(allowedMs: number): void {
  const now = Date.now();
  const { touchedAt, endsAt } = readTouch();
  const isKept = Math.abs(now - touchedAt) < KEPT_EVERY_MS && endsAt - touchedAt === allowedMs;
  if (allowedMs <= 0) writeStored(TOUCHED, null);
  else if (!isKept) writeStored(TOUCHED, `${now} ${now + allowedMs}`);
}

function wasLeft(): boolean {
  const { touchedAt, endsAt } = readTouch();
  // The computer's clock may have been set back since.
  return endsAt > 0 && (Date.now() > endsAt || touchedAt - Date.now() > HOUR_MS);
}

/** As this page began. */
let isOver = wasLeft();

/** Whoever closed the counter and went home is not signed in for whoever starts it; unless nobody could sign in then. */
export async function endLeftSession({ auth }: Pick<Platform, "auth">): Promise<void> {
  if (!isOver) return;
  isOver = false;
  const hasPins = async () => auth.supported && (await auth.listUsers()).some(({ hasPin }) => hasPin);
  const isInReach = () =>
    api.me.get().then(
      () => true,
      (error) => !isApiUnreachable(error),
    );
  // It holds at this counter at once, whether the server hears of it or not.
  if ((await hasPins()) || (await isInReach())) await authApi.signOut().catch(() => {});
}

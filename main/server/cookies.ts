import { mkdirSync, readFileSync, rmSync } from "node:fs";
import { dirname } from "node:path";
import { z } from "zod";
import { inTurn } from "#main/sync/in-turn.ts";
import { replaceFile } from "#shell/replace-file.ts";
import type { SecretBox } from "#shell/types.ts";

const StoredCookieSchema = z.object({
  name: z.string(),
  value: z.string(),
  path: z.string(),
  secure: z.boolean(),
  httpOnly: z.boolean(),
  /** Whole seconds since the epoch; without it the cookie ends with this run. */
  expirationDate: z.number().optional(),
});
type StoredCookie = z.infer<typeof StoredCookieSchema>;
type ParsedCookie = StoredCookie & { expired: boolean };

const CookieFileSchema = z.record(z.string(), z.array(StoredCookieSchema));

function splitPair(text: string): [string, string] {
  const equals = text.indexOf("=");
  if (equals < 0) return [text.trim(), ""];
  return [text.slice(0, equals).trim(), text.slice(equals + 1).trim()];
}

export function parseSetCookie(text: string, now: Date = new Date()): ParsedCookie | null {
  const [pair = "", ...attributes] = text.split(";");
  if (!pair.includes("=")) return null;
  const [name, value] = splitPair(pair);
  if (!name) return null;

  const cookie = { name, value, path: "/", secure: false, httpOnly: false };
  let maxAge: number | undefined;
  let expires: number | undefined;
  for (const attribute of attributes) {
    const [key, setting] = splitPair(attribute);
    switch (key.toLowerCase()) {
      case "path":
        if (setting) cookie.path = setting;
        break;
      case "secure":
        cookie.secure = true;
        break;
      case "httponly":
        cookie.httpOnly = true;
        break;
      case "max-age":
        if (Number.isFinite(Number(setting))) maxAge = Number(setting);
        break;
      case "expires":
        if (!Number.isNaN(Date.parse(setting))) expires = Date.parse(setting);
        break;
    }
  }

  const lifetime = maxAge === undefined ? expires : now.getTime() + maxAge * 1000;
  if (lifetime === undefined) return { ...cookie, expired: false };
  if (lifetime <= now.getTime()) return { ...cookie, expired: true };
  return { ...cookie, expired: false, expirationDate: Math.floor(lifetime / 1000) };
}

export function toCookieHeader(cookies: readonly Pick<StoredCookie, "name" | "value">[]): string | null {
  return cookies.length ? cookies.map(({ name, value }) => `${name}=${value}`).join("; ") : null;
}

/** The sessions of this counter, by server origin. The page never holds them. */
export interface CookieJar {
  /** By origin alone: a session cookie counts whatever its path or its secure flag. */
  read(origin: string): StoredCookie[];
  /** Stores or removes what a reply's Set-Cookie texts say, in their order. */
  persistApiCookies(texts: readonly string[], origin: string): void;
  takeOut(origin: string): StoredCookie[];
  /** By this an answer that was asked for before is known as one to somebody who has left. */
  timesTakenOut(): number;
  /** Leaves alone what was stored since they were taken out. */
  putBack(cookies: readonly StoredCookie[], origin: string): void;
  /** Resolves when the disk holds what the jar holds. */
  settled(): Promise<void>;
}

interface CookieJarOptions {
  file: string;
  secrets: SecretBox;
  clock?: () => Date;
}

export function openCookieJar({ file, secrets, clock = () => new Date() }: CookieJarOptions): CookieJar {
  const jar = readJar(file, secrets);
  let saving = Promise.resolve();
  let timesTakenOut = 0;

  function at(origin: string) {
    const cookies = jar.get(origin) ?? new Map<string, StoredCookie>();
    jar.set(origin, cookies);
    return cookies;
  }

  /** The file holds a session that is over. */
  let holdsEnded = false;
  const write = inTurn(async () => {
    const lasting = [...jar].map(([origin, cookies]) => [
      origin,
      [...cookies.values()].filter((cookie) => cookie.expirationDate !== undefined),
    ]);
    const sealed = secrets.encrypt(JSON.stringify(Object.fromEntries(lasting)));
    // Without protection the session lasts for this run only; a former one must not come back.
    const hadEnded = holdsEnded;
    holdsEnded = false;
    await replaceFile(file, sealed ?? "").catch(() => {
      // A full disk costs the session at the next start, never the call that is running; and nobody who has left comes back.
      if (hadEnded) rmSync(file, { force: true });
    });
  });

  function save(endsSession = false) {
    holdsEnded ||= endsSession;
    saving = write().catch((error) => console.error("[sessions] what has ended is still on the disk", error));
  }

  function read(origin: string) {
    const now = clock().getTime() / 1000;
    return [...(jar.get(origin)?.values() ?? [])].filter(
      ({ expirationDate }) => expirationDate === undefined || expirationDate > now,
    );
  }

  return {
    read,
    persistApiCookies(texts, origin) {
      for (const text of texts) {
        const cookie = parseSetCookie(text, clock());
        if (!cookie) continue;
        const { expired, ...stored } = cookie;
        if (expired) at(origin).delete(stored.name);
        else at(origin).set(stored.name, stored);
        save(expired);
      }
    },
    takeOut(origin) {
      timesTakenOut += 1;
      const taken = read(origin);
      if (jar.delete(origin)) save(true);
      return taken;
    },
    timesTakenOut: () => timesTakenOut,
    putBack(cookies, origin) {
      const present = at(origin);
      for (const cookie of cookies) {
        if (!present.has(cookie.name)) present.set(cookie.name, cookie);
      }
      if (cookies.length) save();
    },
    settled: () => saving,
  };
}

function readJar(file: string, secrets: SecretBox): Map<string, Map<string, StoredCookie>> {
  mkdirSync(dirname(file), { recursive: true });
  try {
    const text = secrets.decrypt(readFileSync(file, "utf8"));
    const origins = text ? CookieFileSchema.parse(JSON.parse(text)) : {};
    return new Map(
      Object.entries(origins).map(([origin, cookies]) => [
        origin,
        new Map(cookies.map((cookie) => [cookie.name, cookie])),
      ]),
    );
  } catch {
    // No file yet, or a damaged one: everybody signs in again.
    return new Map();
  }
}

/*
 * Sends requests to a shop server and keeps the session between them, so that a test signs in once
 * and then calls as that person. Cookies from the replies go into a map that belongs to one
 * client, and later requests carry them. `get` and `signIn` both go through `call`, which hands a
 * refusal back as a value, where those two throw.
 */
import { APP_VERSION_HEADER, CLIENT_SURFACE_HEADER } from "#shared/server/headers.ts";
import { STAFF_PASSWORD } from "./seed/staff.ts";

interface Answer {
  status: number;
  /** The envelope's data, or the whole body of a sign-in route. */
  data: unknown;
  error: { code: string; message: string } | undefined;
  cookies: string[];
}

export interface TestClient {
  call(line: string, body?: unknown, headers?: Record<string, string>): Promise<Answer>;
  /** Fails unless the server says yes. */
  get<Data>(line: string, body?: unknown, headers?: Record<string, string>): Promise<Data>;
  signIn(username: string): Promise<void>;
}

/** Speaks to a shop server as the counter's main process does: with its headers and the session's cookies. */
export function testClient(origin: string): TestClient {
  const cookies = new Map<string, string>();

  async function call(line: string, body?: unknown, headers: Record<string, string> = {}): Promise<Answer> {
    const [method = "GET", path = "/"] = line.split(" ");
    // The caller's headers are spread last, so a test can replace even the app version or the
    // cookies for one request.
    const response = await fetch(origin + path, {
      method,
      headers: {
        origin: "tobrenk://app",
        [APP_VERSION_HEADER]: "0.24.0",
        [CLIENT_SURFACE_HEADER]: "desktop",
        cookie: [...cookies].map(([name, value]) => `${name}=${value}`).join("; "),
        ...headers,
      },
      ...(body !== undefined && { body: JSON.stringify(body) }),
    });
    const set = response.headers.getSetCookie();
    // A cookie that is set again replaces the one of the same name. What follows the first
    // semicolon is dropped: "sid=abc; Path=/" is kept as sid with abc.
    for (const cookie of set) {
      const [pair = ""] = cookie.split(";");
      cookies.set(pair.split("=")[0] ?? "", pair.split("=")[1] ?? "");
    }
    // A body that isn't JSON, such as a web page, rejects the call here, whatever the status.
    const reply = await response.json();
    const isBare = path.startsWith("/api/auth/");
    return {
      status: response.status,
      data: isBare ? reply : reply.data,
      error: isBare && !response.ok ? reply : reply?.error,
      cookies: set,
    };
  }

  return {
    call,
    async get<Data>(line: string, body?: unknown, headers?: Record<string, string>) {
      const { data, error } = await call(line, body, headers);
      if (error) throw new Error(`${line}: ${error.code} ${error.message}`);
      return data as Data; // The test says which record it expects.
    },
    async signIn(username) {
      const { status } = await call("POST /api/auth/sign-in/username", {
        username,
        password: STAFF_PASSWORD,
      });
      if (status !== 200) throw new Error(`${username} can't sign in`);
    },
  };
}

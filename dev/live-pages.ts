/*
 * Starts a development server for the page on a port chosen at run time. A short-lived listener
 * asks the system for a free port, and that one number then goes to the server, to its hot-reload
 * socket and into the returned address.
 */
import { createServer } from "node:net";
import { resolve } from "node:path";
import { createServer as createPageServer } from "vite";

async function freePort(): Promise<number> {
  const probe = createServer().listen(0, "127.0.0.1");
  await new Promise((ready) => probe.once("listening", ready));
  const address = probe.address();
  // The probe has to let go of the port before the page server can listen on it.
  await new Promise((closed) => probe.close(closed));
  if (!address || typeof address === "string") throw new Error("No free port was found.");
  return address.port;
}

/** The page rebuilt on every change. The counter fetches it from here and keeps its private origin. */
export async function servePages(root: string) {
  const port = await freePort();
  const server = await createPageServer({
    configFile: resolve(root, "vite.config.ts"),
    server: {
      host: "127.0.0.1",
      port,
      strictPort: true,
      hmr: { protocol: "ws", host: "127.0.0.1", clientPort: port },
    },
  });
  await server.listen();
  return { url: `http://127.0.0.1:${port}`, close: () => server.close() };
}

// npm run gallery: every control in each of its states. ?group=fields shows one group, &theme=dark the other theme.
import { resolve } from "node:path";
import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { createServer } from "vite";

const root = resolve(import.meta.dirname, "../..");

const server = await createServer({
  configFile: false,
  root: import.meta.dirname,
  cacheDir: resolve(root, ".cache/gallery"),
  plugins: [react(), tailwindcss()],
  server: { host: "127.0.0.1", port: 5180, fs: { allow: [root] } },
  logLevel: "warn",
});
await server.listen();
console.log(`The gallery stands at ${server.resolvedUrls?.local[0]}`);

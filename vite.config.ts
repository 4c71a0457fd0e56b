import { resolve } from "node:path";
import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";

const root = import.meta.dirname;

/** The page. It is served by the main process from `dist/renderer`. */
export default defineConfig({
  root: resolve(root, "packages/ui"),
  plugins: [react(), tailwindcss()],
  build: {
    outDir: resolve(root, "dist/renderer"),
    emptyOutDir: true,
    target: "chrome120",
    assetsInlineLimit: 0,
    chunkSizeWarningLimit: 2000,
  },
});

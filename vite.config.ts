import { resolve } from "node:path";
import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { pageTexts } from "./dev/page-texts.ts";

const root = import.meta.dirname;

/** The page. It is served by the main process from `dist/renderer`. */
export default defineConfig({
  root: resolve(root, "packages/ui"),
  plugins: [react(), tailwindcss(), pageTexts()],
  build: {
    outDir: resolve(root, "dist/renderer"),
    emptyOutDir: true,
    target: "chrome120",
    assetsInlineLimit: 0,
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 2000,
    rolldownOptions: {
      // Schemas do nothing but stand there: those that nobody asks for are left out.
      treeshake: { manualPureFunctions: ["z"] },
      output: {
        // What each counter opens comes in one file a step, not in a hundred small ones.
        codeSplitting: {
          groups: [
            // Apart from our own, so that the browser makes both ready at the same time.
            { name: "libraries", test: /node_modules/, tags: ["$initial"], priority: 5 },
            { name: "frame", tags: ["$initial"], priority: 4 },
            {
              name: "fields",
              test: /kit[\\/]fields[\\/](?!pin|otp|password|new-password|tag|saved)/,
              priority: 3,
            },
            {
              name: "sign-in",
              test: /auth[\\/](login-screen|counter-sign-in-route)|kit[\\/]fields[\\/](pin|otp|password)/,
              priority: 2,
            },
            { name: "pos-screen", test: /billing[\\/]pos[\\/]pos-screen/, priority: 1 },
            // What lists, forms and figures have in common: the first page names every file that it may ever fetch.
            {
              name: "parts",
              test: /ui[\\/]src[\\/](kit|lists|data|lib|figures|goods|parties|activity|api|i18n)[\\/]|packages[\\/]shared/,
              minShareCount: 3,
              priority: 0,
            },
          ],
        },
      },
    },
  },
});

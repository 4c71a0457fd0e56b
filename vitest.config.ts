import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { playwright } from "@vitest/browser-playwright";
import type { Plugin } from "vite";
import { defineConfig } from "vitest/config";
import { BaseSequencer, type TestSpecification } from "vitest/node";
import { pageTexts } from "./dev/page-texts.ts";
import { findBrowser } from "./shell/system/find-browser.ts";

const asRoot = process.getuid?.() === 0;

/** A build machine may stand still at any moment. */
const patience = {
  testTimeout: 60_000,
  hookTimeout: 60_000,
  expect: { poll: { timeout: 20_000 } },
  // The report names what needed a second try.
  retry: process.env.CI ? 1 : 0,
};

/** What takes longest, longest first. A fresh machine does not know it yet, and would begin with it last. */
const LONGEST = [
  "tests/killed-counter.test.ts",
  "tests/days/days.test.ts",
  "tests/hands/hands.test.ts",
  "tests/invoice-editor.test.ts",
  "tests/own-export.test.ts",
  "tests/frame.test.ts",
  "tests/cashier.test.ts",
  "tests/cashier-trouble.test.ts",
  "tests/printing.test.ts",
  "billing/pos/pos-screen.page.test.tsx",
];

class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const place = ({ moduleId }: TestSpecification) => {
      const found = LONGEST.findIndex((file) => moduleId.endsWith(file));
      return found === -1 ? LONGEST.length : found;
    };
    return (await super.sort(files)).sort((one, other) => place(one) - place(other));
  }
}

/** Each test file opens a page of its own. In a run that ends, all of them take the modules that the browser has. */
const keptModules: Plugin = {
  name: "kept-modules",
  configureServer({ middlewares }) {
    if (!process.argv.includes("run")) return;
    middlewares.use((request, reply, next) => {
      const setHeader = reply.setHeader.bind(reply);
      if (request.url?.startsWith("/packages/"))
        reply.setHeader = (name, value) => setHeader(name, name === "Cache-Control" ? "max-age=3600" : value);
      next();
    });
  },
};

export default defineConfig({
  test: {
    passWithNoTests: true,
    sequence: { sequencer: LongestFirst },
    projects: [
      {
        test: {
          name: "node",
          include: ["{packages,bridge,shell,main,dev}/**/*.test.ts"],
          exclude: ["**/node_modules/**", "dist/**"],
          ...patience,
          testTimeout: 180_000,
        },
      },
      {
        plugins: [react(), tailwindcss(), pageTexts(), keptModules],
        optimizeDeps: {
          include: [
            "react",
            "react-dom",
            "react-dom/client",
            "react/jsx-dev-runtime",
            "react-router",
            "@tanstack/react-query",
            "zustand",
            "zustand/react/shallow",
            "zustand/vanilla",
            "fflate",
            "qrcode-generator",
            "zod",
            "vitest-browser-react",
          ],
        },
        test: {
          name: "page",
          include: ["packages/ui/**/*.page.test.tsx"],
          setupFiles: ["packages/ui/src/lib/empty-storage.fixture.ts"],
          sequence: { groupOrder: 1 },
          ...patience,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            instances: [{ browser: "chromium" }],
            provider: playwright({
              contextOptions: { viewport: { width: 1366, height: 680 } },
              launchOptions: {
                executablePath: findBrowser() ?? undefined,
                chromiumSandbox: !asRoot,
                args: ["--disable-quic", "--disable-background-networking", "--disable-component-update"],
              },
            }),
          },
        },
      },
      {
        test: {
          name: "app",
          // After the others: these start whole counters.
          sequence: { groupOrder: 2 },
          include: ["tests/**/*.test.ts"],
          ...patience,
          testTimeout: 300_000,
          hookTimeout: 300_000,
          fileParallelism: true,
          maxWorkers: 5,
        },
      },
    ],
  },
});

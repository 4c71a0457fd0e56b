import type { ReactNode } from "react";
import { BrandLogo } from "#ui/kit/icons/brand-logo.tsx";
import { brandInfo } from "#ui/lib/brand.ts";

/** One narrow column on a plain page, for what a counter needs before it can be worked with. */
export function SetupColumn({ children }: { children: ReactNode }) {
  return (
    <main className="flex h-dvh flex-col overflow-y-auto bg-surface">
      <div className="m-auto flex w-full max-w-110 flex-col gap-5 p-6">
        <p className="flex items-center gap-2 text-title font-semibold">
          <BrandLogo className="size-6" />
          {brandInfo.appName}
        </p>
        {children}
      </div>
    </main>
  );
}

interface Run {
  start: number;
  length: number;
}

/** One rectangle a run: single modules side by side would show hairlines in print. */
export function darkRuns(modules: readonly boolean[]): Run[] {
  const runs: Run[] = [];
  for (const [index, dark] of modules.entries()) {
    if (!dark) continue;
    const open = runs.at(-1);
    if (open && open.start + open.length === index) open.length++;
    else runs.push({ start: index, length: 1 });
  }
  return runs;
}

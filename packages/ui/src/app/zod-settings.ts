// The page's content policy forbids code made from text, which schemas would otherwise try when they are
// defined. So this stands before the first of them, and must import nothing.
Object.assign(globalThis, { __zod_globalConfig: { jitless: true } });

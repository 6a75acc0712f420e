import { readBundledPage } from '@/platform/bundled-page';

/** Over a megabyte of text: let go of some time after its last use. */
const KEPT_MS = 60_000;

let reading: Promise<string | null> | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;

const drop = () => {
  reading = null;
};

/** The script that runs components, or null when it can't be read. The next call then tries again. */
export function loadVisualRuntime(): Promise<string | null> {
  clearTimeout(timer);
  timer = setTimeout(drop, KEPT_MS);
  if (reading) return reading;
  const started = readRuntime();
  reading = started;
  void started.then((source) => {
    if (source === null && reading === started) drop();
  });
  return started;
}

async function readRuntime(): Promise<string | null> {
  try {
    const { runtimePage } = await import('./runtime-page');
    return scriptIn(await readBundledPage(runtimePage));
  } catch {
    return null;
  }
}

const START = '<script id="korvu-artifact-runtime">';

function scriptIn(page: string): string | null {
  const start = page.indexOf(START);
  const end = page.lastIndexOf('</script>');
  const line = page.indexOf('\n', start + START.length);
  if (start < 0 || line < 0 || end <= line) return null;
  return page.slice(line + 1, end).trim() || null;
}

// `node scripts/build-pages.mjs [NAME]`: bundles the scripts that run in web pages of their own into `assets/pages`. Run it
// after a change to one of them or to a package in it. With `--check` it writes nothing, and fails when they are out of date.
import { build } from 'esbuild';
import fs from 'node:fs/promises';
import path from 'node:path';

const root = path.resolve(import.meta.dirname, '..');

const PAGES = {
  'document-editor': {
    entry: 'src/files/documents/page/editor-page.ts',
    page: (script) =>
      `<!doctype html>\n<html lang="en">\n<meta charset="utf-8">\n<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1">\n<body><div id="root"></div>\n<script>\n${script.replaceAll('</script', '<\\/script')}\n</script>\n`,
  },
  'visual-runtime': {
    entry: 'src/files/visuals/runtime/runtime.tsx',
    page: (script) => `<!doctype html>\n<script id="korvu-artifact-runtime">\n${script}\n</script>\n`,
  },
};

const words = process.argv.slice(2);
const isCheck = words.includes('--check');
const only = words.find((word) => word !== '--check');
for (const [name, { entry, page }] of Object.entries(PAGES)) {
  if (only && only !== name) continue;
  const { outputFiles } = await build({
    entryPoints: [path.join(root, entry)],
    bundle: true,
    minify: true,
    write: false,
    format: 'iife',
    jsx: 'automatic',
    target: ['safari16', 'chrome100'],
    legalComments: 'none',
    loader: { '.svg': 'text' },
    define: { 'process.env.NODE_ENV': '"production"' },
  });
  const script = outputFiles[0].text.trim();
  const file = path.join(root, 'assets/pages', `${name}.html`);
  if (isCheck) {
    if ((await fs.readFile(file, 'utf8')) === page(script)) continue;
    console.error(`assets/pages/${name}.html is older than ${entry}. Run: node scripts/build-pages.mjs ${name}`);
    process.exitCode = 1;
    continue;
  }
  await fs.mkdir(path.dirname(file), { recursive: true });
  await fs.writeFile(file, page(script));
  console.log(`${path.relative(root, file)}: ${Math.round(script.length / 1024)} KB`);
}

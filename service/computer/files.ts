/** The files of the person's computer, by path. None is read from this machine. */
const FILES: Readonly<Record<string, { type: string; text: string }>> = {
  '/Users/ana/projects/open-workshop/src/server/settings.ts': {
    type: 'text/plain',
    text: `import { readFileSync } from 'node:fs';

const defaults = JSON.parse(readFileSync('config/default.json', 'utf8'));

export const settings = { ...defaults, port: Number(process.env.PORT ?? defaults.port) };
`,
  },
  '/Users/ana/projects/open-workshop/config/default.json': { type: 'text/plain', text: '{ "port": 8080 }\n' },
  '/Users/ana/projects/open-workshop/pages/sign.html': { type: 'text/html', text: '<!doctype html><title>Sign</title><h1>Open on Saturdays</h1>\n' },
};

/**
 * Paths must match exactly. The check for own keys keeps names that every object inherits, such as
 * `constructor`, from passing as files; they give `undefined` like any other path that isn't
 * listed.
 */
export const fileAt = (path: string) => (Object.hasOwn(FILES, path) ? FILES[path] : undefined);

import { expect, it } from 'vitest';

import { appBuildLine, appBuildLink, toAppBuilds } from './app-builds';

const MAC = { platform: 'macos', version: '2.1.0', fileName: 'a', bytes: 1_610_612_736, url: 'https://x/a' };

it('offers only builds that can be had', () => {
  const builds = toAppBuilds([
    MAC,
    { ...MAC, platform: 'linux' },
    { ...MAC, bytes: 0 },
    { ...MAC, url: 'file:///a' },
    { ...MAC, platform: 'windows', bytes: 900, page: 'javascript:1' },
  ]);
  expect(builds.map(appBuildLine)).toEqual(['Version 2.1.0 · Apple silicon · 1536.0 MB', 'Version 2.1.0 · 900 B']);
  expect(builds.map(appBuildLink)).toEqual(['https://x/a', 'https://x/a']);
  expect(toAppBuilds([{}])).toBe(toAppBuilds(null));
});

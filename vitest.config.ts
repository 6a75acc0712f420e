import { transformAsync } from '@babel/core';
import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { defineConfig, type Plugin } from 'vitest/config';

const root = import.meta.dirname;

/** Worklets run in tests as they do in the app: through their own compiler. */
function worklets(): Plugin {
  return {
    name: 'korvu-worklets',
    enforce: 'pre',
    async transform(code, id) {
      const file = id.split('?')[0] ?? id;
      if (!file.startsWith(path.join(root, 'src')) || !/\.tsx?$/.test(file)) return null;
      if (!/worklet|reanimated|gesture-handler/.test(code)) return null;
      const result = await transformAsync(code, {
        filename: file,
        babelrc: false,
        configFile: false,
        sourceMaps: true,
        parserOpts: { plugins: ['typescript', ...(file.endsWith('x') ? (['jsx'] as const) : [])] },
        plugins: ['react-native-worklets/plugin'],
      });
      return result?.code ? { code: result.code, map: result.map } : null;
    },
  };
}

/**
 * The animation engine fetches the browser's style compiler with `require`, which in tests is Node's own and fails
 * without a word. Without the compiler no animated style reaches a view.
 */
const animatedStyles: Plugin = {
  name: 'korvu-animated-styles',
  transform: (_code, id) =>
    id.includes('js-reanimated/webUtils')
      ? `export { default as createReactDOMStyle } from 'react-native-web/dist/exports/StyleSheet/compiler/createReactDOMStyle';
         export { createTextShadowValue, createTransformValue } from 'react-native-web/dist/exports/StyleSheet/preprocess';`
      : null,
};

/** What Expo's packages set up for a development server and for phones, which tests have not. */
const noExpoSetup: Plugin = {
  name: 'korvu-no-expo-setup',
  transform: (_code, id) => (/expo\/src\/(async-require\/setup|winter\/runtime)\./.test(id) ? 'export {};' : null),
};

/** The testing library would wait for a second, which is little on a busy machine. */
const patientLibrary: Plugin = {
  name: 'korvu-patient-library',
  transform: (code, id) => (id.includes('@testing-library/dom/') ? code.replace('asyncUtilTimeout: 1000', 'asyncUtilTimeout: 10_000') : null),
};

/** A kept module names the files that it imports. It is made anew when any file has come, gone or got another name. */
const keptWhileFilesStay: Plugin = {
  name: 'korvu-kept-while-files-stay',
  configureVitest({ experimental_defineCacheKeyGenerator: keepBy }) {
    const names = ['src', 'service', 'tests'].flatMap((folder) => fs.readdirSync(path.join(root, folder), { recursive: true, encoding: 'utf8' }));
    const key = createHash('sha1').update(names.join()).digest('hex');
    keepBy(() => key);
  },
};

/** Limits end what hangs. How busy the machine is, they don't judge. */
const patience = { testTimeout: 240_000, hookTimeout: 240_000, expect: { poll: { timeout: 60_000 } } };

export default defineConfig({
  test: {
    // Modules are compiled once, for later runs as well.
    experimental: { fsModuleCache: true },
    projects: [
      {
        plugins: [worklets(), animatedStyles, noExpoSetup, patientLibrary, keptWhileFilesStay],
        define: { __DEV__: 'true', 'process.env.EXPO_OS': '"web"' },
        resolve: {
          alias: [
            { find: /^react-native$/, replacement: 'react-native-web' },
            { find: /^@\//, replacement: `${root}/src/` },
            { find: /^@assets\//, replacement: `${root}/assets/` },
          ],
          extensions: ['.web.tsx', '.web.ts', '.web.mjs', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'],
          mainFields: ['module', 'browser', 'main'],
        },
        test: {
          name: 'app',
          include: ['src/**/*.test.{ts,tsx}'],
          // Files take turns in a process, and the setup gives each modules and a page of its own.
          isolate: false,
          environment: './tests/no-page.ts',
          setupFiles: ['./tests/unit-setup.ts'],
          ...patience,
          // What these packages remember of a page goes with it. All others are loaded once in a process.
          server: { deps: { inline: [/react-native/, /expo/, /@clerk/, /@tabler/, /@testing-library/] } },
        },
      },
      {
        test: {
          name: 'running',
          environment: 'node',
          include: ['tests/app/**/*.test.ts'],
          globalSetup: ['./tests/app/service.ts'],
          ...patience,
          // No test needs it, but machines that are shared may stand still for a while. `npm test` names those that did.
          retry: 1,
        },
      },
      {
        test: {
          name: 'service',
          environment: 'node',
          include: ['service/**/*.test.ts', 'tests/*.test.ts'],
          setupFiles: ['./tests/patient.ts'],
          ...patience,
        },
      },
      ...(['ios', 'android'] as const).map((platform) => ({
        test: {
          name: platform,
          environment: 'node' as const,
          include: ['tests/phone/**/*.test.ts'],
          provide: { platform },
          ...patience,
          retry: 1,
        },
      })),
    ],
  },
});

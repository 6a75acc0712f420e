const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');

const WINDOW = '/^(window|document|globalThis|self)$/';
const PAGE_LISTENERS = [
  '[callee.name="addEventListener"]',
  `[callee.property.name="addEventListener"][callee.object.name=${WINDOW}]`,
  '[callee.property.name="addEventListener"][callee.object.object.name="document"]',
].map((callee) => ({
  selector: `CallExpression${callee}[arguments.0.value=/^(key(down|up|press)|click|(pointer|mouse)down|touchstart)$/]`,
  message: 'The page’s keys have one stack and its presses one judge. Add a layer to @/platform/page/keys, or a reason to REASONS in @/platform/taps.web. What was pressed last is told by @/platform/page/last-input.',
}));

const LISTED_LOCKS = ['[callee.name="listedThread"]', '[callee.property.name="find"]'].map((call) => ({
  selector: `MemberExpression[property.name="locked"] > CallExpression.object${call}`,
  message: 'A thread list alone doesn’t tell whether a thread is locked. Ask @/thread-data/locks or use-lock.',
}));

/** Dates may be written with their hour. */
const NUMBER_WRITING = [
  'MemberExpression[object.name="Intl"][property.name="NumberFormat"]',
  'CallExpression[callee.property.name="toLocaleString"]:not(:has(Property[key.name="hour"]))',
].map((selector) => ({ selector, message: 'iPhones round halves in their own way. Write numbers with formatNumber of @/foundation/format-number.' }));

const DATE_WRITING = {
  selector: 'CallExpression[callee.property.name=/^toLocale(Date|Time)String$/]',
  message: 'Among words of the app, dates in some languages fall into disorder. Write them with writtenDate of @/foundation/written-date.',
};

/** What no screen reader would find, or call by its name. */
const UNSAID = [
  'JSXOpeningElement:matches([name.name=/^(View|Text)$/], [name.object.name="Animated"]):has(> JSXAttribute[name.name="aria-label"]):not(:has(> JSXAttribute[name.name="role"]))',
  'JSXOpeningElement:has(> JSXAttribute[name.name="role"][value.value="img"]):not(:has(> JSXAttribute[name.name="accessible"]))',
].map((selector) => ({
  selector,
  message: 'Browsers name only what has a role, and iPhones find a mark only if it is `accessible`. Spread saidAs of @/platform/said-as; a true picture says `accessible role="img"`.',
}));

/** Types refuse the rest. */
const NOT_ON_PHONES = [
  'MemberExpression[object.name="Intl"][property.name!=/^(Collator|DateTimeFormat|NumberFormat)$/]',
  'Identifier[name=/^(Atomics|FinalizationRegistry|SharedArrayBuffer)$/]',
].map((selector) => ({ selector, message: 'The phones’ engine lacks it.' }));

const RAW_CLIENT = {
  selector: 'NewExpression[callee.name=ConvexReactClient]',
  message: 'Its calls would outlast the line on which they are made. Use createConvexClient of @/foundation/backend/client.',
};

const UNMARKED_SECRET = {
  selector: 'JSXOpeningElement:has(> JSXAttribute[name.name="secureTextEntry"]):not(:has(JSXSpreadAttribute Identifier[name="secretField"]))',
  message: 'Visuals of replies could hear what is typed. Spread the mark of @/platform/secret-field into the field.',
};

/** Phones announce none of it, and browsers nothing that lies below a menu. */
const ANNOUNCED_BY_ROLE = {
  selector: 'JSXAttribute:matches([name.name=/^(aria-live|accessibilityLiveRegion)$/], [name.name=/^(role|accessibilityRole)$/]:has(Literal[value=/^(alert|status|log)$/]))',
  message: 'Have it said by useAnnounced of @/controls/form/announced.',
};

/** What no file of the app may do. */
const NOWHERE = [NUMBER_WRITING, DATE_WRITING, NOT_ON_PHONES, RAW_CLIENT, UNMARKED_SECRET, ANNOUNCED_BY_ROLE];
const refusing = (...syntax) => ({ 'no-restricted-syntax': ['error', ...syntax.flat(2)] });

const NO_EFFECT_EVENT = {
  name: 'react',
  importNames: ['useEffectEvent'],
  message: 'Inside memo and forwardRef it keeps its first function for good. Use useSteadyCallback of @/platform/steady-callback.',
};

module.exports = defineConfig([
  { ignores: ['dist/**', '.expo/**', 'node_modules/**'] },
  ...expo,
  {
    rules: {
      'react-hooks/exhaustive-deps': 'error',
      // What the React Compiler can't take it leaves as it is, without a word, and that is drawn anew each time.
      ...Object.fromEntries(['hooks', 'invariant', 'rule-suppression', 'syntax', 'todo'].map((rule) => [`react-hooks/${rule}`, 'error'])),
      'import/no-duplicates': 'error',
      'no-restricted-imports': ['error', { paths: [NO_EFFECT_EVENT] }],
      // A value thrown or logged by accident is the app's; the service and scripts print on purpose.
      'no-console': ['error', { allow: ['warn', 'error'] }],
    },
  },
  {
    files: ['**/*.{ts,tsx}'],
    rules: { '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }] },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['**/*.test.*'],
    rules: {
      ...refusing(NOWHERE, UNSAID, PAGE_LISTENERS, LISTED_LOCKS),
      'no-restricted-imports': [
        'error',
        {
          paths: [
            NO_EFFECT_EVENT,
            {
              name: 'convex/react',
              importNames: ['useAction', 'useMutation', 'usePaginatedQuery', 'useQueries', 'useQuery'],
              message: 'Follow queries by useLiveQuery of @/foundation/backend/live-query, which shows what is wished, and call the client of useConvex.',
            },
            {
              name: 'convex/server',
              importNames: ['anyApi', 'makeFunctionReference'],
              message: 'Name functions by @/foundation/backend/reference, where `final` marks what can’t be undone.',
            },
          ],
        },
      ],
    },
  },
  // Pages in frames hear for themselves.
  {
    files: ['src/platform/page/**', 'src/platform/taps.web.ts', 'src/files/documents/page/**', 'src/charts/diagrams/page/**'],
    ignores: ['**/*.test.*'],
    rules: refusing(NOWHERE, LISTED_LOCKS),
  },
  { files: ['src/thread-data/{locks,use-lock}.ts'], rules: refusing(NOWHERE, PAGE_LISTENERS) },
  // They make what everybody else is to use.
  { files: ['src/foundation/backend/{client,live-query,reference}.ts'], rules: { 'no-restricted-imports': 'off', 'no-restricted-syntax': 'off' } },
  {
    files: ['src/**/*.tsx'],
    ignores: ['**/*.test.*', 'src/gallery/**'],
    plugins: { korvu: { rules: { 'begun-words': require('./scripts/lint/begun-words') } } },
    rules: { 'korvu/begun-words': 'error' },
  },
  // Visuals are handed the whole of React, and their page is one of its own.
  {
    files: ['src/files/visuals/runtime/**'],
    rules: { 'no-restricted-imports': 'off', ...refusing(NOWHERE.filter((rule) => rule !== ANNOUNCED_BY_ROLE), PAGE_LISTENERS, LISTED_LOCKS) },
  },
  // Packages that fail to load without their native half are asked for only once it is known to be there.
  { files: ['src/platform/**'], rules: { '@typescript-eslint/no-require-imports': 'off' } },
  { files: ['service/**', 'scripts/**', 'tests/**'], rules: { 'no-console': 'off' } },
]);

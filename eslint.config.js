const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');

/** Backend functions that take words of a thread as they are, or have the backend read or write them. */
const PLAIN_WORDS = [
  'sendUserMessage|updateUserMessage|updateAssistantMessage|resetAssistantMessage|prepareAssistantRetryFromUser',
  'answerQuestionPhase|continueAssistantMessage|branchThread|shareThread|updateThread|regenerateTitle',
  'enqueue|steer|preview|sessionForFile|allow',
].join('|');
const CLIENT_CALL = 'CallExpression[callee.property.name=/^(mutation|action)$/]';

const PLAIN_CALLS = [
  `MemberExpression[property.name=/^(${PLAIN_WORDS})$/]`,
  `Identifier[name=/^(${PLAIN_WORDS})$/]`,
  'MemberExpression[object.property.name=/^(uiState|measured)$/]',
].map((reference) => ({
  selector: `${CLIENT_CALL} > ${reference}`,
  message: 'It carries words of a thread, which may be locked. Call it through plainMutation or plainAction of @/thread-data/plain-calls.',
}));

const WINDOW = '/^(window|document|globalThis|self)$/';
const PAGE_LISTENERS = ['[callee.name="addEventListener"]', `[callee.property.name="addEventListener"][callee.object.name=${WINDOW}]`].map((callee) => ({
  selector: `CallExpression${callee}[arguments.0.value=/^(keydown|click|pointerdown)$/]`,
  message: 'Keys have one stack, and presses one judge. Add a layer of @/platform/page/keys or a reason of @/platform/taps, or read @/platform/page/last-input.',
}));

const LISTED_LOCKS = ['[callee.name="listedThread"]', '[callee.property.name="find"]'].map((call) => ({
  selector: `MemberExpression[property.name="locked"] > CallExpression.object${call}`,
  message: 'A thread list alone doesn’t tell whether a thread is locked. Ask @/thread-data/locks or use-lock.',
}));

const refusing = (...syntax) => ({ 'no-restricted-syntax': ['error', ...syntax.flat()] });

module.exports = defineConfig([
  { ignores: ['dist/**', '.expo/**', 'node_modules/**'] },
  ...expo,
  {
    rules: {
      'react-hooks/exhaustive-deps': 'error',
      // What the React Compiler can't take it leaves as it is, without a word, and that is drawn anew each time.
      ...Object.fromEntries(['hooks', 'invariant', 'rule-suppression', 'syntax', 'todo'].map((rule) => [`react-hooks/${rule}`, 'error'])),
      'import/no-duplicates': 'error',
      'no-restricted-imports': [
        'error',
        {
          paths: [
            {
              name: 'react',
              importNames: ['useEffectEvent'],
              message: 'Inside memo and forwardRef it keeps its first function for good. Use useSteadyCallback of @/platform/steady-callback.',
            },
          ],
        },
      ],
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
    rules: refusing(PLAIN_CALLS, PAGE_LISTENERS, LISTED_LOCKS),
  },
  // Pages in frames hear for themselves.
  {
    files: ['src/platform/page/**', 'src/platform/taps.web.ts', 'src/files/documents/page/**', 'src/charts/diagrams/page/**'],
    ignores: ['**/*.test.*'],
    rules: refusing(PLAIN_CALLS, LISTED_LOCKS),
  },
  { files: ['src/thread-data/{locks,use-lock}.ts'], rules: refusing(PLAIN_CALLS, PAGE_LISTENERS) },
  // Visuals are handed the whole of React.
  { files: ['src/files/visuals/runtime/**'], rules: { 'no-restricted-imports': 'off' } },
  // Packages that fail to load without their native half are asked for only once it is known to be there.
  { files: ['src/platform/**'], rules: { '@typescript-eslint/no-require-imports': 'off' } },
  { files: ['service/**', 'scripts/**', 'tests/**'], rules: { 'no-console': 'off' } },
]);

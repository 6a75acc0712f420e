const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');

module.exports = defineConfig([
  { ignores: ['dist/**', '.expo/**', 'node_modules/**'] },
  ...expo,
  {
    rules: {
      'react-hooks/exhaustive-deps': 'error',
      'import/no-duplicates': 'error',
      // A value thrown or logged by accident is the app's; the service and scripts print on purpose.
      'no-console': ['error', { allow: ['warn', 'error'] }],
    },
  },
  {
    files: ['**/*.{ts,tsx}'],
    rules: { '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }] },
  },
  // Packages that fail to load without their native half are asked for only once it is known to be there.
  { files: ['src/platform/**'], rules: { '@typescript-eslint/no-require-imports': 'off' } },
  { files: ['service/**', 'scripts/**', 'tests/**'], rules: { 'no-console': 'off' } },
]);

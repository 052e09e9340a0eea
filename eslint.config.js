import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import typescript from 'typescript-eslint'
import vueParser from 'vue-eslint-parser'
import house from './tools/lint/house.js'

const kit = ['web/styles/**', 'web/runtime/**', 'web/core/**', 'web/kit/**']

const dayjsImport = { name: 'dayjs', message: 'It would use the phone’s time zone. Import it from core/format/salon-time.' }

export default defineConfig(
  globalIgnores(['dist/', 'test-results/']),
  typescript.configs.recommended,
  vue.configs['flat/essential'],
  {
    languageOptions: {
      parser: vueParser,
      parserOptions: { parser: typescript.parser, projectService: true, extraFileExtensions: ['.vue'] },
    },
    plugins: { house },
    rules: {
      // The folders that each folder can import. Files outside these folders, such as `web/main.ts`, can import
      // everything.
      'house/import-directions': [
        'error',
        { folder: 'web/runtime', uses: [] },
        { folder: 'web/core', uses: ['web/runtime/**'] },
        { folder: 'web/kit', uses: ['web/styles/**', 'web/runtime/**', 'web/core/**'] },
        { folder: 'web/salon', uses: kit },
        { folder: 'web/*', uses: [...kit, 'web/salon/**', 'web/*/index.ts'] },
        { folder: 'shell', uses: ['web/core/bridge/records.ts'] },
        // Descriptions of records and the lunar calendar, no other logic.
        {
          folder: 'merchant',
          uses: ['web/core/json.ts', 'web/core/request/shape.ts', 'web/core/records/**', 'web/core/format/lunar.ts', 'web/*/records/**'],
          types: ['web/**'],
        },
      ],
      'house/no-import-cycles': 'error',

      // These rules need the types, so they take longer than the others.
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/await-thenable': 'error',
      '@typescript-eslint/return-await': ['error', 'error-handling-correctness-only'],

      '@typescript-eslint/consistent-type-imports': ['error', { disallowTypeAnnotations: false }],
      '@typescript-eslint/no-unused-vars': ['error', { varsIgnorePattern: '^_', argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      // Other modules add their own entries to these interfaces. The others give the type of a shape a name.
      '@typescript-eslint/no-empty-object-type': [
        'error',
        { allowWithName: '^(Pages|BusEvents)$', allowInterfaces: 'with-single-extends' },
      ],
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }],
    },
  },
  {
    files: ['**/*.vue'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          paths: [dayjsImport],
          patterns: [{ regex: '\\.css$', message: 'It would hold for every page: <style scoped src="…"> takes it in.' }],
        },
      ],
    },
  },
  {
    files: ['web/**/*.ts'],
    ignores: ['web/core/format/salon-time.ts'],
    rules: { 'no-restricted-imports': ['error', { paths: [dayjsImport] }] },
  },
  {
    files: ['web/*/**'],
    ignores: ['web/{runtime,core}/**', '**/*.test.ts', '**/test-*.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector:
            "CallExpression[callee.object.name='Date'][callee.property.name='now'], NewExpression[callee.name='Date'][arguments.length=0]",
          message: 'The phone’s clock can be wrong. Use getNow() from core/format/clock, and performance.now() for elapsed times.',
        },
      ],
    },
  },
  // There are no types in JavaScript files.
  { files: ['**/*.{js,mjs}'], ...typescript.configs.disableTypeChecked },
  { files: ['**/*.test.ts', '**/test-*.ts'], rules: { '@typescript-eslint/no-explicit-any': 'off' } },
)

import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import typescript from 'typescript-eslint'
import vueParser from 'vue-eslint-parser'
import house from './tools/lint/house.js'

const kit = ['web/styles/**', 'web/runtime/**', 'web/core/**', 'web/kit/**']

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
      // Which way calls go. Whoever isn't named, such as the start-up, may use everything.
      'house/directions': ['error',
        { room: 'web/runtime', uses: [] },
        { room: 'web/core', uses: ['web/runtime/**'] },
        { room: 'web/kit', uses: ['web/styles/**', 'web/runtime/**', 'web/core/**'] },
        { room: 'web/salon', uses: kit },
        { room: 'web/*', uses: [...kit, 'web/salon/**', 'web/*/index.ts'] },
        { room: 'shell', uses: ['web/core/bridge/records.ts'] },
        { room: 'merchant', uses: [], types: ['web/**'] },
      ],
      'house/circles': 'error',

      // Faults that only types can show.
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/await-thenable': 'error',
      '@typescript-eslint/return-await': ['error', 'error-handling-correctness-only'],

      '@typescript-eslint/consistent-type-imports': ['error', { disallowTypeAnnotations: false }],
      '@typescript-eslint/no-unused-vars': ['error', { varsIgnorePattern: '^_', argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      // Modules add what is theirs to these two.
      '@typescript-eslint/no-empty-object-type': ['error', { allowWithName: '^(Pages|BusEvents)$' }],
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }],
    },
  },
  {
    files: ['**/*.vue'],
    rules: {
      'no-restricted-imports': ['error', {
        patterns: [{ regex: '\\.css$', message: 'It would hold for every page: <style scoped src="…"> takes it in.' }],
      }],
    },
  },
  // The tools run as they are, without a compiler's help.
  { files: ['**/*.{js,mjs}'], ...typescript.configs.disableTypeChecked },
  { files: ['**/*.test.ts', '**/test-*.ts'], rules: { '@typescript-eslint/no-explicit-any': 'off' } },
)

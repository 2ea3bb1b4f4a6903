import { readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import importX from 'eslint-plugin-import-x'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import vue from 'eslint-plugin-vue'
import { defineConfigWithVueTs, vueTsConfigs } from '@vue/eslint-config-typescript'

/** For each folder of src, the folders that it must not import from. */
const below = {
  platform: ['core', 'i18n', 'api', 'domain', 'components', 'pages', 'app'],
  i18n: ['api', 'domain', 'components', 'pages', 'app'],
  core: ['domain', 'components', 'pages', 'app'],
  api: ['domain', 'components', 'pages', 'app'],
  domain: ['components', 'pages', 'app'],
  components: ['pages', 'app'],
  pages: ['app'],
}

const layers = Object.entries(below).flatMap(([folder, above]) =>
  above.map((other) => ({
    target: `./src/${folder}/**/*`,
    from: `./src/${other}/**/*`,
    message: `${folder} stands below ${other}.`,
  })),
)

/** Pages must not import from each other. Code that several pages need belongs in src/domain or src/components. */
const pages = readdirSync(new URL('./src/pages', import.meta.url)).map((page) => ({
  target: `./src/pages/${page}/**/*`,
  from: './src/pages',
  except: [`./${page}`],
  message: 'Pages do not import each other.',
}))

export default defineConfigWithVueTs(
  {
    ignores: ['scripts/*.cjs', 'dist', 'dist-sandbox', 'test-results', 'playwright-report', 'public'],
  },
  vue.configs['flat/recommended'],
  vueTsConfigs.recommendedTypeChecked,
  {
    plugins: { 'import-x': importX },
    settings: {
      'import-x/resolver-next': [createTypeScriptImportResolver({ project: 'tsconfig.json' })],
      'import-x/parsers': {
        [fileURLToPath(new URL('./scripts/vue-parser.cjs', import.meta.url))]: ['.vue'],
        '@typescript-eslint/parser': ['.ts'],
      },
      'import-x/extensions': ['.ts', '.vue'],
    },
    rules: {
      'import-x/no-cycle': ['error', { ignoreExternal: true }],
      'import-x/no-restricted-paths': [
        'error',
        {
          zones: [
            ...layers,
            ...pages,
            {
              target: './src/**/*',
              from: './sandbox/**/*',
              message: 'The sandbox is never part of the app.',
            },
          ],
        },
      ],
      'no-restricted-imports': [
        'error',
        {
          name: 'vue',
          importNames: ['defineAsyncComponent'],
          message: 'Use `latePart` or `lateSheet`. They tell the user if the code is missing.',
        },
      ],
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/restrict-template-expressions': [
        'error',
        { allowNumber: true, allowBoolean: true },
      ],
      // Allow async functions as event handlers: the functions that they call show failures to the user.
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      // Allow async functions without `await`: some return a promise only because the caller expects one.
      '@typescript-eslint/require-await': 'off',
      // Data from the server has the type `unknown`, and `String(value)` is the usual way to read it as text.
      '@typescript-eslint/no-base-to-string': 'off',
      eqeqeq: ['error', 'smart'],
      'no-console': 'error',
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/no-v-html': 'error',
      'vue/attributes-order': 'off',
    },
  },
  { files: ['sandbox/**/*', 'scripts/**/*', '*.config.*'], rules: { 'no-console': 'off' } },
  {
    files: ['scripts/**/*.mjs', 'eslint.config.js'],
    extends: [vueTsConfigs.disableTypeChecked].flat().filter(Boolean),
  },
)

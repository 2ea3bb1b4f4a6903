// Reads the TypeScript of .vue files for the import rules, which drop the parser's own options.
const typescript = require('@typescript-eslint/parser')
const vue = require('vue-eslint-parser')

const options = { parser: typescript, sourceType: 'module', ecmaVersion: 'latest' }

module.exports = {
  meta: { name: 'vue-typescript', version: '1' },
  parseForESLint: (code, { filePath } = {}) => vue.parseForESLint(code, { ...options, filePath }),
}

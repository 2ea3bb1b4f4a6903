// Parses .vue files with TypeScript for ESLint's import rules. These rules ignore the parser options in the ESLint
// configuration, so set the options here.
const typescript = require('@typescript-eslint/parser')
const vue = require('vue-eslint-parser')

const options = { parser: typescript, sourceType: 'module', ecmaVersion: 'latest' }

module.exports = {
  meta: { name: 'vue-typescript', version: '1' },
  parseForESLint: (code, { filePath } = {}) => vue.parseForESLint(code, { ...options, filePath }),
}

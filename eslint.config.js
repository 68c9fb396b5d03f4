import { readdirSync } from 'node:fs'
import { dirname, join, relative, resolve, sep } from 'node:path'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

const SRC = join(import.meta.dirname, 'src')

/**
 * The folders in `src`, from the lowest to the highest layer. A module can only import from its own layer and from lower ones.
 */
const APP_LAYERS = [
  ['config', 'utils'],
  ['platform'],
  ['navigation'],
  ['apis'],
  ['store'],
  ['services'],
  ['composables'],
  ['components'],
  ['features'],
  ['pages'],
  ['app'],
]

/** Most areas in `src/pages` have one folder for each page. In these areas, the page is in the folder of the area itself. */
const AREAS_WITH_ONE_PAGE = readdirSync(join(SRC, 'pages')).filter((area) =>
  readdirSync(join(SRC, 'pages', area), { withFileTypes: true }).some((entry) => entry.isFile()),
)

/** Returns the layer of a file, and the folder of the page to which it belongs, if it is in `src/pages`. */
function locateFile(file) {
  const [folder, area = '', pageFolder = ''] = relative(SRC, file).split(sep)
  const layer = APP_LAYERS.findIndex((folders) => folders.includes(folder))
  if (folder !== 'pages') return { layer }
  return { layer, page: AREAS_WITH_ONE_PAGE.includes(area) ? area : join(area, pageFolder) }
}

/** Reports imports from a higher layer, and imports from the folder of another page. */
const layerOrder = {
  create(context) {
    const importer = locateFile(context.filename)
    function checkImport({ source }) {
      const path = source?.value
      const isOwnModule = /^(@\/|\.)/.test(path)
      if (!isOwnModule) return
      const file = path.startsWith('@/') ? join(SRC, path.slice(2)) : resolve(dirname(context.filename), path)
      const imported = locateFile(file)
      if (imported.layer > importer.layer) {
        context.report({ node: source, message: 'A module must not import from a higher layer.' })
      } else if (imported.layer === importer.layer && imported.page !== importer.page) {
        context.report({ node: source, message: 'Pages must not import each other. They open each other by route.' })
      }
    }
    return {
      ImportDeclaration: checkImport,
      ExportNamedDeclaration: checkImport,
      ExportAllDeclaration: checkImport,
      ImportExpression: checkImport,
      TSImportType: checkImport,
    }
  },
}

/**
 * The layers of the mock server: `core`, then `database` with the tables that several subjects need, then one folder for each
 * subject. Subjects must not import each other.
 */
const mockServerLayers = [
  {
    files: 'server/*/*',
    forbiddenImport: '^\\.\\./(?!\\.\\./|core/|database/).*/',
    message: 'Subjects must not import each other. What several subjects need belongs to server/database.',
  },
  {
    files: 'server/database/*/*',
    forbiddenImport: '^\\.\\./\\.\\./(?!\\.\\./|core/).*/',
    message: 'The database must not depend on a subject.',
  },
  {
    files: 'server/core/*',
    forbiddenImport: '^\\.\\./(?!\\.\\./)',
    message: 'The core must not depend on a subject.',
  },
  {
    files: 'server/core/pictures/*',
    forbiddenImport: '^\\.\\./(?!\\.\\./\\.\\./)',
    message: 'The pictures must not depend on the rest of the server.',
  },
].map(({ files, forbiddenImport, message }) => ({
  files: [files],
  rules: { 'no-restricted-imports': ['error', { patterns: [{ regex: forbiddenImport, message }] }] },
}))

/**
 * Functions that Chrome 92 or Safari 15.4 lacks, although TypeScript's types contain them. The build converts new syntax for
 * these browsers, but it doesn't add missing functions.
 */
const unsupportedFunctions = [
  'CallExpression > Identifier.callee[name=/^(structuredClone|reportError|requestIdleCallback)$/]',
  'MemberExpression[property.name=/^(findLast|findLastIndex|toReversed|toSorted|toSpliced|with|hasOwn)$/]',
  'MemberExpression[property.name=/^(throwIfAborted|roundRect|showPicker|checkVisibility|requestSubmit)$/]',
  'MemberExpression[object.name=AbortSignal]',
  'MemberExpression[object.name=URL][property.name=/^(canParse|parse)$/]',
  // Regular expressions with a lookbehind, such as `(?<=a)`.
  'Literal[regex.pattern=/\\(\\?<[=!]/]',
  'Literal[regex.flags=/v/]',
].map((selector) => ({ selector, message: 'The oldest web views in which the app runs lack this.' }))

const HTML_MESSAGE = 'Only the component RichText renders HTML.'

export default ts.config(
  { ignores: ['dist', '.cache', 'node_modules'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/essential'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    rules: {
      '@typescript-eslint/no-unused-expressions': ['error', { allowShortCircuit: true, allowTernary: true }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      'no-restricted-properties': [
        'error',
        { property: 'innerHTML', message: HTML_MESSAGE },
        { property: 'outerHTML', message: HTML_MESSAGE },
        { property: 'insertAdjacentHTML', message: HTML_MESSAGE },
      ],
      'one-var': ['error', 'never'],
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
    },
  },
  { files: ['src/components/richText/*'], rules: { 'vue/no-v-html': 'off', 'no-restricted-properties': 'off' } },
  { files: ['src/**'], rules: { 'no-restricted-syntax': ['error', ...unsupportedFunctions] } },
  {
    files: ['src/**'],
    plugins: { velmora: { rules: { 'layer-order': layerOrder } } },
    rules: { 'velmora/layer-order': 'error' },
  },
  ...mockServerLayers,
)

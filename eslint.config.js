import { readdirSync } from 'node:fs'
import { dirname, join, relative, resolve, sep } from 'node:path'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

/** The floors of the house, from the ground up: imports run down only. */
const floors = [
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

const SRC = join(import.meta.dirname, 'src')
/** Areas that are one page's folder themselves; in the others each page has one of its own. */
const areasOfOnePage = readdirSync(join(SRC, 'pages')).filter((area) =>
  readdirSync(join(SRC, 'pages', area), { withFileTypes: true }).some((entry) => entry.isFile()),
)

/** Where in the house a path below `src` stands: its floor, and in `pages` whose folder it is. */
function placeOf(path) {
  const [room, area, dir] = path.split(sep)
  const page = areasOfOnePage.includes(area) ? area : join(area ?? '', dir ?? '')
  return { floor: floors.findIndex((rooms) => rooms.includes(room)), page: room === 'pages' ? page : '' }
}

/** Judges an import by where it leads, so that it makes no difference how its path is written. */
const noWayUp = {
  create(context) {
    const here = placeOf(relative(SRC, context.filename))
    function check({ source }) {
      const path = source?.value
      if (!/^(@\/|\.)/.test(path)) return
      const file = path.startsWith('@/') ? join(SRC, path.slice(2)) : resolve(dirname(context.filename), path)
      const there = placeOf(relative(SRC, file))
      if (there.floor > here.floor || (there.floor === here.floor && there.page !== here.page))
        context.report({ node: source, message: 'Imports run down only; pages open each other by route.' })
    }
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
      TSImportType: check,
    }
  },
}

/**
 * The layers of the mock server: `core`, then `database` with the tables that several subjects need, then one folder for each
 * subject. Subjects never import each other: what a second one needs belongs to `server/database`.
 */
const mockServerLayers = [
  ['server/*/*', '^\\.\\./(?!\\.\\./|core/|database/).*/', 'What several subjects need belongs to server/database.'],
  ['server/database/*/*', '^\\.\\./\\.\\./(?!\\.\\./|core/).*/', 'The database must not depend on a subject.'],
  ['server/core/*', '^\\.\\./(?!\\.\\./)', 'The core must not depend on a subject.'],
  ['server/core/pictures/*', '^\\.\\./(?!\\.\\./\\.\\./)', 'The pictures must not depend on the rest of the server.'],
].map(([files, regex, message]) => ({
  files: [files],
  rules: { 'no-restricted-imports': ['error', { patterns: [{ regex, message }] }] },
}))

/** What Chrome 92 or Safari 15.4 lacks and the types let through. The build lowers syntax and adds no built-ins. */
const tooNew = [
  'CallExpression > Identifier.callee[name=/^(structuredClone|reportError|requestIdleCallback)$/]',
  'MemberExpression[property.name=/^(findLast|findLastIndex|toReversed|toSorted|toSpliced|with|hasOwn)$/]',
  'MemberExpression[property.name=/^(throwIfAborted|roundRect|showPicker|checkVisibility|requestSubmit)$/]',
  'MemberExpression[object.name=AbortSignal]',
  'MemberExpression[object.name=URL][property.name=/^(canParse|parse)$/]',
  'Literal[regex.pattern=/\\(\\?<[=!]/]',
  'Literal[regex.flags=/v/]',
].map((selector) => ({ selector, message: 'The oldest web views that the app runs in lack this.' }))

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
        { property: 'innerHTML', message: 'HTML is drawn by RichText only.' },
        { property: 'outerHTML', message: 'HTML is drawn by RichText only.' },
        { property: 'insertAdjacentHTML', message: 'HTML is drawn by RichText only.' },
      ],
      'one-var': ['error', 'never'],
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
    },
  },
  { files: ['src/components/richText/*'], rules: { 'vue/no-v-html': 'off', 'no-restricted-properties': 'off' } },
  { files: ['src/**'], rules: { 'no-restricted-syntax': ['error', ...tooNew] } },
  { files: ['src/**'], plugins: { house: { rules: { noWayUp } } }, rules: { 'house/noWayUp': 'error' } },
  ...mockServerLayers,
)

import { existsSync, readdirSync, statSync } from 'node:fs'
import { basename, relative } from 'node:path/posix' // Playwright and Vitest accept `/` on Windows, too.

/**
 * A subject, such as `shop`, has a folder in `tests`. There, `pages.ts` and `submissions.ts` list its pages and forms.
 * The tests in these two folders run for everything on the lists. If `npm test` runs only some subjects, they use only
 * the lists of these subjects.
 */
const TESTS_OF_ALL_LISTS = ['tests/submissions/', 'tests/everyPage/']
const TEST_OR_LIST = /\.(test|spec)\.ts$|^(pages|submissions)\.ts$/

/**
 * Finds the tests that the arguments of `npm test` stand for. Without arguments, these are all tests, and `unitPaths`
 * and `browserPaths` are empty.
 */
export function selectTests(names) {
  const paths = names.map(resolveTestPath)
  const isWholeSubject = (path) => path.endsWith('/') && !TESTS_OF_ALL_LISTS.includes(path)
  const subjects = paths.filter(isWholeSubject).map((path) => basename(path))
  // A folder can contain both kinds of tests, so it is in both lists.
  const unitPaths = paths.filter((path) => !path.endsWith('.spec.ts'))
  const browserPaths = paths.filter((path) => !path.endsWith('.test.ts'))
  if (subjects.length > 0) browserPaths.push(...TESTS_OF_ALL_LISTS)

  const includesAll = names.length === 0
  return {
    includesAll,
    paths,
    subjects,
    unitPaths,
    browserPaths,
    hasUnitTests: includesAll || unitPaths.length > 0,
    hasBrowserTests: includesAll || browserPaths.length > 0,
  }
}

/**
 * Returns the path of a folder or file in `tests`, or ends the process if it doesn't exist. The name can be `shop`,
 * `shop/purchase.spec.ts` or `tests/shop/purchase.spec.ts`.
 */
function resolveTestPath(name) {
  const path = [name, `tests/${name}`]
    .map((candidate) => relative('.', candidate))
    .find((candidate) => candidate.startsWith('tests/') && existsSync(candidate))
  if (path && containsTests(path)) return `${path}/`
  if (path && /\.(test|spec)\.ts$/.test(path)) return path
  console.error(`There are no tests called "${name}". Name a folder in tests/, or a file in it: shop/purchase.spec.ts`)
  process.exit(1)
}

const containsTests = (path) =>
  statSync(path).isDirectory() && readdirSync(path).some((file) => TEST_OR_LIST.test(file))

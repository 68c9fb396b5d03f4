import { existsSync, readdirSync, statSync } from 'node:fs'
import { basename, relative } from 'node:path'

/** These tests use the lists of pages and forms that each subject has. For single subjects, they only use the lists of these. */
const TESTS_OF_ALL_SUBJECTS = ['tests/submissions/', 'tests/everyPage/']

/**
 * Finds the tests that the arguments of `npm test` stand for. Without arguments, these are all tests, and `unitPaths` and
 * `browserPaths` are empty.
 */
export function selectTests(names) {
  const paths = names.map(findTests)
  const isWholeSubject = (path) => path.endsWith('/') && !TESTS_OF_ALL_SUBJECTS.includes(path)
  const subjects = paths.filter(isWholeSubject).map((path) => basename(path))
  const unitPaths = paths.filter((path) => !path.endsWith('.spec.ts'))
  const browserPaths = paths.filter((path) => !path.endsWith('.test.ts'))
  if (subjects.length > 0) browserPaths.push(...TESTS_OF_ALL_SUBJECTS)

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

/** Returns a path in `tests`. The name can be `shop`, `shop/shop.spec.ts` or `tests/shop/shop.spec.ts`. */
function findTests(name) {
  const path = [name, `tests/${name}`]
    .map((candidate) => relative('.', candidate))
    .find((candidate) => candidate.startsWith('tests/') && existsSync(candidate))
  if (path && containsTests(path)) return `${path}/`
  if (path && /\.(test|spec)\.ts$/.test(path)) return path
  console.error(`There are no tests called "${name}". Name a folder in tests/, or a file in it: shop/shop.spec.ts`)
  process.exit(1)
}

const TEST_FILE = /\.(test|spec)\.ts$|^(pages|submissions)\.ts$/

const containsTests = (path) => statSync(path).isDirectory() && readdirSync(path).some((file) => TEST_FILE.test(file))

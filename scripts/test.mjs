// `npm test`: checks types, code style and format, and runs the unit tests and the browser tests.
//
// `npm test -- shop lessons` only runs the tests of these subjects, and `npm test -- shop/purchase.spec.ts` only those
// of one file. The other checks always include the whole project.
//
// The packages may not be installed yet, so this script can only import modules of Node and of this folder.
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { getOrInstallChromium } from './chromium.mjs'
import { ensureInstalled } from './install.mjs'
import './listApis.mjs' // Generates a file that the type check needs.
import { runTool } from './runTool.mjs'
import { selectTests } from './selectTests.mjs'

const CACHE = '.cache'
const UNIT_RESULTS = `${CACHE}/unit.json`
const BROWSER_RESULTS = `${CACHE}/browser.json`

/** `.ci/run` prints this file, which contains the number of passed and failed tests. */
const SUMMARY = `${CACHE}/tests`

/** How many minutes all tests took the last time. */
const DURATION = `${CACHE}/minutes.json`

const tests = selectTests(process.argv.slice(2))
const workerCount = process.env.WORKERS ?? (tests.includesAll ? getMaxWorkerCount() : 2)

ensureInstalled()
const chromium = tests.hasBrowserTests ? getOrInstallChromium() : undefined
mkdirSync(CACHE, { recursive: true })
for (const file of [UNIT_RESULTS, BROWSER_RESULTS, SUMMARY]) rmSync(file, { force: true })

const lastDuration = readJson(DURATION)
const expectedDuration = lastDuration ? `about ${lastDuration} minutes` : 'ten to forty minutes'
console.log(
  tests.includesAll
    ? `All tests take ${expectedDuration}. \`npm test -- shop\` only runs those of one subject.`
    : `Testing ${tests.paths.join(', ')} …`,
)
const startedAt = Date.now()
const results = await Promise.all([
  tests.hasBrowserTests ? buildApp() : true,
  tests.hasUnitTests ? runUnitTests() : true,
  checkTypes(),
  checkCodeStyle(),
  checkFormat(),
])
const [isBuilt] = results
// The browser tests start after the other checks, because they need all processors.
if (tests.hasBrowserTests && isBuilt) results.push(await runBrowserTests())
const isSuccessful = results.every(Boolean)

writeSummary()
if (isSuccessful && tests.includesAll) {
  writeFileSync(DURATION, String(Math.ceil((Date.now() - startedAt) / 60_000)))
}
console.log(isSuccessful ? 'Everything passed.' : 'Something failed. See above.')
process.exit(isSuccessful ? 0 : 1)

function checkTypes() {
  return runTool('types', ['node_modules/vue-tsc/bin/vue-tsc.js', '--noEmit'])
}

function checkCodeStyle() {
  const options = ['--max-warnings', '0', '--cache', '--cache-location', `${CACHE}/eslint`]
  return runTool('lint', ['node_modules/eslint/bin/eslint.js', '.', ...options])
}

function checkFormat() {
  const options = ['--check', '--cache', '--cache-location', `${CACHE}/prettier`]
  return runTool('format (`npm run format` fixes it)', ['node_modules/prettier/bin/prettier.cjs', ...options, '.'])
}

function runUnitTests() {
  return runTool('unit tests', [
    'node_modules/vitest/vitest.mjs',
    'run',
    ...tests.unitPaths,
    '--passWithNoTests',
    `--maxWorkers=${workerCount}`,
    '--reporter=default',
    '--reporter=./scripts/progress.mjs',
    '--silent=passed-only',
    '--reporter=json',
    `--outputFile.json=${UNIT_RESULTS}`,
  ])
}

function buildApp() {
  const options = ['--mode', 'dev', '--outDir', `${CACHE}/dist`, '--emptyOutDir', '--logLevel', 'warn']
  return runTool('build', ['node_modules/vite/bin/vite.js', 'build', ...options])
}

function runBrowserTests() {
  const options = ['--pass-with-no-tests', `--workers=${workerCount}`, '--reporter=dot,json,./scripts/progress.mjs']
  return runTool('browser tests', ['node_modules/@playwright/test/cli.js', 'test', ...tests.browserPaths, ...options], {
    CHROMIUM: chromium,
    APP_DIST: `${CACHE}/dist`,
    SUBJECTS: tests.subjects.join(' '),
    PLAYWRIGHT_JSON_OUTPUT_NAME: BROWSER_RESULTS,
  })
}

/** Returns how many tests run at the same time. One processor is left for the mock servers. */
function getMaxWorkerCount() {
  return Math.min(7, Math.max(2, availableParallelism() - 1))
}

function writeSummary() {
  const unit = readJson(UNIT_RESULTS)
  const browser = readJson(BROWSER_RESULTS)?.stats
  // Playwright calls a test flaky if it has passed at its second attempt.
  const passedCount = (unit?.numPassedTests ?? 0) + (browser?.expected ?? 0) + (browser?.flaky ?? 0)
  const failedCount = (unit?.numFailedTests ?? 0) + (browser?.unexpected ?? 0)
  // If no test but another check has failed, it counts as one failed test.
  const reportedFailures = isSuccessful ? failedCount : Math.max(1, failedCount)
  writeFileSync(SUMMARY, `${passedCount} passed, ${reportedFailures} failed\n`)
}

function readJson(file) {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    return undefined
  }
}

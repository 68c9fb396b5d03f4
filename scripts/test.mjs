// Everything that has to hold before work lands: types, lint, format, unit tests, and browser tests on the built app.
// `npm test -- shop lessons` runs just these subjects' tests, pages and forms, and `npm test -- shop/shop.spec.ts` just
// this file; types, lint and format are checked everywhere all the same.
import { execFileSync, spawn, spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { basename, relative } from 'node:path'
import { ensureInstalled } from './install.mjs'
import './listApis.mjs'

const CACHE = '.cache'
// The headless shell opens pages more than twice as fast as the whole browser.
const NAMES = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

const output = (command, args) => {
  try {
    return execFileSync(command, args, { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim()
  } catch {
    return ''
  }
}
const installed = () =>
  [process.env.CHROMIUM, ...NAMES]
    .map((name) => name && output('sh', ['-c', 'command -v "$1"', 'sh', name]))
    .find(Boolean)

/** Says what went wrong, if anything. */
const succeeds = (command, args, stdio = ['ignore', 'ignore', 'inherit']) =>
  spawnSync(command, args, { stdio }).status === 0

const INSTALL = 'DEBIAN_FRONTEND=noninteractive apt-get install -y -qq chromium-headless-shell fonts-noto-cjk'
const PLAYWRIGHTS = ['node_modules/@playwright/test/cli.js', 'install', '--only-shell', 'chromium']

/** The command to start it by; none for Playwright's own, which there is for every system. */
function findChromium() {
  const there = installed()
  if (there) return there
  const mayInstall = process.getuid?.() === 0 && output('sh', ['-c', 'command -v apt-get'])
  if (mayInstall) {
    console.log('Installing Chromium for the browser tests …')
    succeeds('sh', ['-c', `apt-get update -qq && ${INSTALL}`])
    const found = installed()
    if (found) return found
  }
  // Once it is there, this says nothing and needs no network.
  if (succeeds(process.execPath, mayInstall ? [...PLAYWRIGHTS, '--with-deps'] : PLAYWRIGHTS, 'inherit'))
    return undefined
  console.error('The browser tests need Chromium, which could not be installed: name one in CHROMIUM.')
  process.exit(1)
}

/**
 * Runs a tool and prints what it said when it has ended, so that tools may run side by side.
 * How far it is comes as messages from `progress.mjs`, and is printed at once.
 */
function run(title, args, env = {}) {
  const started = Date.now()
  return new Promise((done) => {
    const child = spawn(process.execPath, args, {
      env: { ...process.env, NO_COLOR: '1', ...env },
      stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
    })
    child.on('message', (line) => console.log(`  ${title}: ${line}`))
    let said = ''
    child.stdout.on('data', (text) => {
      said += text
    })
    child.stderr.on('data', (text) => {
      said += text
    })
    child.on('close', (code) => {
      console.log(`${code === 0 ? '✓' : '✗'} ${title} (${Math.round((Date.now() - started) / 1000)} s)`)
      if (code !== 0) console.log(said)
      done(code === 0)
    })
  })
}

const read = (file) => {
  try {
    return JSON.parse(readFileSync(`${CACHE}/${file}`, 'utf8'))
  } catch {
    return undefined
  }
}

/** The path that a name stands for: `shop`, `shop/shop.spec.ts` and `tests/shop/shop.spec.ts` are all understood. */
function testsCalled(name) {
  const path = [name, `tests/${name}`]
    .map((one) => relative('.', one))
    .find((one) => one.startsWith('tests/') && existsSync(one))
  const isFolder = path && statSync(path).isDirectory()
  if (isFolder && readdirSync(path).some((file) => /\.(test|spec)\.ts$|^(pages|submissions)\.ts$/.test(file)))
    return `${path}/`
  if (/\.(test|spec)\.ts$/.test(path)) return path
  console.error(`There are no tests called "${name}". Name a folder in tests/, or a file in one: shop/shop.spec.ts`)
  process.exit(1)
}

/** These go through the tables of all subjects, or of those that are asked for. */
const TABLES = ['tests/submissions/', 'tests/everyPage/']

const asked = process.argv.slice(2).map(testsCalled)
const subjects = asked.filter((path) => path.endsWith('/') && !TABLES.includes(path)).map((path) => basename(path))
const unitPaths = asked.filter((path) => !path.endsWith('.spec.ts'))
const browserPaths = asked.filter((path) => !path.endsWith('.test.ts')).concat(subjects.length ? TABLES : [])
const wanted = (paths) => !asked.length || paths.length > 0
/** One processor is left for the servers behind the pages. */
const most = Math.min(7, Math.max(2, availableParallelism() - 1))
const workers = process.env.WORKERS ?? (asked.length ? 2 : most)

ensureInstalled()
const chromium = wanted(browserPaths) && findChromium()
mkdirSync(CACHE, { recursive: true })
for (const file of ['unit.json', 'browser.json', 'tests']) rmSync(`${CACHE}/${file}`, { force: true })

const checks = () => [
  run('types', ['node_modules/vue-tsc/bin/vue-tsc.js', '--noEmit']),
  run('lint', [
    'node_modules/eslint/bin/eslint.js',
    '.',
    '--max-warnings',
    '0',
    '--cache',
    '--cache-location',
    `${CACHE}/eslint`,
  ]),
  run('format (`npm run format` mends it)', [
    'node_modules/prettier/bin/prettier.cjs',
    '--check',
    '--cache',
    '--cache-location',
    `${CACHE}/prettier`,
    '.',
  ]),
]
const unitTests = () =>
  run('unit tests', [
    'node_modules/vitest/vitest.mjs',
    'run',
    ...unitPaths,
    '--passWithNoTests',
    `--maxWorkers=${workers}`,
    '--reporter=default',
    '--reporter=./scripts/progress.mjs',
    '--silent=passed-only',
    '--reporter=json',
    `--outputFile.json=${CACHE}/unit.json`,
  ])
const build = () =>
  run('build', [
    'node_modules/vite/bin/vite.js',
    'build',
    '--mode',
    'dev',
    '--outDir',
    `${CACHE}/dist`,
    '--emptyOutDir',
    '--logLevel',
    'warn',
  ])
const browserTests = () =>
  run(
    'browser tests',
    [
      'node_modules/@playwright/test/cli.js',
      'test',
      ...browserPaths,
      '--pass-with-no-tests',
      `--workers=${workers}`,
      '--reporter=dot,json,./scripts/progress.mjs',
    ],
    {
      CHROMIUM: chromium,
      APP_DIST: `${CACHE}/dist`,
      SUBJECTS: subjects.join(' '),
      PLAYWRIGHT_JSON_OUTPUT_NAME: `${CACHE}/browser.json`,
    },
  )

const minutes = read('minutes.json') ?? 'ten to forty'
console.log(
  asked.length
    ? `Testing ${asked.join(', ')} …`
    : `All tests take about ${minutes} minutes. \`npm test -- shop\` runs one subject's.`,
)
const started = Date.now()
const first = await Promise.all([
  wanted(browserPaths) ? build() : true,
  wanted(unitPaths) ? unitTests() : true,
  ...checks(),
])
const browser = first[0] && (!wanted(browserPaths) || (await browserTests()))
const ok = first.every(Boolean) && browser

const unit = read('unit.json')
const pages = read('browser.json')?.stats
const passed = (unit?.numPassedTests ?? 0) + (pages?.expected ?? 0) + (pages?.flaky ?? 0)
const failed = (unit?.numFailedTests ?? 0) + (pages?.unexpected ?? 0)
if (ok && !asked.length) writeFileSync(`${CACHE}/minutes.json`, String(Math.ceil((Date.now() - started) / 60_000)))
// A check that failed without a failed test still counts as one.
writeFileSync(`${CACHE}/tests`, `${passed} passed, ${ok ? failed : Math.max(1, failed)} failed\n`)
console.log(ok ? 'Everything passed.' : 'Something failed; see above.')
process.exit(ok ? 0 : 1)

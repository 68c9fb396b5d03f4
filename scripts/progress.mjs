// Tells `npm test` how far its tests are: a line now and then, and a failed test's title at once.
const PAUSE = 20_000

let total = 0
let unit = ''
let ended = 0
let failed = 0
let told = Date.now()

function fail(...titles) {
  failed++
  process.send?.(`✗ ${titles.filter(Boolean).join(' › ')}`)
}
function end() {
  ended++
  if (Date.now() - told < PAUSE || ended === total) return
  told = Date.now()
  process.send?.(`${ended} of ${total}${unit}${failed ? `, ${failed} failed` : ''}`)
}

/** Playwright calls the first two, Vitest the others. */
export default class Progress {
  onBegin(_config, suite) {
    total = suite.allTests().length
  }
  onTestEnd(test, { retry }) {
    const wrong = test.outcome() === 'unexpected'
    if (wrong && retry < test.retries) return
    if (wrong) fail(...test.titlePath())
    end()
  }

  /** It counts files: what is in one shows only as it is opened. */
  onTestRunStart(files) {
    total = files.length
    unit = ' files'
  }
  onTestCaseResult(test) {
    if (test.result().state === 'failed') fail(test.module.relativeModuleId, test.fullName)
  }
  onTestModuleEnd() {
    end()
  }
}

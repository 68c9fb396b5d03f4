/** A line about the progress is printed at most this often. */
const INTERVAL_MS = 20_000

/**
 * A reporter for Playwright and Vitest. Sends messages to `scripts/test.mjs` while the tests run: the title of each
 * failed test immediately, and from time to time how many tests have finished.
 */
export default class ProgressReporter {
  totalCount = 0
  finishedCount = 0
  failedCount = 0
  /** What `totalCount` and `finishedCount` count. */
  unit = 'tests'
  lastReportAt = Date.now()

  // Methods that Playwright calls

  onBegin(_config, suite) {
    this.totalCount = suite.allTests().length
  }

  onTestEnd(test, { retry }) {
    const hasFailed = test.outcome() === 'unexpected'
    const willBeRepeated = hasFailed && retry < test.retries
    if (willBeRepeated) return
    if (hasFailed) this.reportFailure(test.titlePath())
    this.countFinished()
  }

  // Methods that Vitest calls. With Vitest, files are counted, because it only knows the tests of a file after it has
  // loaded that file.

  onTestRunStart(files) {
    this.totalCount = files.length
    this.unit = 'files'
  }

  onTestCaseResult(test) {
    if (test.result().state === 'failed') this.reportFailure([test.module.relativeModuleId, test.fullName])
  }

  onTestModuleEnd() {
    this.countFinished()
  }

  reportFailure(titles) {
    this.failedCount++
    process.send?.(`✗ ${titles.filter(Boolean).join(' › ')}`)
  }

  countFinished() {
    this.finishedCount++
    const isReportDue = Date.now() - this.lastReportAt >= INTERVAL_MS
    if (!isReportDue || this.finishedCount === this.totalCount) return
    this.lastReportAt = Date.now()
    const failures = this.failedCount > 0 ? `, ${this.failedCount} failed tests` : ''
    process.send?.(`${this.finishedCount} of ${this.totalCount} ${this.unit}${failures}`)
  }
}

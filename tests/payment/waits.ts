/**
 * Named waits for tests of payments, which need a fake clock. Most are a little longer than the time that the app
 * takes.
 */

import { MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentDeadlines'
import { advanceTime } from '../support/clock'

/** Waits for what the app does right after a tap or a response. */
export const letAppReact = () => advanceTime(20)

/** Waits for the page that opens after a payment. Before it opens, the user has 1.5 s to read a message. */
export const waitForNextPage = () => advanceTime(1600)

/**
 * Waits until the app has asked the server once more for an unknown result. It does so every 1.5 s or, in the
 * background, more and more rarely.
 */
export const waitForNextStatusCheck = () => advanceTime(2000)

/**
 * Waits until the app no longer expects a report from WeChat or Alipay, and asks the server instead. This is 3 s after
 * the user's return.
 */
export const waitForReportTimeout = () => advanceTime(3000)

/**
 * Waits until the server should know of every earlier payment. If it doesn't know of one, the app no longer waits for
 * that payment.
 */
export const waitForMaxServerDelay = () => advanceTime(MAX_SERVER_DELAY_MS)

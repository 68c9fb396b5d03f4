/**
 * Named waits for tests of payments, which need a fake clock. Most are a little longer than the time that the app
 * takes.
 */

import { MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentDeadlines'
import { advanceTime } from '../support/clock'

/** Waits for what the app does right after a tap or a response. */
export const letAppReact = () => advanceTime(20)

/** After a payment, the user has 1.5 s to read a message before the next page opens. */
export const waitForNextPage = () => advanceTime(1600)

/**
 * While a result is unknown, the app asks the server for it every 1.5 s or, in the background, more and more rarely.
 */
export const waitForNextStatusCheck = () => advanceTime(2000)

/**
 * Once the user is back from WeChat or Alipay, the app waits 3 s for their report before it asks the server instead.
 */
export const waitForReportTimeout = () => advanceTime(3000)

/**
 * Afterwards, the server should know of every earlier payment. If it doesn't, the app no longer waits for the payment.
 */
export const waitForMaxServerDelay = () => advanceTime(MAX_SERVER_DELAY_MS)

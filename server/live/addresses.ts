/** Where the live service and its web app can be reached. */

import { defineTable } from '../core/database'

interface LiveAddresses {
  /** Where live rooms open. If this is missing, they open on the origin at which the app reaches the mock server. */
  webAppUrl?: string
  /** The origin at which the app reaches the live service. Known once the app has asked for the live web app. */
  serviceOrigin?: string
}

export const getLiveAddresses = defineTable((): LiveAddresses => ({}))

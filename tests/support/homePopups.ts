/** Two ways to keep the home tab from covering itself with a pop-up picture. */

import type { MockServer } from '../../server/core/mockServer.ts'
import { getHomePage } from '../../server/database/home/homePage.ts'

/** Call this before the app starts. The server then has no pop-up pictures. */
export function removePopupPictures({ db }: MockServer) {
  getHomePage(db).popups = []
}

/**
 * A value for local storage that keeps the home tab from opening a popup. When the app starts, it adds 1 to
 * `appPopupOpenTimes`, and shows the picture with that number. There is no picture 0. The app resets the count after
 * the day `homePopupDate`.
 */
export const WITHOUT_HOME_POPUP = { homePopupDate: '2999-01-01', appPopupOpenTimes: -1 }

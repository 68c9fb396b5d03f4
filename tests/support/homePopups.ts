/**
 * A value for local storage that keeps the home tab from opening a popup. When the app starts, it adds 1 to
 * `appPopupOpenTimes`, and shows the picture with that number. There is no picture 0. The app resets the count if
 * `homePopupDate` is over.
 */
export const WITHOUT_HOME_POPUP = { homePopupDate: '2999-01-01', appPopupOpenTimes: -1 }

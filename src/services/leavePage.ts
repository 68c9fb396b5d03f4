import { back, getOpenPages, relaunch } from '@/navigation'
import { HOME_PAGE } from '@/navigation/appConfig'

export const goHome = () => relaunch(HOME_PAGE)

/** Returns to the previous page. A page that was opened by a link has none, and leads to the home tab. */
export const goBackOrHome = () => (getOpenPages().length > 1 ? back() : goHome())

import { back, getOpenPages, relaunch } from '@/navigation'
import { tabItems } from '@/navigation/appConfig'

export const goHome = () => relaunch(tabItems[0].pagePath)

/** Returns to the previous page. A page that was opened by a link has none, and leads to the home tab. */
export const goBackOrHome = () => (getOpenPages().length > 1 ? back() : goHome())

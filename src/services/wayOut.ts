import { back, pages, relaunch } from '@/navigation'
import { tabItems } from '@/navigation/appConfig'

/** Where a page leads that has done its work. */

export const goHome = () => relaunch(tabItems[0].pagePath)
/** Back to where the member came from; the first page has nothing below it. */
export const goOn = () => (pages().length > 1 ? back() : goHome())

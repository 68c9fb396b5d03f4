import { parseRoute, replace, type Route } from '@/navigation'
import { getPageOptions } from '@/navigation/pageTable'
import { openLinkedPage } from '@/services/shortVideos'
import { isOnAnySite } from '@/utils/origins'

/** Returns the page to which a scanned text leads, or `undefined` if the text isn't a link to a page of this app. */
export function parseScannedLink(text: string, siteUrl: string): Route | undefined {
  if (!isOnAnySite(text, [siteUrl])) return undefined
  const { pathname, search } = new URL(text)
  // The app may be in a folder of the site. The path of that folder has to end with a slash.
  const appPath = new URL(siteUrl).pathname.replace(/\/?$/, '/')
  if (!pathname.startsWith(appPath)) return undefined
  const route = parseRoute(pathname.slice(appPath.length) + search)
  const doesPageExist = Boolean(getPageOptions(route.path))
  return doesPageExist ? route : undefined
}

/** Opens the page in place of the scanner. If it is a tab, the scanner closes as well. */
export function openScannedRoute(route: Route) {
  const isTab = getPageOptions(route.path)?.isTabBar
  return isTab ? openLinkedPage(route) : replace(route.path, route.query)
}

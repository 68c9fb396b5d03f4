import { parseRoute, replace, type Route } from '@/navigation'
import { pageOptions } from '@/navigation/pageTable'
import { openRoute } from '@/services/content'
import { isOnSite } from '@/utils/origins'

/** The page that a scanned text names: only a link of the app's own site does, and only to a page that exists. */
export function routeOfCode(text: string, site: string): Route | undefined {
  if (!isOnSite(text, [site])) return undefined
  const { pathname, search } = new URL(text)
  const root = new URL(site).pathname.replace(/\/?$/, '/')
  const route = parseRoute(pathname.slice(root.length) + search)
  return pathname.startsWith(root) && pageOptions(route.path) ? route : undefined
}

/** Opens it in place of the scanner. */
export const openScanned = (route: Route) =>
  pageOptions(route.path)?.isTabBar ? openRoute(route) : replace(route.path, route.query)

import type { Query } from '@/navigation'

type LinkKind = 'live' | 'newDay' | 'lantern' | 'other'
type WebLink = ReturnType<typeof parseWebLink>

const PAGES_BY_KIND: Array<[LinkKind, string]> = [
  ['live', 'pages/home/live/Live'],
  ['newDay', 'pages/home/newDayActivity/NewDayActivity'],
  ['lantern', 'pages/grow/lanternFestival/LanternFestival'],
]

/** Reads from the page's query which web page to open. */
export function parseWebLink({ id = '0', type = '', linkUrl = '', isAudio }: Query) {
  const isFromMainSite = isAudio === 'false'
  const path = isFromMainSite ? linkUrl.replace('/pages', '/pages/home') : linkUrl
  const kind = PAGES_BY_KIND.find(([, page]) => path.includes(page))?.[0] ?? 'other'
  return {
    id,
    kind,
    path,
    /** Otherwise it is on the site for campaigns. */
    isOnMainSite: kind === 'live' || (kind === 'other' && isFromMainSite),
    // It contains `linkUrl` and not `path`, because the shared page parses the link again.
    sharePath: `/pages/profile/activityShare/ActivityShare?activityId=${id}&type=${type}&linkUrl=${linkUrl}`,
  }
}

/**
 * Returns the query for the web page. The lottery and the quiz send requests to the server, which need the login's own
 * token.
 */
export function getWebQuery({ id, kind }: WebLink, exchangedToken: string, loginToken: string) {
  const needsLoginToken = kind === 'newDay' || kind === 'lantern'
  const idName = kind === 'live' ? 'id' : 'activityId'
  return { [idName]: id, isApp: 1, token: needsLoginToken ? loginToken : exchangedToken }
}

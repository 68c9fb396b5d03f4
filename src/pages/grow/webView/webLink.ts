/** Links to web pages. The query of the page `WebView` contains the link. */

import type { Query } from '@/navigation'

type LinkKind = 'live' | 'lottery' | 'lanternQuiz' | 'otherCampaign'

interface WebLink {
  /** The id of the campaign or of the live lesson. `0` if the link contains none. */
  id: string
  kind: LinkKind
  /**
   * Whether this is the lottery or the lantern quiz. While such a campaign is the current one, the app reports finished
   * tasks to it. Its web page also sends requests to the server as the user.
   */
  hasDraw: boolean
  /** The path of the web page on its site. */
  path: string
  /** Whether the web page is on the main site, and not on the site for campaigns. */
  isOnMainSite: boolean
  sharePath: string
}

/** Web pages that are always on the same site, whatever `isAudio` says. */
const SPECIAL_PAGES: Array<{ path: string; kind: LinkKind; isOnMainSite: boolean }> = [
  { path: 'pages/home/live/Live', kind: 'live', isOnMainSite: true },
  { path: 'pages/home/newDayActivity/NewDayActivity', kind: 'lottery', isOnMainSite: false },
  { path: 'pages/grow/lanternFestival/LanternFestival', kind: 'lanternQuiz', isOnMainSite: false },
]

/**
 * Reads the link from the query. Despite its name, `isAudio` has nothing to do with audio: `isAudio=false` means that
 * the web page is on the main site, and that `linkUrl` lacks the folder `home`.
 */
export function parseWebLink({ id = '0', type = '', linkUrl = '', isAudio }: Query): WebLink {
  const isMarkedAsMainSite = isAudio === 'false'
  const path = isMarkedAsMainSite ? linkUrl.replace('/pages', '/pages/home') : linkUrl
  const specialPage = SPECIAL_PAGES.find((page) => path.includes(page.path))
  const kind = specialPage?.kind ?? 'otherCampaign'
  return {
    id,
    kind,
    hasDraw: kind === 'lottery' || kind === 'lanternQuiz',
    path,
    isOnMainSite: specialPage ? specialPage.isOnMainSite : isMarkedAsMainSite,
    // The shared link opens `ActivityShare`, which passes `linkUrl` back to this page. So it has to be the unchanged
    // one. `isAudio` isn't needed, because `ActivityShare` asks the server for the site.
    sharePath: `/pages/profile/activityShare/ActivityShare?activityId=${id}&type=${type}&linkUrl=${linkUrl}`,
  }
}

/**
 * Returns the query for the web page. `exchangedToken` only tells the web page who the user is. With the login token,
 * the web page can also send requests to the server as the user.
 */
export function getWebQuery({ id, kind, hasDraw }: WebLink, exchangedToken: string, loginToken: string) {
  const idName = kind === 'live' ? 'id' : 'activityId'
  return { [idName]: id, isApp: 1, token: hasDraw ? loginToken : exchangedToken }
}

import type { Query } from '@/navigation'

/**
 * The lottery and the lantern quiz differ from other campaigns: they end with a draw, and also have pages in the app.
 */
type LinkKind = 'live' | 'lottery' | 'lanternQuiz' | 'otherCampaign'

interface WebLink {
  /** The id of the campaign or of the live lesson. */
  id: string
  kind: LinkKind
  /** Whether this is the lottery or the lantern quiz. */
  hasDraw: boolean
  /** The path of the web page on its site. */
  path: string
  /** Whether the web page is on the main site, and not on the site for campaigns. */
  isOnMainSite: boolean
  sharePath: string
}

const KIND_BY_PATH: Array<{ path: string; kind: LinkKind }> = [
  { path: 'pages/home/live/Live', kind: 'live' },
  { path: 'pages/home/newDayActivity/NewDayActivity', kind: 'lottery' },
  { path: 'pages/grow/lanternFestival/LanternFestival', kind: 'lanternQuiz' },
]

/**
 * Reads the page's query. Despite its name, `isAudio` is about the address: with `false`, `linkUrl` lacks the folder
 * `home`, and the web page is on the main site. But the lottery and the lantern quiz are always on the site for
 * campaigns, and live lessons always on the main site.
 */
export function parseWebLink({ id = '0', type = '', linkUrl = '', isAudio }: Query): WebLink {
  const lacksHomeFolder = isAudio === 'false'
  const path = lacksHomeFolder ? linkUrl.replace('/pages', '/pages/home') : linkUrl
  const kind = KIND_BY_PATH.find((candidate) => path.includes(candidate.path))?.kind ?? 'otherCampaign'
  return {
    id,
    kind,
    hasDraw: kind === 'lottery' || kind === 'lanternQuiz',
    path,
    isOnMainSite: kind === 'live' || (kind === 'otherCampaign' && lacksHomeFolder),
    // The page `ActivityShare` opens this page with the same `linkUrl`, so it has to be the original one. `isAudio`
    // isn't needed, because `ActivityShare` asks the server for the site.
    sharePath: `/pages/profile/activityShare/ActivityShare?activityId=${id}&type=${type}&linkUrl=${linkUrl}`,
  }
}

/**
 * Returns the query for the web page. It contains a token that was exchanged for this page. Only the lottery and the
 * quiz get the login token, because they send requests to the server as the user.
 */
export function getWebQuery({ id, kind, hasDraw }: WebLink, exchangedToken: string, loginToken: string) {
  const idName = kind === 'live' ? 'id' : 'activityId'
  return { [idName]: id, isApp: 1, token: hasDraw ? loginToken : exchangedToken }
}

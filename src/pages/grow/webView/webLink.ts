import type { Query } from '@/navigation'

/** Which web page to open. The lottery and the lantern quiz are campaigns that also have pages in the app. */
type LinkKind = 'live' | 'lottery' | 'lanternQuiz' | 'otherCampaign'
type WebLink = ReturnType<typeof parseWebLink>

const KIND_BY_PATH: Array<{ path: string; kind: LinkKind }> = [
  { path: 'pages/home/live/Live', kind: 'live' },
  { path: 'pages/home/newDayActivity/NewDayActivity', kind: 'lottery' },
  { path: 'pages/grow/lanternFestival/LanternFestival', kind: 'lanternQuiz' },
]

/**
 * Reads the page's query. Despite its name, `isAudio` says where the web page is: with `false`, it is on the main site,
 * and the link lacks a part of the path.
 */
export function parseWebLink({ id = '0', type = '', linkUrl = '', isAudio }: Query) {
  const isMainSiteLink = isAudio === 'false'
  const path = isMainSiteLink ? linkUrl.replace('/pages', '/pages/home') : linkUrl
  const kind = KIND_BY_PATH.find((candidate) => path.includes(candidate.path))?.kind ?? 'otherCampaign'
  return {
    id,
    kind,
    path,
    /** Otherwise the web page is on the site for campaigns. */
    isOnMainSite: kind === 'live' || (kind === 'otherCampaign' && isMainSiteLink),
    // It contains `linkUrl` and not `path`, because the page behind the shared link passes it to this page again.
    sharePath: `/pages/profile/activityShare/ActivityShare?activityId=${id}&type=${type}&linkUrl=${linkUrl}`,
  }
}

/**
 * Returns the query for the web page. It contains a token that was exchanged for this page. Only the lottery and the
 * quiz get the login token, because they send requests to the server as the user.
 */
export function getWebQuery({ id, kind }: WebLink, exchangedToken: string, loginToken: string) {
  const needsLoginToken = kind === 'lottery' || kind === 'lanternQuiz'
  const idName = kind === 'live' ? 'id' : 'activityId'
  return { [idName]: id, isApp: 1, token: needsLoginToken ? loginToken : exchangedToken }
}

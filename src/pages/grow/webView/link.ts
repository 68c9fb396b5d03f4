import type { Query } from '@/navigation'

type LinkKind = 'live' | 'newDay' | 'lantern' | 'other'

const KINDS: Array<[LinkKind, string]> = [
  ['live', 'pages/home/live/Live'],
  ['newDay', 'pages/home/newDayActivity/NewDayActivity'],
  ['lantern', 'pages/grow/lanternFestival/LanternFestival'],
]

/** What the web view's query names. */
export function readLink({ id = '0', type = '', linkUrl = '', isAudio }: Query) {
  const ofMainSite = isAudio === 'false'
  const path = ofMainSite ? linkUrl.replace('/pages', '/pages/home') : linkUrl
  const kind = KINDS.find(([, page]) => path.includes(page))?.[0] ?? 'other'
  return {
    id,
    kind,
    path,
    onMainSite: kind === 'live' || (kind === 'other' && ofMainSite),
    // The link as it came: the share page opens this one again, which would move it under "/pages/home" twice.
    sharePath: `/pages/profile/activityShare/ActivityShare?activityId=${id}&type=${type}&linkUrl=${linkUrl}`,
  }
}

/** The lottery's and the quiz's pages call the server themselves, so they get the login's own token. */
export function fieldsOf({ id, kind }: ReturnType<typeof readLink>, exchanged: string, login: string) {
  const token = kind === 'newDay' || kind === 'lantern' ? login : exchanged
  return { [kind === 'live' ? 'id' : 'activityId']: id, isApp: 1, token }
}

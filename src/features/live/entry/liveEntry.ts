/**
 * Prepares the URL at which a live room opens. Users can share this URL, so it never contains the login token. Instead,
 * the app either exchanges the token for a ticket, or sends it to the room by a message once the room has opened.
 */

import { normalizeBaseUrl } from '@/utils/origins'
import { randomCharacters } from '../randomCharacters'
import { resolveLiveDomainAssignment } from './domain'
import {
  getOption,
  getSourceType,
  isWechatH5Runtime,
  normalizeWatchClient,
  resolveEntryTarget,
  shouldUseDirectAppBridge,
  type EntryOptions,
  type EntryTarget,
  type SourceType,
} from './options'
import { requestTicket } from './ticket'

/** Everything that the URL of a live room depends on. */
interface LiveEntryState {
  liveId: string
  entryTarget: EntryTarget
  sourceType: SourceType
  watchClient?: number
  /** What has led the user to the room, such as "share" for a shared link. */
  scene: string
  shareCode: string
  shareUserId: string
  traceId: string
  /** The ticket. Empty if the room will request the login token from the app. */
  velmoraAuthCode: string
  entryTicketExpireAt: string | number
  /** Always empty. Only here because the stored state has this field. */
  entryTicket: ''
  noticeCode: string
  noticeTicket: string
  liveDomain: string
}

/**
 * Collects everything that the URL of the room depends on. Call this again for each attempt, because the trace id, the
 * domain and the ticket must be new each time. With an empty `token`, no ticket is requested.
 */
export async function buildEntryState(options: EntryOptions, token: string): Promise<LiveEntryState> {
  const liveId = getOption(options, 'liveId')
  const liveIdNumber = Number(liveId) || 0 // The live service expects 0 if the link names no room.
  const entryTarget = resolveEntryTarget(options)
  const shareCode = getOption(options, 'shareCode')
  const referral = {
    sourceType: getSourceType(options),
    scene: getOption(options, 'scene') || 'share',
    shareUserId: getOption(options, 'shareUserId'),
  }
  const { domain, traceId } = await resolveLiveDomainAssignment({
    ...referral,
    liveId: liveIdNumber,
    traceId: buildLiveEntryTraceId(liveId),
    wechatH5: isWechatH5Runtime(),
  })
  const needsTicket = token !== '' && !shouldUseDirectAppBridge(options)
  const ticket = needsTicket
    ? await requestTicket({ ...referral, entryTarget, liveId: liveIdNumber, shareCode, traceId, velmoraToken: token })
    : undefined
  return {
    ...referral,
    liveId: ticket?.liveId ?? liveId,
    entryTarget,
    watchClient: normalizeWatchClient(getOption(options, 'watchClient')),
    shareCode,
    traceId,
    velmoraAuthCode: ticket?.authCode ?? '',
    entryTicketExpireAt: ticket?.expireAt ?? '',
    entryTicket: '',
    noticeCode: getOption(options, 'noticeCode'),
    noticeTicket: getOption(options, 'noticeTicket'),
    liveDomain: domain,
  }
}

/** Returns the URL at which the live web app opens the room. The names of the parameters are the live service's. */
export function buildLiveRoomUrl(state: LiveEntryState): string {
  const { liveId, entryTarget, sourceType, watchClient, traceId, scene, shareCode, shareUserId } = state
  const velmoraAuthCode = state.velmoraAuthCode.trim()
  const isRoom = entryTarget === 'detail'
  const isInvitation = entryTarget === 'whitelistConfirm'
  // The request for a ticket has already told the live service who shared the link.
  const referralParams = velmoraAuthCode ? {} : { scene, shareCode, shareUserId }
  return appendQuery(`${normalizeBaseUrl(state.liveDomain)}/#/pages/live/entry/index`, {
    liveId: isRoom ? liveId : '',
    velmoraAuthCode,
    source: 'velmora',
    sourceType,
    watchClient,
    traceId,
    ...referralParams,
    entryTarget: isRoom ? '' : entryTarget,
    noticeCode: isInvitation ? state.noticeCode : '',
    noticeTicket: isInvitation ? state.noticeTicket : '',
  })
}

/** Appends the parameters that aren't empty. */
function appendQuery(url: string, params: Record<string, string | number | undefined>): string {
  const pairs: string[] = []
  for (const [name, value = ''] of Object.entries(params)) {
    if (value !== '') pairs.push(`${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
  }
  return pairs.length ? `${url}?${pairs.join('&')}` : url
}

const buildLiveEntryTraceId = (liveId: string) => `vl_live_${liveId || 0}_${Date.now()}_${randomCharacters(6)}`

// The platform's name for this function.
export { buildLiveRoomUrl as buildAuthorizedLiveRedirectUrl }

/**
 * Prepares the URL at which a live room opens. Users can share this URL, so it never contains the login token. Instead,
 * the app exchanges the token for a ticket: a code that logs the user into the room once.
 */

import { sendUnsigned, isSuccess, getErrorMessage } from '@/apis/unsigned'
import { normalizeBaseUrl } from '@/utils/origins'
import { randomDigits } from '../randomDigits'
import { resolveLiveDomainAssignment } from './domain'
import { throwTryLaterError } from './errors'
import { isLiveEntryGuestAllowed } from './guests'
import {
  getOption,
  getSourceType,
  isWechatH5Runtime,
  normalizeWatchClient,
  resolveEntryTarget,
  type EntryOptions,
  type EntryTarget,
  type SourceType,
} from './options'
import { getLiveServiceUrl } from './serviceUrl'

/** Everything that the URL of a live room depends on. */
interface LiveEntryState {
  liveId: string
  entryTarget: EntryTarget
  sourceType: SourceType
  watchClient?: number
  scene: string
  shareCode: string
  shareUserId: string
  traceId: string
  /** The ticket. Empty if the room will request the login token from the app. */
  velmoraAuthCode: string
  /** The live service's other name for `velmoraAuthCode`. `buildEntryState` leaves it empty. */
  entryTicket: string
  entryTicketExpireAt: string | number
  noticeCode: string
  noticeTicket: string
  liveDomain: string
}

/** The live service has two names for each field, and sends one of them. */
interface TicketResponse {
  velmoraAuthCode?: string
  entryTicket?: string
  expireAt?: string | number
  expire_at?: string | number
  liveId?: string | number
  live_id?: string | number
}

interface EntryStateOptions {
  /** The user wants to watch without a login. */
  guest?: boolean
  /** The live room will request the login token from the app by a message, so no ticket is needed. */
  directApp?: boolean
  userAgent?: string
}

/**
 * Call this again for each attempt, because trace id, domain and ticket must be new. Without a `token`, there is no
 * ticket.
 */
export async function buildEntryState(
  options: EntryOptions,
  token: string,
  { guest = false, directApp: roomRequestsToken = false, userAgent = navigator.userAgent }: EntryStateOptions = {},
): Promise<LiveEntryState> {
  if (guest && !isLiveEntryGuestAllowed(options)) throw new Error('请先完成登录授权')
  const liveId = getOption(options, 'liveId')
  const origin = {
    sourceType: getSourceType(options, userAgent),
    scene: getOption(options, 'scene') || 'share',
    shareUserId: getOption(options, 'shareUserId'),
  }
  const { domain, traceId } = await resolveLiveDomainAssignment({
    ...origin,
    liveId: toLiveIdNumber(liveId),
    traceId: buildLiveEntryTraceId(liveId),
    wechatH5: isWechatH5Runtime(userAgent),
  })
  const state: LiveEntryState = {
    ...origin,
    liveId,
    entryTarget: resolveEntryTarget(options),
    watchClient: normalizeWatchClient(getOption(options, 'watchClient')),
    shareCode: getOption(options, 'shareCode'),
    traceId,
    velmoraAuthCode: '',
    entryTicket: '',
    entryTicketExpireAt: '',
    noticeCode: getOption(options, 'noticeCode'),
    noticeTicket: getOption(options, 'noticeTicket'),
    liveDomain: domain,
  }
  const needsTicket = token !== '' && !roomRequestsToken
  if (!needsTicket) return state
  const ticketFields = await requestTicket(state, token)
  return { ...state, ...ticketFields }
}

/** Returns the URL at which the live web app opens the room. */
export function buildAuthorizedLiveRedirectUrl(state: LiveEntryState): string {
  const { liveId, entryTarget, sourceType, watchClient, traceId, scene, shareCode, shareUserId } = state
  const velmoraAuthCode = (state.velmoraAuthCode || state.entryTicket).trim()
  const isRoom = entryTarget === 'detail'
  const isInvitation = entryTarget === 'whitelistConfirm'
  // With a ticket, the live service already knows the origin of the user from the request for the ticket.
  const originParams = velmoraAuthCode ? {} : { scene, shareCode, shareUserId }
  return appendQuery(`${normalizeBaseUrl(state.liveDomain)}/#/pages/live/entry/index`, {
    liveId: isRoom ? liveId : '',
    velmoraAuthCode,
    source: 'velmora',
    sourceType,
    watchClient,
    traceId,
    ...originParams,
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

/**
 * Exchanges the login token for a ticket. Returns the fields of the entry state that depend on it. The page shows the
 * messages of the errors.
 */
async function requestTicket(state: LiveEntryState, token: string): Promise<Partial<LiveEntryState>> {
  const { entryTarget, liveId, scene, shareCode, shareUserId, sourceType, traceId } = state
  const velmoraToken = token.trim()
  if (!velmoraToken) throw new Error('live entry ticket params invalid')
  const request = sendUnsigned<TicketResponse>(`${getLiveServiceUrl()}/api/v1/app/live/entry-ticket`, {
    json: {
      entryTarget,
      liveId: toLiveIdNumber(liveId),
      scene,
      shareCode,
      shareUserId,
      sourceType,
      traceId,
      velmoraToken,
    },
  })
  const { status, body } = await request.catch(throwTryLaterError)
  if (status !== 200) throw new Error(getErrorMessage(body) || `live entry ticket http ${status}`)
  // The live service sends the ticket with or without an envelope.
  const ticket = (isSuccess(body) ? body.data : body) ?? {}
  const authCode = ticket.velmoraAuthCode || ticket.entryTicket
  if (!authCode) throw new Error(getErrorMessage(body) || 'live entry ticket response invalid')
  return {
    velmoraAuthCode: String(authCode),
    entryTicketExpireAt: ticket.expireAt || ticket.expire_at || '',
    // If the link names no room, the live service chooses one.
    liveId: String(ticket.liveId || ticket.live_id || liveId),
  }
}

/** The live service expects 0 if the link names no room. */
const toLiveIdNumber = (liveId: string) => Number(liveId) || 0

const buildLiveEntryTraceId = (liveId: string) => `vl_live_${liveId || 0}_${Date.now()}_${randomDigits(6)}`

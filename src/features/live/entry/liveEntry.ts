import { sendUnsigned, isSuccess, getErrorMessage } from '@/apis/unsigned'
import { config } from '@/config'
import { normalizeBaseUrl } from '@/utils/origins'
import { randomDigits } from '../randomDigits'
import { liveApiBase, resolveLiveDomainAssignment } from './domain'
import { throwWithoutMessage } from './errors'
import { isLiveEntryGuestAllowed } from './guests'
import {
  getOption,
  getSourceType,
  isWechatH5Runtime,
  normalizeWatchClient,
  resolveEntryTarget,
  shouldValidateReauthToken,
  type EntryOptions,
  type EntryTarget,
  type SourceType,
} from './options'

/**
 * Prepares the address at which a live room opens. Addresses can be shared, so they never contain the login token. Instead,
 * the app exchanges the token for a ticket: a code that logs the user into the room once.
 */

interface LiveEntryState {
  liveId: string
  entryTarget: EntryTarget
  sourceType: SourceType
  watchClient?: number
  scene: string
  shareCode: string
  shareUserId: string
  traceId: string
  /** Logs the user in once. Empty if the room will request the login token from the app. */
  velmoraAuthCode: string
  /** Another name for `velmoraAuthCode`. Always empty here. */
  entryTicket: string
  entryTicketExpireAt: string | number
  noticeCode: string
  noticeTicket: string
  liveDomain: string
}

/** The live service uses two spellings for each field. */
interface TicketResponse {
  velmoraAuthCode: string
  entryTicket: string
  expireAt: string | number
  expire_at: string | number
  liveId: string | number
  live_id: string | number
}

const LOGIN_REJECTED_STATUSES = [401, 403]

/**
 * Asks the server whether the login is still valid, if the entry's scene requires that. Returns false if the server has
 * rejected the login, and throws if it hasn't responded properly.
 */
export async function validateLiveEntryToken(options: EntryOptions, token: string): Promise<boolean> {
  if (!shouldValidateReauthToken(options)) return true
  if (!token.trim()) return false
  const url = `${normalizeBaseUrl(config.API)}/vlmr/web/user/v1.0/liveValidateSession`
  const request = sendUnsigned<{ userId: unknown; thirdUserId: unknown }>(url, {
    form: { velmoraToken: token, token, sourceType: getSourceType(options) },
  })
  const { status, body } = await request.catch(throwWithoutMessage)
  if (LOGIN_REJECTED_STATUSES.includes(status)) return false
  // The login page of a public Wi-Fi also has status 200, but isn't JSON.
  const isFromServer = status === 200 && Object.keys(body).length > 0
  if (!isFromServer) throwWithoutMessage()
  return isSuccess(body) || Boolean(body.data?.userId || body.data?.thirdUserId)
}

/**
 * Collects what the live room needs to know. Call this again for each attempt, because trace id, domain and ticket must be
 * new. No ticket is requested without a `token`, or with `directApp`, because the room will then request the login token from
 * the app.
 */
export async function buildEntryState(
  options: EntryOptions,
  token: string,
  { guest = false, directApp = false, userAgent = navigator.userAgent } = {},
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
  if (!token || directApp) return state
  const ticketFields = await requestTicket(state, token)
  return { ...state, ...ticketFields }
}

/** Requests a ticket. Returns the fields of the entry state that depend on it. */
async function requestTicket(state: LiveEntryState, token: string): Promise<Partial<LiveEntryState>> {
  const { entryTarget, liveId, scene, shareCode, shareUserId, sourceType, traceId } = state
  const velmoraToken = token.trim()
  if (!velmoraToken) throw new Error('live entry ticket params invalid')
  const request = sendUnsigned<TicketResponse>(`${liveApiBase()}/api/v1/app/live/entry-ticket`, {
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
  const { status, body } = await request.catch(throwWithoutMessage)
  if (status !== 200) throw new Error(getErrorMessage(body) || `live entry ticket http ${status}`)
  const ticket = (isSuccess(body) ? body.data : body) ?? {}
  const authCode = ticket.velmoraAuthCode || ticket.entryTicket
  if (!authCode) throw new Error(getErrorMessage(body) || 'live entry ticket response invalid')
  return {
    velmoraAuthCode: String(authCode),
    entryTicketExpireAt: ticket.expireAt || ticket.expire_at || '',
    liveId: String(ticket.liveId || ticket.live_id || liveId),
  }
}

const toLiveIdNumber = (liveId: string) => Number(liveId) || 0

const buildLiveEntryTraceId = (liveId: string) => `vl_live_${liveId || 0}_${Date.now()}_${randomDigits(6)}`

/** Returns the address at which the live web app opens the room. */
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
function appendQuery(address: string, params: Record<string, string | number | undefined>): string {
  const pairs: string[] = []
  for (const [name, value = ''] of Object.entries(params)) {
    if (value !== '') pairs.push(`${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
  }
  return pairs.length ? `${address}?${pairs.join('&')}` : address
}

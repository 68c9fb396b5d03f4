import { askUnsigned, isSuccess, wordsIn } from '@/apis/unsigned'
import { config } from '@/config'
import { baseOf } from '@/utils/origins'
import { randomDigits } from '../randomDigits'
import { liveApiBase, resolveLiveDomainAssignment } from './domain'
import { unanswered } from './failures'
import { isLiveEntryGuestAllowed } from './guests'
import {
  isWechatH5Runtime,
  normalizeWatchClient,
  optionOf,
  resolveEntryTarget,
  shouldValidateReauthToken,
  sourceTypeOf,
  type EntryOptions,
  type EntryTarget,
  type SourceType,
} from './options'

/** All that happens before a live room opens. The login travels in request bodies only, never in an address. */

interface LiveEntryState {
  liveId: string
  entryTarget: EntryTarget
  sourceType: SourceType
  watchClient?: number
  scene: string
  shareCode: string
  shareUserId: string
  traceId: string
  /** Works once; empty where the room asks the app for the login itself. */
  velmoraAuthCode: string
  entryTicket: string
  entryTicketExpireAt: string | number
  noticeCode: string
  noticeTicket: string
  liveDomain: string
}

const REFUSING_STATUSES = [401, 403]

/** Only a re-entry is checked. False is the server's refusal; where it said nothing on the matter, this fails. */
export async function validateLiveEntryToken(options: EntryOptions, token: string): Promise<boolean> {
  if (!shouldValidateReauthToken(options)) return true
  if (!token.trim()) return false
  const { status, body } = await askUnsigned<{ userId: unknown; thirdUserId: unknown }>(
    `${baseOf(config.API)}/vlmr/web/user/v1.0/liveValidateSession`,
    { form: { velmoraToken: token, token, sourceType: sourceTypeOf(options) } },
  ).catch(unanswered)
  if (REFUSING_STATUSES.includes(status)) return false
  // A hotspot's sign-in page also comes with status 200.
  if (status !== 200 || !Object.keys(body).length) unanswered()
  return isSuccess(body) || Boolean(body.data?.userId || body.data?.thirdUserId)
}

interface Ticket {
  velmoraAuthCode: string
  entryTicket: string
  expireAt: string | number
  expire_at: string | number
  liveId: string | number
  live_id: string | number
}

const numberOf = (liveId: string) => Number(liveId) || 0

async function askForTicket(state: LiveEntryState, token: string): Promise<Partial<LiveEntryState>> {
  const { entryTarget, liveId, scene, shareCode, shareUserId, sourceType, traceId } = state
  const velmoraToken = token.trim()
  if (!velmoraToken) throw new Error('live entry ticket params invalid')
  const { status, body } = await askUnsigned<Ticket>(`${liveApiBase()}/api/v1/app/live/entry-ticket`, {
    json: { entryTarget, liveId: numberOf(liveId), scene, shareCode, shareUserId, sourceType, traceId, velmoraToken },
  }).catch(unanswered)
  if (status !== 200) throw new Error(wordsIn(body) || `live entry ticket http ${status}`)
  const ticket = (isSuccess(body) ? body.data : body) ?? {}
  const code = ticket.velmoraAuthCode || ticket.entryTicket
  if (!code) throw new Error(wordsIn(body) || 'live entry ticket response invalid')
  return {
    velmoraAuthCode: String(code),
    entryTicketExpireAt: ticket.expireAt || ticket.expire_at || '',
    liveId: String(ticket.liveId || ticket.live_id || liveId),
  }
}

const buildLiveEntryTraceId = (liveId: string) => `vl_live_${liveId || 0}_${Date.now()}_${randomDigits(6)}`

/** Each call is an attempt of its own, with a new trace, a new domain and a new ticket. */
export async function buildEntryState(
  options: EntryOptions,
  token: string,
  { guest = false, directApp = false, userAgent = navigator.userAgent } = {},
): Promise<LiveEntryState> {
  if (guest && !isLiveEntryGuestAllowed(options)) throw new Error('请先完成登录授权')
  const liveId = optionOf(options, 'liveId')
  const origin = {
    sourceType: sourceTypeOf(options, userAgent),
    scene: optionOf(options, 'scene') || 'share',
    shareUserId: optionOf(options, 'shareUserId'),
  }
  const { domain, traceId } = await resolveLiveDomainAssignment({
    ...origin,
    liveId: numberOf(liveId),
    traceId: buildLiveEntryTraceId(liveId),
    wechatH5: isWechatH5Runtime(userAgent),
  })
  const state: LiveEntryState = {
    ...origin,
    liveId,
    entryTarget: resolveEntryTarget(options),
    watchClient: normalizeWatchClient(optionOf(options, 'watchClient')),
    shareCode: optionOf(options, 'shareCode'),
    traceId,
    velmoraAuthCode: '',
    entryTicket: '',
    entryTicketExpireAt: '',
    noticeCode: optionOf(options, 'noticeCode'),
    noticeTicket: optionOf(options, 'noticeTicket'),
    liveDomain: domain,
  }
  return token && !directApp ? { ...state, ...(await askForTicket(state, token)) } : state
}

function withQuery(address: string, params: Record<string, string | number | undefined>): string {
  const pairs = Object.entries(params).flatMap(([name, value = '']) =>
    value === '' ? [] : `${encodeURIComponent(name)}=${encodeURIComponent(value)}`,
  )
  return pairs.length ? `${address}?${pairs.join('&')}` : address
}

export function buildAuthorizedLiveRedirectUrl(state: LiveEntryState): string {
  const { liveId, entryTarget, sourceType, watchClient, traceId, scene, shareCode, shareUserId } = state
  const velmoraAuthCode = (state.velmoraAuthCode || state.entryTicket).trim()
  return withQuery(`${baseOf(state.liveDomain)}/#/pages/live/entry/index`, {
    ...(entryTarget === 'detail' && { liveId }),
    velmoraAuthCode,
    source: 'velmora',
    sourceType,
    watchClient,
    traceId,
    // The ticket has told the live service all this already.
    ...(!velmoraAuthCode && { scene, shareCode, shareUserId }),
    ...(entryTarget !== 'detail' && { entryTarget }),
    ...(entryTarget === 'whitelistConfirm' && { noticeCode: state.noticeCode, noticeTicket: state.noticeTicket }),
  })
}

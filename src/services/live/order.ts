import type { Fields } from '@/apis/http'
import { isSuccess, sendUnsigned } from '@/apis/unsigned'
import { config } from '@/config'
import { isSameLiveWebviewOrigin } from './address'
import type { LiveTrade } from './contexts'

/** For orders that come from a live room. */

const SAME_NAMED_FIELDS = [
  'traceId',
  'liveId',
  'anchorId',
  'goodsId',
  'thirdPartyGoodsId',
  'thirdUserId',
  'shareUserId',
  'channel',
] as const

/** The fields by which the order and its payment name the room. */
export function getLiveOrderFields(context: LiveTrade): Fields {
  const sameNamedFields = Object.fromEntries(SAME_NAMED_FIELDS.map((name) => [name, context[name]]))
  const fields = { ...sameNamedFields, liveSource: context.source, liveSourceType: context.sourceType }
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value))
}

/** Short, because the user can't pay until this request has ended. */
const BINDING_TIMEOUT_MS = 8000

/** Tells the live service which order was made in its room. Rejects if that fails; the order can be paid all the same. */
export async function bindLiveOrder(
  { traceId, liveApiBase, handoffToken }: LiveTrade,
  { orderNo, orderId }: { orderNo: string; orderId: number | string },
): Promise<unknown> {
  if (!isSameLiveWebviewOrigin(liveApiBase, config.liveApi)) throw new Error('missing_live_trade_binding_origin')
  const { origin } = new URL(liveApiBase)
  const { status, body } = await sendUnsigned(`${origin}/api/v1/app/purchase/order-binding`, {
    json: { traceId, orderNo, orderNO: orderNo, orderId: String(orderId) }, // the live service expects both spellings
    bearerToken: handoffToken,
    timeoutMs: BINDING_TIMEOUT_MS,
  })
  const isRejected = status >= 400 || (body.code !== undefined && !isSuccess(body))
  if (isRejected) throw new Error(`The live service rejected the order: ${status} ${body.code ?? ''}`)
  return body.data ?? body
}

import type { Fields } from '@/apis/http'
import { isSuccess, sendUnsigned } from '@/apis/unsigned'
import { config } from '@/config'
import { isSameLiveWebviewOrigin } from './address'
import type { LiveTrade } from './contexts'

/**
 * A viewer of a live room can buy in the app's shop. The order then names the room, and the live service is told about
 * the order.
 */

/** These fields have the same name in the order as in the record that the room has passed to the app. */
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

/** Tells the live service which order was made in its room. If this rejects, the user can still pay for the order. */
export async function bindLiveOrder(
  { traceId, liveApiBase, handoffToken }: LiveTrade,
  { orderNo, orderId }: { orderNo: string; orderId: number | string },
): Promise<unknown> {
  // The address comes from outside the app, and only the platform's live service may get the token.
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

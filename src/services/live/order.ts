/**
 * A viewer of a live room can buy in the app's shop. The order is then linked to the room, and the live service is told
 * about it.
 */

import type { Fields } from '@/apis/http'
import { isSuccess, sendUnsigned } from '@/apis/unsigned'
import { config } from '@/config'
import type { LiveTrade } from './contexts'
import { isSameLiveWebviewOrigin as isSameOrigin } from './sites'

/** Returns the fields that link an order and its payment to the room. Fields without a value are left out. */
export function getLiveOrderFields(trade: LiveTrade): Fields {
  const { traceId, liveId, anchorId, goodsId, thirdPartyGoodsId, thirdUserId, shareUserId, channel } = trade
  const fields: Fields = {
    traceId,
    liveId,
    anchorId,
    goodsId,
    thirdPartyGoodsId,
    thirdUserId,
    shareUserId,
    channel,
    liveSource: trade.source,
    liveSourceType: trade.sourceType,
  }
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value))
}

/** Short, because the user can't pay until this request has ended. */
const BINDING_TIMEOUT_MS = 8000

/**
 * Tells the live service which order was made in its room. Rejects if that fails. Callers ignore this, since the user
 * can pay for the order anyway.
 */
export async function bindLiveOrder(
  { traceId, liveApiBase, handoffToken }: LiveTrade,
  { orderNo, orderId }: { orderNo: string; orderId: number | string },
): Promise<unknown> {
  // The address comes from outside the app, and only the platform's live service may get the token.
  if (!isSameOrigin(liveApiBase, config.liveApi)) throw new Error('missing_live_trade_binding_origin')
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

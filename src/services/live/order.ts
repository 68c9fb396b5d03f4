/**
 * A viewer of a live room can buy in the app's shop. The order is then linked to the room, and the live service is told
 * about it.
 */

import type { Fields } from '@/apis/http'
import { isSuccess, sendUnsigned } from '@/apis/unsigned'
import { config } from '@/config'
import type { LiveTrade } from './contexts'
import { hasSameOrigin } from './sites'

/** Returns the fields that link an order and its payment to the room. Leaves out empty ones. */
export function getLiveOrderFields(trade: LiveTrade): Fields {
  const fields: Fields = {
    traceId: trade.traceId,
    liveId: trade.liveId,
    anchorId: trade.anchorId,
    goodsId: trade.goodsId,
    thirdPartyGoodsId: trade.thirdPartyGoodsId,
    thirdUserId: trade.thirdUserId,
    shareUserId: trade.shareUserId,
    channel: trade.channel,
    liveSource: trade.source,
    liveSourceType: trade.sourceType,
  }
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value))
}

/** Short, because the checkout waits for this request before it lets the user pay. */
const BINDING_TIMEOUT_MS = 8000

/**
 * Tells the live service which order came from its room, and resolves with the service's response. Rejects if the
 * service can't be reached or refuses the order. Callers should then continue with the payment, because the order is
 * valid without this.
 */
export async function bindLiveOrder(
  { traceId, liveApiBase, handoffToken }: LiveTrade,
  { orderNo, orderId }: { orderNo: string; orderId: number | string },
): Promise<unknown> {
  // The address comes from outside the app, and only the platform's live service may get the token.
  const isLiveService = hasSameOrigin(liveApiBase, config.liveApi)
  if (!isLiveService) throw new Error('missing_live_trade_binding_origin')
  const { origin } = new URL(liveApiBase)
  const { status, body } = await sendUnsigned(`${origin}/api/v1/app/purchase/order-binding`, {
    json: { traceId, orderNo, orderNO: orderNo, orderId: String(orderId) }, // the live service expects both spellings
    bearerToken: handoffToken,
    timeoutMs: BINDING_TIMEOUT_MS,
  })
  // A successful response may have no code.
  const isAccepted = status < 400 && (body.code === undefined || isSuccess(body))
  if (!isAccepted) throw new Error(`The live service rejected the order: ${status} ${body.code ?? ''}`)
  return body.data ?? body
}

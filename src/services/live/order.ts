import type { Fields } from '@/apis/http'
import { askUnsigned, isSuccess } from '@/apis/unsigned'
import { config } from '@/config'
import { isSameLiveWebviewOrigin } from './address'
import type { LiveTrade } from './contexts'

/** An order from a live room names its room, and the live service learns which order it was. */

const NAMED_ALIKE = [
  'traceId',
  'liveId',
  'anchorId',
  'goodsId',
  'thirdPartyGoodsId',
  'thirdUserId',
  'shareUserId',
  'channel',
] as const

const filled = (fields: Fields): Fields => Object.fromEntries(Object.entries(fields).filter(([, value]) => value))

/** What such an order and its pay request carry more than others. */
export function liveOrderFields(context: LiveTrade): Fields {
  const same = Object.fromEntries(NAMED_ALIKE.map((key) => [key, context[key]]))
  return filled({ ...same, liveSource: context.source, liveSourceType: context.sourceType })
}

/** The member waits for this before paying. */
const PATIENCE_MS = 8000

/** Fails when the live service doesn't take it; the order can be paid all the same. */
export async function bindLiveOrder(
  { traceId, liveApiBase, handoffToken }: LiveTrade,
  order: { orderNo: string; orderId: number | string },
): Promise<unknown> {
  if (!isSameLiveWebviewOrigin(liveApiBase, config.liveApi)) throw new Error('missing_live_trade_binding_origin')
  const { status, body } = await askUnsigned(`${new URL(liveApiBase).origin}/api/v1/app/purchase/order-binding`, {
    json: { traceId, orderNo: order.orderNo, orderNO: order.orderNo, orderId: String(order.orderId) },
    bearer: handoffToken,
    patience: PATIENCE_MS,
  })
  if (status >= 400 || (body.code !== undefined && !isSuccess(body)))
    throw new Error(`The live service refused the order: ${status} ${body.code ?? ''}`)
  return body.data ?? body
}
